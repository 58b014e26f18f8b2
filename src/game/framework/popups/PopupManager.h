#pragma once
#include "AbstractPopupController.h"

// Manages the popups of a scene.  One is shown at a time; the others wait in a queue, including those that a more
// urgent one has interrupted.  Behind the shown popup lie a dark overlay and a blocker that keeps touches from the
// screen.
class PopupManager : public Component {
public:
    Event<> OnPopupLaunchedEvent, OnPopupShownEvent, OnPopupHiddenEvent, OnOverlayFinishHiding;
    Event<Ref<AbstractPopupController>> OnPopupClosedEvent;

    // The popup is queued if another is showing.  Launched instantly, it opens above the current one, which comes back
    // afterwards; `replaceCurrent` hides that one meanwhile.
    void LaunchPopup(Ref<AbstractPopupController> popup, bool launchInstantly = false, bool replaceCurrent = false);
    void ClosePopup();  // as if the close button were pressed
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
    using Queue = std::vector<Ref<AbstractPopupController>>;
    void Listen(Ref<AbstractPopupController> popup);
    void LaunchNext(bool launchInstantly = false);
    void OnPopupClosing();
    void OnPopupClosed(Ref<AbstractPopupController> popup);
    void LayOutOverlay();
    void TriggerOverlay(const char* trigger, Callback callback);
    static void CallAll(std::vector<Callback>& callbacks);
    static void Discard(Ref<AbstractPopupController> popup, bool invokeCallbacks);

    Queue popupQueue, cachedPopupQueue;
    Ref<AbstractPopupController> currentPopup;
    Ref<SceneObject> PopupContainer, DarkOverlayObject, InputBlocker;
    Ref<AnimatedGameComponent> Overlay;
    std::vector<Callback> afterOverlayEntered, afterOverlayLeft;
    bool overlayShown = false, keepsOverlayForNext = false;
};
