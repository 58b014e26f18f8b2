#pragma once
#include "engine/Animator.h"

// The curtain that closes when its theme comes or goes, so that the screen changes its clothes behind it.
class ThemeTransition : public Component {
public:
    std::string themeId;
    bool OutOverridesIn = false;  // when its theme goes, it is this curtain that closes, not that of the next theme

    // A second change while it is closing starts anew, and only the newer one is applied.
    void ChangeTheme(std::function<void()> apply);
    bool IsMoving() const;                    // or closed
    Event<std::string> OnSkeletonEventFired;  // "FinishClose" when the screen is hidden, "FinishOpen" at the end

    void Created() override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    Routine CloseAndOpen();
    void ApplyTheme();

    Ref<Animator> curtainsSkeleton;
    float curtainsClosedMaxTime = 2;  // from the start of closing to the start of opening
    std::string curtainsClosedAudioEventName;
    std::function<void()> apply;
    Routine running;
};
