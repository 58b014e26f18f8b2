#include "AppLifecycle.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

AppLifecycle& AppLifecycle::GetInstance() {
    auto& instance = Project().AppLifecycle;
    if (!instance) instance = &SceneObject::Create("AppLifecycle parent").Add<AppLifecycle>();
    return *instance;
}

void AppLifecycle::Update(float seconds) {
    const Input& input = Engine::Current().input;
    if (std::exchange(isPaused, input.isPaused) != input.isPaused)
        (isPaused ? OnApplicationPaused : OnApplicationResumed).Raise();
    if (std::exchange(isFocused, input.isFocused) != input.isFocused) OnApplicationFocusStateChanged.Raise(isFocused);
    Guard("hearing of a frame", [&] { OnApplicationUpdated.Raise(seconds); });
    if (input.quits && !std::exchange(quits, true)) OnApplicationWillQuit.Raise();
}
