#pragma once
#include "engine/Particles.h"
#include "engine/Widgets.h"
#include "game/menu/services/IHomeWidgets.h"

// A thermometer that rises with each win of the streak (Frames/WinStreakThermometer).
class WinStreakThermometer : public Component {
public:
    void Show(int streak);    // at once
    void MoveTo(int streak);  // with its sound
    int Shown() const { return shown; }

    void Animate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    float RiseLevelOf(int streak) const;
    void SetLevel(float level);

    Ref<Image> fill;
    std::vector<Ref<SceneObject>> states;  // a look for each length of the streak
    std::vector<float> riseLevels;         // how full it is then
    Ref<Particles> bubbles;
    Ref<SceneObject> atMaxVFX;  // near the top
    float fillSpeed = 0.6f, unfillSpeed = 1.2f;
    std::vector<std::string> audioEventFilling;  // for each length of the streak; the last one for longer ones
    std::string audioEventUnfill;
    int shown = 0;
    float level = 0, target = 0;
};

// Keeps the thermometer on the same object at the player's streak.  On the home page it begins with what the player saw
// last, and a step of the boot flow moves it on.  Before the streak is visible there is none.
class WinStreakButtonAddon : public Component, public IWinStreakButtonAddon {
public:
    void Created() override;
    void Destroyed() override;
    void UpdateToCurrentState() override;
    void Describe(Fields& fields) override;

private:
    void OnPressed();
    bool beginsWithLastSeen = false;
};
