/*
 * Shows popups one at a time. A launch either parks the popup in popupQueue or makes it current
 * and puts the interrupted one at the queue's front. The popup's own events drive the rest: when
 * its close begins, input is blocked and the overlay stays if a successor waits; when it ends,
 * currentPopup is cleared and the next in the queue is launched. The flag overlayShown makes
 * repeated requests for the overlay harmless.
 */
#include "PopupManager.h"

#include "engine/Engine.h"

// ---- One popup after another ----

void PopupManager::LaunchPopup(Ref<AbstractPopupController> popup, bool launchInstantly, bool replaceCurrent) {
    popup->Object().SetParent(*PopupContainer);
    popup->manager = this;
    Listen(popup);
    if (currentPopup && !launchInstantly) {
        popup->Object().SetActive(false);
        popupQueue.push_back(popup);
        OnPopupLaunchedEvent.Raise();
        return;
    }
    if (currentPopup) {
        // The lambda keeps its own Ref, because currentPopup is another popup by the time "Exit"
        // has played.
        if (replaceCurrent) currentPopup->Hide([covered = currentPopup] { covered->Object().SetActive(false); });
        // With A shown and B, C waiting, launching D at once leaves A, B, C in the queue, so A
        // returns first.
        popupQueue.insert(popupQueue.begin(), currentPopup);
    }
    // Set before Show, during which the popup may close: OnPopupClosed must then find it current.
    currentPopup = popup;
    popup->Object().SetActive(true);
    popup->Show();
    if (currentPopup != popup || !popup) return OnPopupLaunchedEvent.Raise();  // it had nothing to say, and has closed
    // A popup that stays open clears what its predecessor's close has left here. One that is
    // closing already sets the flag, so that OnPopupClosed hides the overlay if nobody follows.
    keepsOverlayForNext = popup->IsClosing();
    if (popup->RequiresOverlay() && !popup->IsClosing()) ShowOverlay();
    LayOutOverlay();
    OnPopupLaunchedEvent.Raise();
}

void PopupManager::Listen(Ref<AbstractPopupController> popup) {
    auto closed = [this, popup] { OnPopupClosed(popup); };
    // Only the current popup's close concerns the blocker and the overlay; a waiting one may close
    // without touching them.
    auto closing = [this, popup] {
        if (popup == currentPopup) OnPopupClosing();
    };
    // Each launch listens anew, so that the manager hears after those who have listened while the popup waited.
    popup->OnPopupClosed.Remove(this, closed);
    popup->OnPopupClosed.Add(this, closed);
    popup->OnPopupClosingBegins.Remove(this, closing);
    popup->OnPopupClosingBegins.Add(this, closing);
}

void PopupManager::OnPopupClosing() {
    if (InputBlocker) InputBlocker->order = 9999;  // nothing can be touched while it goes
    keepsOverlayForNext = !popupQueue.empty();
    if (!keepsOverlayForNext) HideOverlay();
}

void PopupManager::OnPopupClosed(Ref<AbstractPopupController> popup) {
    if (popup == currentPopup)
        currentPopup = nullptr;
    else if (std::erase(popupQueue, popup) + std::erase(cachedPopupQueue, popup) == 0)
        return;  // it was discarded
    // A listener may launch a popup here, as currentPopup is empty if that was the one that
    // closed. The next line then finds the new one and leaves the queue alone.
    OnPopupClosedEvent.Raise(popup);
    if (currentPopup) return LayOutOverlay();
    std::erase(popupQueue, nullptr);  // destroyed while they waited
    if (!popupQueue.empty()) return LaunchNext();
    if (std::exchange(keepsOverlayForNext, false)) HideOverlay();  // but there is none after all
    if (InputBlocker) InputBlocker->SetActive(false);
}

void PopupManager::LaunchNext(bool launchInstantly) {
    Ref<AbstractPopupController> next = popupQueue.front();
    popupQueue.erase(popupQueue.begin());
    LaunchPopup(next, launchInstantly, /*replaceCurrent=*/false);
}

void PopupManager::ClosePopup() {
    if (currentPopup) currentPopup->OnCloseButtonPressed();
}

// Leaves overlayShown alone: the popup remains current, and its later close goes through
// HideOverlay, which animates only while the flag is set.
void PopupManager::Hide() {
    if (currentPopup) currentPopup->Hide();
    Overlay->ResetTrigger("Entry");
    Overlay->TriggerAnimation("Exit");
    OnPopupHiddenEvent.Raise();
}

void PopupManager::Show() {
    if (currentPopup) currentPopup->Show();
    Overlay->ResetTrigger("Exit");
    Overlay->TriggerAnimation("Entry");
    OnPopupShownEvent.Raise();
}

// ---- A late second press ----

static bool IsTouched(const SceneObject& place) {
    const Engine& engine = Engine::Current();
    return std::ranges::any_of(engine.input.touches, [&](const Touch& touch) {
        return place.Bounds().Contains(engine.ToCanvas(touch.position));
    });
}

void PopupManager::BlockUntilPause() {
    const Engine& engine = Engine::Current();
    if (!PauseBlocker || engine.input.touches.empty()) return;
    // A further press ends the earlier wait, moves the blocker to its own place and counts from
    // zero.
    pause.Stop();
    PauseBlocker->SetPosition(engine.ToCanvas(engine.input.touches.front().position));
    pause = StartRoutine(WaitForPause());
}

Routine PopupManager::WaitForPause() {
    using Popup = AbstractPopupController;
    PauseBlocker->SetActive(true);
    // Ends after 0.7 seconds without a touch on the blocker, or after 3 at the latest. A touch at
    // 0.6 sets paused back to 0, while waited runs on.
    for (float waited = 0, paused = 0; paused < Popup::pauseBeforeCosts && waited < Popup::longestWait;) {
        co_await NextFrame();
        const float seconds = Engine::Current().realDelta;
        waited += seconds;
        paused = IsTouched(*PauseBlocker) ? 0 : paused + seconds;
    }
    PauseBlocker->SetActive(false);
}

// ---- Those that wait ----

void PopupManager::Discard(Ref<AbstractPopupController> popup, bool invokeCallbacks) {
    // Tests the popup before each step, since a listener may destroy it.
    if (invokeCallbacks && popup) popup->InvokeOnPopupClosingBegins();
    if (invokeCallbacks && popup) popup->InvokeOnPopupClosing();
    if (popup) popup->Object().Destroy();
}

void PopupManager::ClearQueue(bool invokeCallbacks) {
    while (!popupQueue.empty()) RemoveFromQueue(popupQueue.front(), invokeCallbacks);
}

// Takes the Ref by value, because ClearQueue passes the queue's own front, which the erase
// removes.
void PopupManager::RemoveFromQueue(Ref<AbstractPopupController> popup, bool invokeCallbacks) {
    auto found = std::ranges::find(popupQueue, popup);
    if (found == popupQueue.end()) return;
    // Comes before Discard, so that the manager's own OnPopupClosed finds the popup in no queue
    // and does not launch the next one.
    popupQueue.erase(found);
    Discard(popup, invokeCallbacks);
}

void PopupManager::CacheCurrentPopupQueue() {
    if (!cachedPopupQueue.empty())
        return Log(LogLevel::Error, "Cached popup queue already populated. Undefined behaviour, returning");
    cachedPopupQueue = std::exchange(popupQueue, {});
    if (!cachedPopupQueue.empty()) HideOverlay();
}

void PopupManager::UseCachedPopupQueue() {
    for (auto& popup : std::exchange(cachedPopupQueue, {}))
        if (popup) popupQueue.push_back(popup);
    // Launches at once, so a popup that is current by now is covered and goes back to the front of
    // the queue.
    if (!popupQueue.empty()) LaunchNext(true);
}

// ---- What lies below the current popup ----

// The current popup has its layer for itself.  The dark overlay lies two below it, over the popups that it covers, so
// that the mascot of a level can stand in between.
void PopupManager::LayOutOverlay() {
    if (!currentPopup || !InputBlocker) return;
    SceneObject& popup = currentPopup->Object();
    for (SceneObject* below : {InputBlocker.Get(), &Overlay->Object()}) {
        int index = popup.SiblingIndex();
        // Taking an object out from below the popup moves the popup down by one. With the popup at
        // 5, an object from 2 goes to 4; one from 7 goes to 5 and pushes the popup to 6, which is
        // why the index is read anew for each.
        below->SetSiblingIndex(below->SiblingIndex() < index ? index - 1 : index);
    }
    InputBlocker->SetActive(true);
    // Takes back the 9999 of OnPopupClosing, and the order that the popup was given while covered.
    InputBlocker->order = popup.order = std::nullopt;
    Overlay->Object().order = Object().order.value_or(0) - 2;
    for (const Ref<AbstractPopupController>& covered : popupQueue)
        if (covered) covered->Object().order = Overlay->Object().order;
}

// A motion that is broken off leaves its callbacks to the next one in the same direction.
void PopupManager::TriggerOverlay(const char* trigger, Callback callback) {
    for (const char* other : {"Exit", "ExitInstant", "Entry", "EntryInstant"}) {
        Overlay->ResetTrigger(other);
        // Keeps a broken-off exit from reporting a hidden overlay while it is coming back.
        Overlay->DropAnimationCallbacks(other);
    }
    Overlay->TriggerAnimation(trigger, std::move(callback));
}

void PopupManager::ShowOverlay(bool instant, Callback callback) {
    // If the overlay is shown or still entering, the callback runs at once and does not wait for
    // the motion.
    if (std::exchange(overlayShown, true)) return callback ? callback() : void();
    if (callback) afterOverlayEntered.push_back(std::move(callback));
    if (DarkOverlayObject && DarkOverlayObject->IsActiveSelf()) instant = true;  // it has not gone since the last popup
    TriggerOverlay(instant ? "EntryInstant" : "Entry", [this] { CallAll(afterOverlayEntered); });
}

void PopupManager::HideOverlay(bool instant, Callback callback) {
    if (!std::exchange(overlayShown, false)) return callback ? callback() : void();
    if (callback) afterOverlayLeft.push_back(std::move(callback));
    if (instant) DarkOverlayObject->SetActive(false);
    TriggerOverlay(instant ? "ExitInstant" : "Exit", [this] {
        OnOverlayFinishHiding.Raise();
        CallAll(afterOverlayLeft);
    });
}

void PopupManager::CallAll(std::vector<Callback>& callbacks) {
    // Empties the list before the first call, so that a callback can add to it for the next motion
    // without disturbing this loop.
    for (Callback& callback : std::exchange(callbacks, {})) callback();
}

void PopupManager::Describe(Fields& fields) {
    fields("PopupContainer", PopupContainer).Required();
    fields("Overlay", Overlay).Required();
    fields("DarkOverlayObject", DarkOverlayObject);
    // Without it, LayOutOverlay returns early and leaves the orders of overlay and popups as they
    // are.
    fields("InputBlocker", InputBlocker);
    fields("PauseBlocker", PauseBlocker);
}
