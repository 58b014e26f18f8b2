#pragma once
#include "engine/Scene.h"

class Label;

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
