#pragma once
#include "engine/Scene.h"

class Label;
class LevelSelectPopup;

// The button that leads to the next level: to its popup, and from there into the level.
class NextLevelButton : public Component {
public:
    Ref<LevelSelectPopup> LaunchLevelSelectPopup(bool getLocalisedName = true);  // for the level that is loaded

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void OnPressed() { LaunchLevelSelectPopup(); }
    void StartLevel();
    Ref<Label> level;
};
