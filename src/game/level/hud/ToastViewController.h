#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Image;

// A banner over the board that comes, stays for a moment and goes, once for each of its pictures.  Then it is gone.
// It can be cut short.
class ToastViewController : public AnimatedGameComponent {
public:
    Event<> onToastPresentedDelegate, onCeremonyFinishedDelegate;

    void Initialise(std::vector<std::string> pictures);  // "" is a toast without one
    bool PresentNextMessage();                           // false: there is none
    void SetSkipToast() { skipToast = true; }
    bool isAnimating() const { return isPresented; }

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void OnToastPresented();
    void OnAnimationComplete();

    Ref<Image> toastSprite;  // may be missing
    std::vector<std::string> pendingToasts;
    bool skipToast = false, isPresented = false;
};
