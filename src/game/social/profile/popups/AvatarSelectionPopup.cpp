/*
 * Lets the player pick a face from a grid of avatars. Setup fills the grid, a press only moves the
 * selection, and Dismiss hands the last selection to the callback given to Open. Closing marks all
 * avatars as seen and saves if that changed anything.
 */
#include "AvatarSelectionPopup.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/SocialServices.h"
#include "game/social/profile/PlayerProfileManager.h"

void AvatarIcon::Setup(const std::string& picture, bool isNew, std::function<void()> pressed) {
    press = std::move(pressed);
    avatarPicture->picture = picture;
    newIndicator->SetActive(isNew);
    // Starts unselected; the popup marks the current face after this call.
    SetSelected(false);
}

void AvatarIcon::Describe(Fields& fields) {
    fields("avatarPicture", avatarPicture).Required();
    fields("selectedIndicator", selectedIndicator).Required();
    fields("newIndicator", newIndicator).Required();
    fields.Operation("OnPressed", &AvatarIcon::OnPressed).Required();
}

void AvatarSelectionPopup::Open(const std::string& icon, std::function<void(const std::string& icon)> choose) {
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<AvatarSelectionPopup>(icon, std::move(choose));
}

void AvatarSelectionPopup::Setup(const std::string& icon, std::function<void(const std::string& icon)> choosing) {
    PlayerProfileManager& profile = *SocialServices::Current().profile;
    choose = std::move(choosing);
    chosen = icon;
    for (const Avatar& avatar : profile.Avatars.GetOrderedAvatars()) {
        Ref<AvatarIcon> item = avatarIcon.Create(*avatars);
        if (!profile.Avatars.IsAvatarUnlocked(avatar.id)) {
            // A locked avatar gets no press action and is not put into items, so Select passes it
            // by.
            item->Setup(profile.LockedPictureOf(avatar.id), false, nullptr);
            continue;
        }
        item->Setup(profile.PictureOf(avatar.id), !profile.Avatars.HasAvatarBeenSeen(avatar.id),
                    [this, id = avatar.id] { Select(id); });
        item->SetSelected(avatar.id == icon);
        items[avatar.id] = item;
    }
    hint->Object().SetActive(profile.Avatars.unlocksByLevel());
    if (auto level = profile.Avatars.GetPlayerLevelOfNextAvatarUnlock())
        hint->LocaliseWithKey("Info[Avatars_NextUnlock]", {*level});
    else
        hint->LocaliseWithKey("Info[Avatars_AllUnlocked]");
    // Done at closing, so the marks for new avatars stay while the popup is open. The lambda looks
    // the profile up again and needs nothing of the popup.
    OnPopupClosingBegins.Add(this, [] {
        PlayerProfileManager& own = *SocialServices::Current().profile;
        if (own.Avatars.AllAvatarsSeen()) own.Save();
    });
}

void AvatarSelectionPopup::Select(const std::string& icon) {
    for (auto& [id, item] : items) item->SetSelected(id == icon);
    chosen = icon;
}

void AvatarSelectionPopup::Dismiss() {
    // A second press during closing must not report the choice again.
    if (IsClosing()) return;
    // Also called when nothing else was picked, with the icon given at opening, so the callback
    // has to cope with an unchanged one.
    choose(chosen);
    OnCloseButtonPressed();
}

void AvatarSelectionPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("avatarIcon", avatarIcon).Required();
    fields("avatars", avatars).Required();
    fields("hint", hint).Required();
    fields.Operation("Dismiss", &AvatarSelectionPopup::Dismiss).Required();
}
