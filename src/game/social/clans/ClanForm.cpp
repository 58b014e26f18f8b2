#include "ClanForm.h"

#include "ClanController.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanBadgesData.h"
#include "game/social/clans/popups/ClanLanguageAndBadgeSelectPopup.h"
#include "game/social/popups/ModerationPopups.h"
#include "game/social/profile/MetaRegionsConfig.h"
#include "game/social/profile/RandomisedNamesConfig.h"

void ClanForm::Created() {
    clanName->deselected.Add(this, [this] {
        if (clanName->text != refusedText) TakeName();  // whoever turns to the dice is not told again
    });
    clanDescription->deselected.Add(this, [this] { TakeDescription(); });
    clanName->selected.Add(this, [this] { RefuseIfBanned(*clanName); });
    clanDescription->selected.Add(this, [this] { RefuseIfBanned(*clanDescription); });
    lowerLevel->OnButtonHeldEvent.Add(this, [this](bool isHeld) { HoldLevel(-1, isHeld); });
    raiseLevel->OnButtonHeldEvent.Add(this, [this](bool isHeld) { HoldLevel(1, isHeld); });
}

void ClanForm::Show(const ClanPostModel& shown) {
    clan = shown;
    const bool mayWrite = SocialServices::Current().clans->MayWrite();
    for (const Ref<TextEntry>& entry : {clanName, clanDescription}) entry->Object().takesTouches = mayWrite;
    clanName->SetText(clan.name);
    clanDescription->SetText(clan.description);
    clanOnRequest->SetIsOn(clan.requireApproval);
    UpdateView();
}

void ClanForm::UpdateView() {
    const SocialServices& social = SocialServices::Current();
    clanBadge->picture = social.badges->PictureOf(clan.image);
    clanLevel->text = std::to_string(std::max(clan.minimumLevel, 1));
    clanRegion->text = social.regions->GetRegionLocalisedName(clan.locale);
    clanLanguage->text = social.regions->GetLanguageLocalisedName(clan.language);
}

// ---- Texts ----

std::optional<ClanPostModel> ClanForm::Take() {
    if (isTellingRefusal || !TakeName() || !TakeDescription()) return {};
    return clan;
}

// One of a wrong length makes way for the last good one; a rude one stays, to be mended.
bool ClanForm::TakeText(TextEntry& entry, std::string ClanPostModel::* value, TypedText::Kind kind) {
    if (entry.text == clan.*value) return true;
    const TypedText::Result result = SocialServices::Current().texts.Check(entry.text, kind);
    if (result.verdict == TypedText::Verdict::Rude) {
        if (!isTellingRefusal) (void)TellRefusal(&entry, kind);
        return false;
    }
    if (result.verdict == TypedText::Verdict::Accepted) clan.*value = result.text;
    entry.SetText(clan.*value);
    return true;
}

Task<> ClanForm::TellRefusal(Ref<TextEntry> entry, TypedText::Kind kind) {
    const Ref<ClanForm> self = this;
    isTellingRefusal = true;
    refusedText = entry->text;
    co_await ProfanityDetectedPopup::ShowUntilClosed(kind);
    if (!self) co_return;
    isTellingRefusal = false;
    entry->SetFocus(true);
}

void ClanForm::RefuseIfBanned(TextEntry& entry) {
    if (!FindBan(EBanInfoType::eCustomName)) return;
    entry.SetFocus(false);
    BanInfoPopup::Launch(EBanInfoType::eCustomName);
}

void ClanForm::OnRandomNameButtonPressed() {
    clan.name = SocialServices::Current().names->GetClanName();
    clanName->SetText(clan.name);
}

// ---- Choices ----

void ClanForm::OnSelectBadgeButtonPressed() {
    Ref<ClanForm> form = this;
    ClanLanguageAndBadgeSelectPopup::Launch(ClanSettingOption::eBadge, [form](const std::string& id) {
        if (!form) return;
        form->clan.image = id;
        form->UpdateView();
    });
}

void ClanForm::OnSelectRegionButtonPressed() {
    Ref<ClanForm> form = this;
    ClanLanguageAndBadgeSelectPopup::Launch(ClanSettingOption::eLocale, [form](const std::string& code) {
        if (!form) return;
        form->clan.locale = code;
        form->UpdateView();
    });
}

void ClanForm::OnSelectLanguageButtonPressed() {
    Ref<ClanForm> form = this;
    ClanLanguageAndBadgeSelectPopup::Launch(ClanSettingOption::eLanguage, [form](const std::string& code) {
        if (!form) return;
        form->clan.language = code;
        form->UpdateView();
    });
}

void ClanForm::StepBadge(int by) {
    const auto& badges = SocialServices::Current().badges->Badges();
    if (badges.empty()) return;
    const auto count = std::ssize(badges);
    const auto index = std::ranges::find(badges, clan.image, &ClanBadgesData::Badge::id) - badges.begin();
    clan.image = badges[std::size_t((index % count + by + count) % count)].id;
    UpdateView();
}

// ---- The lowest level: one step at once, then faster and faster ----

void ClanForm::HoldLevel(int direction, bool isHeld) {
    levelDirection = isHeld ? direction : 0;
    heldFor = levelSteps = 0;
    if (isHeld) StepLevel(direction);
}

void ClanForm::Update(float seconds) {
    constexpr float pause = 0.35f, stepsAtFirst = 6, stepsMorePerSecond = 30;
    if (levelDirection == 0 || (heldFor += seconds) < pause) return;
    levelSteps += seconds * (stepsAtFirst + stepsMorePerSecond * (heldFor - pause));
    const int steps = int(levelSteps);
    levelSteps -= float(steps);
    if (steps > 0) StepLevel(levelDirection * steps);
}

void ClanForm::StepLevel(int by) {
    const int level = std::max(clan.minimumLevel, 1);
    const int highest = std::max(level, SocialServices::Current().player->ReachedLevel());  // a new leader may be below
    clan.minimumLevel = std::clamp(level + by, 1, highest);
    UpdateView();
}

void ClanForm::Describe(Fields& fields) {
    fields("clanName", clanName).Required();
    fields("clanDescription", clanDescription).Required();
    fields("clanBadge", clanBadge).Required();
    fields("clanOnRequest", clanOnRequest).Required();
    fields("clanLevel", clanLevel).Required();
    fields("clanRegion", clanRegion).Required();
    fields("clanLanguage", clanLanguage).Required();
    fields("lowerLevel", lowerLevel).Required();
    fields("raiseLevel", raiseLevel).Required();
    fields.Operation("OnRandomNameButtonPressed", &ClanForm::OnRandomNameButtonPressed).Required();
    fields.Operation("OnSelectBadgeButtonPressed", &ClanForm::OnSelectBadgeButtonPressed).Required();
    fields.Operation("OnSelectRegionButtonPressed", &ClanForm::OnSelectRegionButtonPressed).Required();
    fields.Operation("OnSelectLanguageButtonPressed", &ClanForm::OnSelectLanguageButtonPressed).Required();
    fields.Operation("OnIncreaseLogoButtonPressed", &ClanForm::OnIncreaseLogoButtonPressed).Required();
    fields.Operation("OnDecreaseLogoButtonPressed", &ClanForm::OnDecreaseLogoButtonPressed).Required();
    fields.Operation("OnToggleType", &ClanForm::OnToggleType).Required();
}
