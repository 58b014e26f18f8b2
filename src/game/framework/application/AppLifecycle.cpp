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
    lastNoticed = TimeUtils::GetDateTimeUtcNow();
    Engine::Current().willQuit.Add(this, [this] { OnApplicationWillQuit.RaiseGuarded("a listener to quitting"); });
}

void AppLifecycle::Update(float seconds) {
    const Input& input = Engine::Current().input;
    const bool isChanged = std::exchange(isPaused, input.isPaused) != input.isPaused;
    if (isChanged) (isPaused ? OnApplicationPaused : OnApplicationResumed).RaiseGuarded("a listener to pausing");
    if (isChanged ? !isPaused : !input.touches.empty()) NoticePlayer(isChanged);
    if (std::exchange(isFocused, input.isFocused) != input.isFocused)
        OnApplicationFocusStateChanged.RaiseGuarded("a listener to the focus", isFocused);
    OnApplicationUpdated.RaiseGuarded("a listener to frames", seconds);
}

void AppLifecycle::NoticePlayer(bool isResumed) {
    const DateTime before = std::exchange(lastNoticed, TimeUtils::GetDateTimeUtcNow());
    if (isResumed || std::chrono::abs(lastNoticed - before) >= 3min)  // the clock may also have been put back
        OnPlayerReturned.RaiseGuarded("a listener to the player's return");
}
