/*
 * Keeps one popup current and lets the others wait in a queue whose front comes next. A launch
 * either makes a popup current or queues it; when the current one reports that it has closed, the
 * next goes through the same launch. The overlay and the input blocker are shared by the popups
 * and are moved to just below whichever is current. Two flags carry state between calls:
 * overlayShown stops an animation from being started twice, and blockingUiUntilNextPopupOpens
 * keeps the blocker up while no popup is open.
 */
#include "PopupManager.h"

// ---- One popup after another ----

void PopupManager::LaunchPopup(Ref<AbstractPopupController> popup, bool launchInstantly, bool replaceCurrent) {
    popup->Object().SetParent(*PopupContainer);
    popup->manager = this;
    if (currentPopup && !launchInstantly) {
        // A waiting popup is parented and inactive, and nothing listens to it yet. The launch
        // event is raised for it all the same, so that event does not mean the popup is on screen.
        popup->Object().SetActive(false);
        popupQueue.push_back(popup);
        OnPopupLaunchedEvent.Raise();
        return;
    }
    if (currentPopup) {
        if (replaceCurrent) {
            // Being covered is not closing: the listener comes off before Hide so that
            // OnPopupClosing cannot raise the blocker or hide the overlay under the new popup.
            // Listen adds it again when the covered popup returns.
            currentPopup->OnPopupClosingBegins.Remove(this, &PopupManager::OnPopupClosing);
            currentPopup->Hide([covered = currentPopup] { covered->Object().SetActive(false); });
        }
        // The covered popup goes to the front so that it comes back first. With A current and B
        // waiting, an instant launch of C leaves C current and the queue as A, B.
        popupQueue.insert(popupQueue.begin(), currentPopup);
    }
    currentPopup = popup;
    popup->Object().SetActive(true);
    popup->Show();
    Listen(popup);
    if (popup->RequiresOverlay()) ShowOverlay();
    LayOutOverlay();
    OnPopupLaunchedEvent.Raise();
}

void PopupManager::Listen(Ref<AbstractPopupController> popup) {
    auto closed = [this, popup] { OnPopupClosed(popup); };
    popup->OnPopupClosed.Remove(this, closed);  // it may be shown for the second time
    popup->OnPopupClosed.Add(this, closed);
    popup->OnPopupClosingBegins.Remove(this, &PopupManager::OnPopupClosing);
    popup->OnPopupClosingBegins.Add(this, &PopupManager::OnPopupClosing);
}

void PopupManager::OnPopupClosing() {
    // LayOutOverlay sets the order back when the next popup is laid out.
    if (InputBlocker) InputBlocker->order = 9999;  // nothing can be touched while it goes
    // With others waiting the overlay stays, since the next popup would only bring it back.
    if (popupQueue.empty()) HideOverlay();
}

void PopupManager::OnPopupClosed(Ref<AbstractPopupController> popup) {
    if (popup == currentPopup)
        currentPopup = nullptr;
    else
        std::erase(popupQueue, popup);
    // Listeners run after currentPopup was cleared, so one of them may launch a popup at once.
    // That is why currentPopup is tested again below before the queue is served.
    OnPopupClosedEvent.Raise(popup);
    if (currentPopup) return LayOutOverlay();
    if (!popupQueue.empty()) return LaunchNext();
    if (!blockingUiUntilNextPopupOpens && InputBlocker) InputBlocker->SetActive(false);
}

void PopupManager::LaunchNext(bool launchInstantly) {
    // The queue must not be empty. The reference is copied out before the erase, which would
    // otherwise leave it dangling.
    Ref<AbstractPopupController> next = popupQueue.front();
    popupQueue.erase(popupQueue.begin());
    LaunchPopup(next, launchInstantly);
}

void PopupManager::ClosePopup() {
    if (currentPopup) currentPopup->OnCloseButtonPressed();
}

void PopupManager::Hide() {
    // The popup stays current and the queue is kept, so Show can bring the same popup back.
    // Neither method changes overlayShown.
    if (currentPopup) currentPopup->Hide();
    Overlay->TriggerAnimation("Exit");
    OnPopupHiddenEvent.Raise();
}

void PopupManager::Show() {
    if (currentPopup) currentPopup->Show();
    Overlay->TriggerAnimation("Entry");
    OnPopupShownEvent.Raise();
}

// ---- Those that wait ----

void PopupManager::Discard(Ref<AbstractPopupController> popup, bool invokeCallbacks) {
    if (invokeCallbacks && popup) popup->InvokeOnPopupClosingBegins();
    if (invokeCallbacks && popup) popup->InvokeOnPopupClosing();
    if (popup) popup->Object().Destroy();
}

void PopupManager::ClearQueue(bool invokeCallbacks) {
    while (!popupQueue.empty()) RemoveFromQueue(popupQueue.front(), invokeCallbacks);
}

// Takes popup by value, because ClearQueue passes the queue's own front element, which the erase
// destroys. A popup that is not waiting, such as the current one, is left alone.
void PopupManager::RemoveFromQueue(Ref<AbstractPopupController> popup, bool invokeCallbacks) {
    auto found = std::ranges::find(popupQueue, popup);
    if (found == popupQueue.end()) return;
    // Erased before Discard, so callbacks already see a queue without it.
    popupQueue.erase(found);
    Discard(popup, invokeCallbacks);
}

void PopupManager::CacheCurrentPopupQueue() {
    // A second call would overwrite the popups set aside by the first, so it is refused and both
    // queues stay as they are. The current popup is not part of the cache.
    if (!cachedPopupQueue.empty())
        return Log(LogLevel::Error, "Cached popup queue already populated. Undefined behaviour, returning");
    cachedPopupQueue = std::exchange(popupQueue, {});
    if (!cachedPopupQueue.empty()) HideOverlay();
}

void PopupManager::UseCachedPopupQueue() {
    for (auto& popup : std::exchange(cachedPopupQueue, {})) popupQueue.push_back(popup);
    // An instant launch puts a popup that is open back at the front: with A, B cached, an empty
    // queue and C current, A becomes current and the queue is C, B.
    if (!popupQueue.empty()) LaunchNext(true);
}

// ---- What lies below the current popup ----

void PopupManager::LayOutOverlay() {
    if (!currentPopup || !InputBlocker) return;
    SceneObject& popup = currentPopup->Object();
    for (SceneObject* below : {InputBlocker.Get(), &Overlay->Object()}) {
        // Read anew for each object, because moving the first may shift the popup. An object that
        // lies before the popup moves it down by one when taken out, hence index - 1: with blocker
        // 0, overlay 1 and popup 2, the blocker goes to 1, then the overlay to 1, which ends as
        // blocker, overlay, popup.
        int index = popup.SiblingIndex();
        below->SetSiblingIndex(below->SiblingIndex() < index ? index - 1 : index);
    }
    InputBlocker->SetActive(true);
    // An open popup ends the temporary block, and UnblockLater then finds nothing to do.
    blockingUiUntilNextPopupOpens = false;
    InputBlocker->order = popup.order;
    // One below the popup, so a popup of order 10 gets an overlay of order 9; without an order of
    // its own the popup leaves the overlay without one too.
    Overlay->Object().order = popup.order ? std::optional(*popup.order - 1) : std::nullopt;
}

void PopupManager::TriggerOverlay(const char* trigger, Callback callback) {
    // A trigger left over from an earlier call could otherwise play after the new one and undo it.
    for (const char* other : {"Exit", "ExitInstant", "Entry", "EntryInstant"}) Overlay->ResetTrigger(other);
    Overlay->TriggerAnimation(trigger, std::move(callback));
}

void PopupManager::ShowOverlay(bool instant, Callback callback) {
    // The flag changes when the animation starts, not when it ends. If the overlay already counts
    // as shown, the callback runs at once, before this method returns.
    if (std::exchange(overlayShown, true)) {
        if (callback) callback();
        return;
    }
    TriggerOverlay(instant ? "EntryInstant" : "Entry", std::move(callback));
}

void PopupManager::HideOverlay(bool instant, Callback callback) {
    // An overlay already hidden runs only the callback; OnOverlayFinishHiding is raised just for a
    // real change from shown to hidden.
    if (!std::exchange(overlayShown, false)) {
        if (callback) callback();
        return;
    }
    if (instant) DarkOverlayObject->SetActive(false);
    TriggerOverlay(instant ? "ExitInstant" : "Exit", [this, callback = std::move(callback)]() mutable {
        OnOverlayFinishHiding.Raise();
        if (callback) callback();
    });
}

void PopupManager::BlockUiInputUntilNextPopupOpens() {
    blockingUiUntilNextPopupOpens = true;
    InputBlocker->SetActive(true);
    // The earlier timeout is stopped so that the three seconds count from the latest call and an
    // old one cannot end the new block early.
    StopRoutine(blockUiTimeout);
    blockUiTimeout = StartRoutine(UnblockLater());
}

Routine PopupManager::UnblockLater() {
    co_await Seconds(3);
    if (std::exchange(blockingUiUntilNextPopupOpens, false)) InputBlocker->SetActive(false);
}

void PopupManager::Describe(Fields& fields) {
    fields("PopupContainer", PopupContainer).Required();
    fields("Overlay", Overlay).Required();
    fields("DarkOverlayObject", DarkOverlayObject);
    fields("InputBlocker", InputBlocker);
}
