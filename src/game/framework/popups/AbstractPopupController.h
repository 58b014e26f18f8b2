#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Button;
class PopupManager;

// Base of every popup.  Its animator plays "Entry" when it appears and "Exit" when it goes; each close raises
// OnPopupClosingBegins once and OnPopupClosed once, then the object is gone.
class AbstractPopupController : public AnimatedGameComponent {
public:
    Event<> OnPopupClosed, OnPopupCloseButtonPressed, OnPopupClosingBegins;
    Event<> OnIntroStarted, OnIntroFinished, OnHiddenFinished;
    Ref<PopupManager> manager;  // that launched it
    bool AllowAutoClose = true;
    bool IsEscapable = true, IsEscaping = false;

    virtual bool RequiresOverlay() const { return true; }
    virtual void InitWithSpoofData() = 0;  // made-up content, to look at the popup without the game around it
    virtual void OnCloseButtonPressed();   // begins an animated close
    virtual void Close(bool instant);
    virtual void Hide(Callback onHidden = nullptr);  // plays "Exit" without closing
    virtual void Show();                             // what has begun to close stays on its way
    Task<> WhenClosed();                             // to wait for
    virtual void Escape();                           // the back key: as if the escape button were pressed
    bool IsClosing() const { return isClosing; }
    bool IsExitAnimationFinished() const { return isExitAnimationFinished; }

    void InvokeOnPopupClosing() { OnPopupClosed.Raise(); }
    void InvokeOnPopupClosingBegins() { OnPopupClosingBegins.Raise(); }
    void InvokeOnIntroFinished() { OnIntroFinished.Raise(); }
    void PlaySoundEffect(std::string name);
    void Describe(Fields& fields) override;

private:
    void OnIntroAnimationStarted() { OnIntroStarted.Raise(); }
    void OnIntroAnimationFinished() { OnIntroFinished.Raise(); }
    void PlayPopupOpenSoundEffect() { PlaySoundEffect(popupOpenSoundEffect); }
    void PlayPopupCloseSoundEffect() { PlaySoundEffect(popupCloseSoundEffect); }

    void OnExitPlayed();
    void FinishHiding();

    enum class Visibility { Shown, Hiding, Hidden } visibility = Visibility::Shown;
    std::vector<Callback> afterHiding;
    std::optional<TaskSource<>> closed;  // made when somebody waits
    Ref<Button> escapeButton;
    std::string popupOpenSoundEffect = "ui/popup", popupCloseSoundEffect = "ui/popdown";
    bool isClosing = false, isExitAnimationFinished = false, isClosed = false;
};
