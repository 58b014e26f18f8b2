#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Button;
class PopupManager;

// Base of every popup.  Its animator plays "Entry" when it appears and "Exit" when it goes; each close raises
// OnPopupClosingBegins once and OnPopupClosed once, then the object is gone.
// A popup may appear under the finger of a player who is still tapping, so its controls ignore presses until it has
// come to rest.  Only a popup in which no press spends anything may opt out, with takesEarlyPresses="true".
class AbstractPopupController : public AnimatedGameComponent {
public:
    Event<> OnPopupClosed, OnPopupCloseButtonPressed, OnPopupClosingBegins;
    Event<> OnIntroStarted, OnIntroFinished, OnHiddenFinished;
    Ref<PopupManager> manager;  // that launched it
    bool AllowAutoClose = true;
    bool IsEscapable = true;
    static constexpr float pauseBeforeCosts = 0.7f;  // without a touch, before a press may cost the player something
    static constexpr float longestWait = 3;          // whoever still taps then means what he sees

    virtual bool RequiresOverlay() const { return true; }
    virtual void InitWithSpoofData() = 0;  // sample data, to show the popup outside a running game
    virtual void OnCloseButtonPressed();   // begins an animated close
    virtual void Close(bool instant);
    virtual void Hide(Callback onHidden = nullptr);  // plays "Exit" without closing
    virtual void Show();                             // does not stop a close that has begun
    Task<> WhenClosed();                             // ends when OnPopupClosed is raised
    virtual void Escape();                           // the back key: presses the escape button, unless that is hidden
    bool IsAtRest() const { return isAtRest; }       // its entry animation has finished
    bool IsClosing() const { return isClosing; }

    void InvokeOnPopupClosing() { OnPopupClosed.Raise(); }
    void InvokeOnPopupClosingBegins() { OnPopupClosingBegins.Raise(); }
    void InvokeOnIntroFinished();
    void PlaySoundEffect(std::string name);
    void Describe(Fields& fields) override;

protected:
    // Something costly has come under the finger of a player who may still be tapping: it takes no press before he has
    // paused.  All else does.
    void WaitBeforeCosts();

private:
    void OnIntroAnimationStarted() { OnIntroStarted.Raise(); }
    void OnIntroAnimationFinished() { InvokeOnIntroFinished(); }
    void PlayPopupOpenSoundEffect() { PlaySoundEffect(popupOpenSoundEffect); }
    void PlayPopupCloseSoundEffect() { PlaySoundEffect(popupCloseSoundEffect); }

    bool TakesPresses() const;
    Routine WaitUntilItTakesPresses(float secondsAtRest = 0);
    void SetAtRest(bool value);
    void OnClipEnded(const std::string& clip);
    void OnExitPlayed();
    void FinishHiding();

    enum class Visibility { Shown, Hiding, Hidden } visibility = Visibility::Shown;
    std::vector<Callback> afterHiding;
    std::optional<TaskSource<>> closed;  // made when somebody waits
    Ref<Button> escapeButton;
    std::string popupOpenSoundEffect = "ui/popup", popupCloseSoundEffect = "ui/popdown";
    bool takesEarlyPresses = false, isAtRest = true, hasAppeared = false;
    float secondsWithoutTouch = std::numeric_limits<float>::max();  // counted only while the popup waits for a pause
    Routine wait;
    bool isClosing = false, isExitAnimationFinished = false, isClosed = false;
};
