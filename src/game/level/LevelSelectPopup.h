#pragma once
#include "game/framework/AbstractPopupController.h"

class Label;
class ObjectivesDisplay;

// What the next level asks for, and the boosts to take along.  Whoever opens it begins the level.
class LevelSelectPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelSelectPopup";
    Event<> OnPlayAction;

    void Setup();  // for the level of the configuration
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void PlayButtonPressed();
    Ref<Label> title;
    Ref<ObjectivesDisplay> objectivesDisplay;
};

// The button that leads to the next level: to its popup, and from there into the level.
class NextLevelButton : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void OnPressed();
    void StartLevel();
    Ref<Label> level;
};
