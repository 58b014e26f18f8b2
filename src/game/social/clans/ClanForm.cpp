/*
 * Holds one ClanPostModel and lets the player edit it. Badge, region, language and access are
 * written into the held clan as soon as they are chosen, while name, description and minimum level
 * stay in their widgets until Shown merges them into a copy. Take does the same, but only after
 * both texts have passed their check.
 */
#include "ClanForm.h"

#include "ClanController.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanBadgesData.h"
#include "game/social/clans/popups/ClanLanguageAndBadgeSelectPopup.h"
#include "game/social/profile/MetaRegionsConfig.h"
#include "game/social/profile/RandomisedNamesConfig.h"

void ClanForm::Show(const ClanPostModel& shown) {
    const SocialServices& social = SocialServices::Current();
    clan = shown;
    name.Setup(*clanName, TypedText::Kind::ClanName);
    description.Setup(*clanDescription, TypedText::Kind::Description);
    // Set again at each Show, so the two texts stay locked for a player who may not write, while
    // the other choices remain open to him.
    for (const Ref<TextEntry>& entry : {clanName, clanDescription})
        entry->Object().takesTouches = social.clans->MayWrite();
    name.SetText(clan.name);
    description.SetText(clan.description);
    clanOnRequest->SetIsOn(clan.requireApproval);
    // The picker's range must contain the clan's present minimum. With a minimum of 40 and a
    // leader at level 25 it runs from 1 to 40; with a leader at 60, from 1 to 60.
    const int highest = std::max(clan.minimumLevel, social.player->ReachedLevel());  // a new leader may be below
    clanLevel->Setup(clan.minimumLevel, 1, highest);
    UpdateView();
}

ClanPostModel ClanForm::Shown() const {
    // Starts from the held clan, so whatever the three widgets below don't cover is passed on
    // unchanged.
    ClanPostModel shown = clan;
    shown.name = name.Text();
    shown.description = description.Text();
    shown.minimumLevel = clanLevel->Value();
    return shown;
}

std::optional<ClanPostModel> ClanForm::Take() {
    // The description is checked only once the name has passed, so a refused name ends it here.
    if (!name.Take() || !description.Take()) return {};
    return Shown();
}

void ClanForm::UpdateView() {
    const SocialServices& social = SocialServices::Current();
    clanBadge->picture = social.badges->PictureOf(clan.image);
    clanRegion->text = social.regions->GetRegionLocalisedName(clan.locale);
    clanLanguage->text = social.regions->GetLanguageLocalisedName(clan.language);
}

void ClanForm::OnRandomNameButtonPressed() { name.SetText(SocialServices::Current().names->GetClanName()); }

// ---- Choices ----

void ClanForm::OnSelectBadgeButtonPressed() {
    // The popup calls back later, when the form may be gone. The Ref then tests false, where a
    // captured this would dangle.
    Ref<ClanForm> form = this;
    ClanLanguageAndBadgeSelectPopup::Open(ClanSettingOption::eBadge, [form](const std::string& id) {
        if (!form) return;
        form->clan.image = id;
        form->UpdateView();
    });
}

void ClanForm::OnSelectRegionButtonPressed() {
    Ref<ClanForm> form = this;
    ClanLanguageAndBadgeSelectPopup::Open(ClanSettingOption::eLocale, [form](const std::string& code) {
        if (!form) return;
        form->clan.locale = code;
        form->UpdateView();
    });
}

void ClanForm::OnSelectLanguageButtonPressed() {
    Ref<ClanForm> form = this;
    ClanLanguageAndBadgeSelectPopup::Open(ClanSettingOption::eLanguage, [form](const std::string& code) {
        if (!form) return;
        form->clan.language = code;
        form->UpdateView();
    });
}

void ClanForm::StepBadge(int by) {
    const auto& badges = SocialServices::Current().badges->Badges();
    // Without badges the remainder below would divide by zero.
    if (badges.empty()) return;
    const auto count = std::ssize(badges);
    const auto index = std::ranges::find(badges, clan.image, &ClanBadgesData::Badge::id) - badges.begin();
    // Adding count keeps a step back from going negative: of 5 badges, index 0 and by -1 give (0 -
    // 1 + 5) % 5 = 4, the last. An unknown image is found at index 5, which 5 % 5 turns into 0, so
    // stepping then counts from the first badge. The signed count from ssize matters here.
    clan.image = badges[std::size_t((index % count + by + count) % count)].id;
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
    fields.Operation("OnRandomNameButtonPressed", &ClanForm::OnRandomNameButtonPressed).Required();
    fields.Operation("OnSelectBadgeButtonPressed", &ClanForm::OnSelectBadgeButtonPressed).Required();
    fields.Operation("OnSelectRegionButtonPressed", &ClanForm::OnSelectRegionButtonPressed).Required();
    fields.Operation("OnSelectLanguageButtonPressed", &ClanForm::OnSelectLanguageButtonPressed).Required();
    fields.Operation("OnIncreaseLogoButtonPressed", &ClanForm::OnIncreaseLogoButtonPressed).Required();
    fields.Operation("OnDecreaseLogoButtonPressed", &ClanForm::OnDecreaseLogoButtonPressed).Required();
    fields.Operation("OnToggleType", &ClanForm::OnToggleType).Required();
}
