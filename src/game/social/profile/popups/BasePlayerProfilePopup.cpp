#include "BasePlayerProfilePopup.h"

#include "AvatarSelectionPopup.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/popups/ModerationPopups.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/tutorial/TutorialController.h"

static PlayerProfileManager& OwnProfile() { return *SocialServices::Current().profile; }

void BasePlayerProfilePopup::SetupOwn() {
    chosenName = OwnProfile().GetPlayerName();
    chosenIcon = OwnProfile().Profile().icon;
    nameEntry->Object().takesTouches = SocialServices::Current().clans->MayWrite();
    nameEntry->selected.Add(this, &BasePlayerProfilePopup::OnNameSelected);
    nameEntry->deselected.Add(this, &BasePlayerProfilePopup::OnNameDeselected);
    ShowChosen();
}

void BasePlayerProfilePopup::ShowChosen() {
    nameEntry->SetText(chosenName);
    profileFace->Show(OwnProfile().PictureOf(chosenIcon), OwnProfile().Profile().level);
}

void BasePlayerProfilePopup::OnNameSelected() {
    if (!FindBan(EBanInfoType::eCustomName)) return;
    nameEntry->SetFocus(false);
    BanInfoPopup::Launch(EBanInfoType::eCustomName);
}

// Whoever turns from a refused name to the dice is not told again.
void BasePlayerProfilePopup::OnNameDeselected() {
    if (nameEntry->text != refusedName) TakeName();
}

// A rude name stays in the field, to be mended.  One of a wrong length makes way for the last good one.
bool BasePlayerProfilePopup::TakeName() {
    std::string& lesson = Project().TutorialController->CurrentJumpKey;
    lesson.clear();
    if (nameEntry->text == chosenName) return true;
    const TypedText::Result result = SocialServices::Current().texts.Check(nameEntry->text, TypedText::Kind::Name);
    if (result.verdict == TypedText::Verdict::Rude) {
        lesson = "ProfanityDetected";
        if (!isTellingRefusal) (void)TellRefusal();
        return false;
    }
    if (result.verdict == TypedText::Verdict::Accepted) chosenName = result.text;
    ShowChosen();
    return true;
}

Task<> BasePlayerProfilePopup::TellRefusal() {
    const Ref<BasePlayerProfilePopup> self = this;
    isTellingRefusal = true;
    refusedName = nameEntry->text;
    co_await ProfanityDetectedPopup::ShowUntilClosed(TypedText::Kind::Name);
    if (!self) co_return;
    isTellingRefusal = false;
    nameEntry->SetFocus(true);
}

void BasePlayerProfilePopup::OnRandomiseName() {
    chosenName = SocialServices::Current().names->GetName();
    ShowChosen();
}

void BasePlayerProfilePopup::OnEditImage() {
    Ref<BasePlayerProfilePopup> popup = this;
    AvatarSelectionPopup::Launch(chosenIcon, [popup](const std::string& icon) {
        if (!popup) return;
        popup->chosenIcon = icon;
        popup->ShowChosen();
    });
}

void BasePlayerProfilePopup::SaveAndDismiss() {
    if (IsClosing() || isTellingRefusal || !TakeName()) return;
    PlayerProfileManager& profile = OwnProfile();
    if (chosenName != profile.GetPlayerName()) profile.SetPlayerName(chosenName);
    if (chosenIcon != profile.Profile().icon) profile.SetPlayerIcon(chosenIcon);
    profile.Save();
    Close(false);
}

void BasePlayerProfilePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("nameEntry", nameEntry).Required();
    fields("profileFace", profileFace).Required();
    fields.Operation("OnRandomiseName", &BasePlayerProfilePopup::OnRandomiseName).Required();
    fields.Operation("OnEditImage", &BasePlayerProfilePopup::OnEditImage).Required();
    fields.Operation("SaveAndDismiss", &BasePlayerProfilePopup::SaveAndDismiss).Required();
}

Ref<PlayerProfileMiniPopup> PlayerProfileMiniPopup::Create() {
    auto popup = LoadScreen<PlayerProfileMiniPopup>(PopupPath);
    popup->SetupOwn();
    return popup;
}

void PlayerProfileMiniPopup::SaveAndDismiss() {
    Player& player = *SocialServices::Current().player;
    player.Model<PlayerBehaviour>()->TryFireFTUEAnalytic("PlayerProfileMiniPopup", player.ReachedLevel());
    BasePlayerProfilePopup::SaveAndDismiss();
}
