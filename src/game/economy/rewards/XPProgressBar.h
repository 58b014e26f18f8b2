#pragma once
#include "engine/Widgets.h"
#include "game/framework/progress/FillTrail.h"

// The bar of the player's experience, with the player level (Frames/ExperienceBar).  It shows what has been claimed.
// Every award is answered exactly once, also when the bar is hidden before or during it.
class XPProgressBar : public Component {
public:
    using Completion = std::function<void(bool didLevelUp)>;

    void UpdateExpBar();
    // Fills up to the unclaimed experience, but at most to the next level.
    void OnStartAwardingExperience(Completion onComplete, bool audio);
    Ref<SceneObject> XpVfxTarget() const { return xpVfxTarget ? xpVfxTarget : Ref(&Object()); }

    void Started() override { UpdateExpBar(); }
    void Disabled() override { Finish(); }
    void Describe(Fields& fields) override;

private:
    struct Award {
        float from = 0, to = 0;  // parts of the level
        int level = 0;           // afterwards
        bool didLevelUp = false;
        Completion onComplete;
    };
    Routine ProgressBarUpdate();
    void Finish();
    void ShowFill(float part);
    void EmitTrail(bool isEnabled);

    Ref<Label> userLevelLabel;
    Ref<Image> fillImage;
    Vec2 fillLimits = {0, 1};
    Ref<Animator> animator;
    std::string levelUpAnimID, levelUpBarAudioEventName;
    Ref<SceneObject> xpVfxTarget;
    Ref<FillTrail> fillParticlesRoot;
    float timeToFillBar = 0.4f, pauseTimeOnLevelUp = 0.25f, startDelay = 0, endDelay = 0;

    std::optional<Award> award;  // under way
    Routine running;
};
