#pragma once
#include "AbstractPopupController.h"
#include "engine/Screen.h"

// Manages the popups of a scene.  One is shown at a time; the others wait in a queue, including those that a more
// urgent one has interrupted.  Behind the shown popup lie a dark overlay and a blocker that keeps touches from the
// screen.
class PopupManager : public Component {
public:
    Event<> OnPopupLaunchedEvent, OnPopupShownEvent, OnPopupHiddenEvent, OnOverlayFinishHiding;
    Event<Ref<AbstractPopupController>> OnPopupClosedEvent;

    void Open(Ref<AbstractPopupController> popup) { LaunchPopup(popup, false, false); }      // once the others are gone
    void OpenAbove(Ref<AbstractPopupController> popup) { LaunchPopup(popup, true, false); }  // at once
    // At once, too, while the current one is hidden until this one has closed.
    void OpenInPlaceOfCurrent(Ref<AbstractPopupController> popup) { LaunchPopup(popup, true, true); }

    // The same for a new popup from its own screen, with what its `Setup` takes:  popups->Open<GiftPopup>(gift);
    template<class T, class... Args> Ref<T> Open(Args&&... args) {
        return Launch<T>(false, false, std::forward<Args>(args)...);
    }
    template<class T, class... Args> Ref<T> OpenAbove(Args&&... args) {
        return Launch<T>(true, false, std::forward<Args>(args)...);
    }
    template<class T, class... Args> Ref<T> OpenInPlaceOfCurrent(Args&&... args) {
        return Launch<T>(true, true, std::forward<Args>(args)...);
    }

    // For a caller that is told which of the three it is to do.
    void LaunchPopup(Ref<AbstractPopupController> popup, bool launchInstantly, bool replaceCurrent);
    void ClosePopup();  // as if the close button were pressed
    // Where the player has just pressed, nothing takes a touch before he has paused.  For a press that uncovers
    // something to spend, as a purchase does: a second one would spend it.  All around he can go on at once.
    void BlockUntilPause();
    Ref<AbstractPopupController> CurrentPopup() const { return currentPopup; }
    bool OverlayShown() const { return overlayShown; }
    bool HasPopupQueued() const { return currentPopup || !popupQueue.empty(); }
    int CurrentPopupQueueCount() const { return int(popupQueue.size()); }

    using Callback = AnimatedGameComponent::Callback;
    void ShowOverlay(bool instant = false, Callback callback = nullptr);
    void HideOverlay(bool instant = false, Callback callback = nullptr);
    virtual void ShowBoard() { Overlay->TriggerAnimation("ShowBoard"); }
    virtual void HideBoard() { Overlay->TriggerAnimation("HideBoard"); }
    void Hide();  // the current popup, without closing it
    void Show();

    void ClearQueue(bool invokeCallbacks);
    void RemoveFromQueue(Ref<AbstractPopupController> popup, bool invokeCallbacks);
    void CacheCurrentPopupQueue();  // sets the waiting popups aside
    void UseCachedPopupQueue();     // and brings them back

    void Describe(Fields& fields) override;

private:
    template<class T, class... Args> Ref<T> Launch(bool launchInstantly, bool replaceCurrent, Args&&... args) {
        auto popup = LoadScreen<T>(T::PopupPath);
        if constexpr (sizeof...(Args) > 0 || requires { popup->Setup(); }) popup->Setup(std::forward<Args>(args)...);
        LaunchPopup(popup, launchInstantly, replaceCurrent);
        return popup;
    }
    using Queue = std::vector<Ref<AbstractPopupController>>;
    void Listen(Ref<AbstractPopupController> popup);
    void LaunchNext(bool launchInstantly = false);
    void OnPopupClosing();
    void OnPopupClosed(Ref<AbstractPopupController> popup);
    void LayOutOverlay();
    Routine WaitForPause();
    void TriggerOverlay(const char* trigger, Callback callback);
    static void CallAll(std::vector<Callback>& callbacks);
    static void Discard(Ref<AbstractPopupController> popup, bool invokeCallbacks);

    Queue popupQueue, cachedPopupQueue;
    Ref<AbstractPopupController> currentPopup;
    Ref<SceneObject> PopupContainer, DarkOverlayObject, InputBlocker, PauseBlocker;
    Ref<AnimatedGameComponent> Overlay;
    std::vector<Callback> afterOverlayEntered, afterOverlayLeft;
    bool overlayShown = false, keepsOverlayForNext = false;
    Routine pause;
};
