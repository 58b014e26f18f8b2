#include "AppLifecycle.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

AppLifecycle& AppLifecycle::GetInstance() {
    auto& instance = Project().AppLifecycle;
    if (!instance) instance = &SceneObject::Create("AppLifecycle parent").Add<AppLifecycle>();
    return *instance;
}

void AppLifecycle::Created() {
    Engine::Current().willQuit.Add(this, [this] { OnApplicationWillQuit.RaiseGuarded("a listener to quitting"); });
}

void AppLifecycle::Update(float seconds) {
    const Input& input = Engine::Current().input;
    if (std::exchange(isPaused, input.isPaused) != input.isPaused)
        (isPaused ? OnApplicationPaused : OnApplicationResumed).RaiseGuarded("a listener to pausing");
    if (std::exchange(isFocused, input.isFocused) != input.isFocused)
        OnApplicationFocusStateChanged.RaiseGuarded("a listener to the focus", isFocused);
    OnApplicationUpdated.RaiseGuarded("a listener to frames", seconds);
}
