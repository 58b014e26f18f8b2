#pragma once
#include "engine/TextEntry.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/AvatarView.h"

// Lets the player choose his name and face.  Nothing is kept until he saves.
class BasePlayerProfilePopup : public AbstractPopupController {
public:
    void SetupOwn();
    void Describe(Fields& fields) override;

protected:
    virtual void SaveAndDismiss();
    void ShowChosen();
    std::string chosenName, chosenIcon;
    Ref<AvatarView> profileFace;

private:
    void OnNameSelected();
    void OnNameDeselected();
    bool TakeName();  // false while what is typed is refused
    void OnRandomiseName();
    void OnEditImage();
    Task<> TellRefusal();

    Ref<TextEntry> nameEntry;
    bool isTellingRefusal = false;
    std::string refusedName;  // which he has been told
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
