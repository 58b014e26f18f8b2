#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// One face to choose.  A locked one takes no press.
class AvatarIcon : public Component {
public:
    void Setup(const std::string& picture, bool isNew, std::function<void()> press);  // null: it is locked
    void SetSelected(bool isSelected) { selectedIndicator->SetActive(isSelected); }
    void Describe(Fields& fields) override;

private:
    void OnPressed() {
        if (press) press();
    }
    std::function<void()> press;
    Ref<Image> avatarPicture;
    Ref<SceneObject> selectedIndicator, newIndicator;
};

// All faces there are: those that the player has unlocked, and what he gets the next one for.  Once it has closed, he
// has seen the new ones.
class AvatarSelectionPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/AvatarSelectPopup";
    static void Open(const std::string& icon, std::function<void(const std::string& icon)> choose);

    void Setup(const std::string& icon, std::function<void(const std::string& icon)> choose);
    void InitWithSpoofData() override {
        Setup("dog", [](auto&) {});
    }
    void Describe(Fields& fields) override;

private:
    void Select(const std::string& icon);
    void Dismiss();
    std::function<void(const std::string& icon)> choose;
    std::string chosen;                            // counts once it is confirmed
    std::map<std::string, Ref<AvatarIcon>> items;  // of the unlocked ones, by the avatar's id
    Template<AvatarIcon> avatarIcon;
    Ref<SceneObject> avatars;
    Ref<Label> hint;
};
