#pragma once
#include "game/framework/AnimatedGameComponent.h"

// A banner over the board that comes, stays for a moment and goes.  It can be cut short.
class ToastViewController : public AnimatedGameComponent {
public:
    Event<> onToastPresentedDelegate, onCeremonyFinishedDelegate;
    void SetSkipToast();  // "SkipToast" takes the place of what still plays

    void Started() override { TriggerAnimation("Start"); }
    void Describe(Fields& fields) override;

private:
    void OnToastPresented() { onToastPresentedDelegate.Raise(); }
    void OnAnimationComplete();
    bool isSkipped = false;
};
