#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

ENUM(ClanSettingOption, eLocale, eLanguage, eBadge);

// One thing to choose: a button with a text or a badge.
class ClanChoiceButton : public Component {
public:
    void Setup(const std::string& text, const std::string& picture, std::function<void()> press);
    void Describe(Fields& fields) override;

private:
    void OnPressed() { press(); }
    std::function<void()> press;
    Ref<Label> choiceText;
    Ref<Image> choicePicture;
};

// Lets the player choose a clan's region, its language or its badge.
class ClanLanguageAndBadgeSelectPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClanLanguageAndBadgeSelectPopup";
    // Calls back with a code, or with the id of a badge; not at all when the player chooses none.
    static void Open(ClanSettingOption option, std::function<void(const std::string& chosen)> choose);

    void Setup(ClanSettingOption option, std::function<void(const std::string& chosen)> choose);
    void InitWithSpoofData() override {
        Setup(ClanSettingOption::eBadge, [](auto&) {});
    }
    void Describe(Fields& fields) override;

private:
    void Choose(const std::string& chosen);
    std::function<void(const std::string& chosen)> choose;
    Ref<Label> title;
    Ref<SceneObject> texts, badges;
    Template<ClanChoiceButton> textButton, badgeButton;
};
