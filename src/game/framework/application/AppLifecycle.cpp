/*
 * Compares the engine's input with that of the frame before and turns the differences into events.
 * Within a frame a pause or resume comes first, then the player's return, then the focus, and the
 * frame event last.
 */
#include "AppLifecycle.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"

AppLifecycle& AppLifecycle::GetInstance() {
    auto& instance = Project().AppLifecycle;
    if (!instance) instance = &SceneObject::Create("AppLifecycle parent").Add<AppLifecycle>();
    return *instance;
}

void AppLifecycle::Created() {
    lastTouch = TimeUtils::GetDateTimeUtcNow();
    Engine::Current().willQuit.Add(this, [this] { OnApplicationWillQuit.RaiseGuarded("a listener to quitting"); });
}

void AppLifecycle::Update(float seconds) {
    const Input& input = Engine::Current().input;
    // std::exchange stores the new state and returns the old one, so a change is noticed in one
    // frame only.
    const bool isPauseChanged = std::exchange(isPaused, input.isPaused) != input.isPaused;
    if (isPauseChanged) (isPaused ? OnApplicationPaused : OnApplicationResumed).RaiseGuarded("a listener to pausing");
    const bool isTouched = !input.touches.empty(), isMouseMoved = std::exchange(mouse, input.mouse) != input.mouse;
    if (!isPaused && (isPauseChanged || isTouched || isMouseMoved)) NoticePlayer(isPauseChanged, isTouched);
    if (std::exchange(isFocused, input.isFocused) != input.isFocused)
        OnApplicationFocusStateChanged.RaiseGuarded("a listener to the focus", isFocused);
    OnApplicationUpdated.RaiseGuarded("a listener to frames", seconds);
}

// A mouse that only moves doesn't keep him here, as the desk may have been pushed.
void AppLifecycle::NoticePlayer(bool isResumed, bool isTouched) {
    const DateTime now = TimeUtils::GetDateTimeUtcNow();
    // With the last touch at 12:00, a mouse movement at 12:02 changes nothing, while one at 12:03
    // counts as a return.
    const bool isBack = isResumed || std::chrono::abs(now - lastTouch) >= 3min;  // the clock may be put back, too
    // A return by mouse alone sets the time too, or else each further movement would raise the
    // event again.
    if (isBack || isTouched) lastTouch = now;
    if (isBack) OnPlayerReturned.RaiseGuarded("a listener to the player's return");
}
