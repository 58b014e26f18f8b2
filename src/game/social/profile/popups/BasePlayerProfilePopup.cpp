/*
 * Lets the player edit his own name and face on a form, and writes both back when he saves.
 * SetupOwn must run first: it copies the current icon into chosenIcon and puts the current name
 * into the entry. Edits then change just these two, until SaveAndDismiss hands them to
 * PlayerProfileManager. The mini popup fires an analytics event and then uses the same save.
 */
#include "BasePlayerProfilePopup.h"

#include "AvatarSelectionPopup.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/PlayerProfileManager.h"

static PlayerProfileManager& OwnProfile() { return *SocialServices::Current().profile; }

void BasePlayerProfilePopup::SetupOwn() {
    chosenIcon = OwnProfile().Profile().icon;
    // A player who may not write cannot type here, but OnRandomiseName still sets a name for him.
    nameEntry->Object().takesTouches = SocialServices::Current().clans->MayWrite();
    name.Setup(*nameEntry, TypedText::Kind::PlayerName);
    name.checked.Add(this, [](bool isRefused) {  // a lesson may be running
        LevelServices::Current().tutorials->CurrentJumpKey = isRefused ? "ProfanityDetected" : "";
    });
    name.SetText(OwnProfile().GetPlayerName());
    ShowFace();
}

void BasePlayerProfilePopup::ShowFace() {
    profileFace->Show(OwnProfile().PictureOf(chosenIcon), OwnProfile().Profile().level);
}

void BasePlayerProfilePopup::OnRandomiseName() { name.SetText(SocialServices::Current().names->GetName()); }

void BasePlayerProfilePopup::OnEditImage() {
    Ref<BasePlayerProfilePopup> popup = this;
    AvatarSelectionPopup::Open(chosenIcon, [popup](const std::string& icon) {
        // The choice may arrive after this popup has gone; the Ref then tests as null and the
        // choice is dropped.
        if (!popup) return;
        popup->chosenIcon = icon;
        popup->ShowFace();
    });
}

void BasePlayerProfilePopup::SaveAndDismiss() {
    // A press while the popup is closing does nothing, and a name that Take turns down leaves it
    // open with nothing written.
    if (IsClosing() || !name.Take()) return;
    PlayerProfileManager& profile = OwnProfile();
    if (name.Text() != profile.GetPlayerName()) profile.SetPlayerName(name.Text());
    profile.ChoosePlayerIcon(chosenIcon);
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
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic("PlayerProfileMiniPopup", player.ReachedLevel());
    BasePlayerProfilePopup::SaveAndDismiss();
}
