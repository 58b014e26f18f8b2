#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/social/TypedEntry.h"

// Lets the player choose his name and face.  Nothing is kept until he saves.
class BasePlayerProfilePopup : public AbstractPopupController {
public:
    void SetupOwn();
    void Describe(Fields& fields) override;

protected:
    virtual void SaveAndDismiss();
    Ref<AvatarView> profileFace;

private:
    void ShowFace();
    void OnRandomiseName();
    void OnEditImage();

    TypedEntry name;
    std::string chosenIcon;
    Ref<TextEntry> nameEntry;
};

// The short form of it, which new players meet in their first hour.
class PlayerProfileMiniPopup : public BasePlayerProfilePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PlayerProfileMiniPopup";
    static Ref<PlayerProfileMiniPopup> Create();
    void InitWithSpoofData() override { SetupOwn(); }

private:
    void SaveAndDismiss() override;
};
