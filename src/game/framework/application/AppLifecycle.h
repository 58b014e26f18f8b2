#pragma once
// Relays the application's pause, resume, focus and quit events, also to code that is not part of a scene.  A listener
// that throws is logged, and the later ones are still called.
#include "engine/Scene.h"

class AppLifecycle : public Component {
public:
    static AppLifecycle& GetInstance();  // created on first use; it survives scene changes

    Event<float> OnApplicationUpdated;  // each frame, with its seconds in game time
    Event<> OnApplicationPaused, OnApplicationResumed, OnApplicationWillQuit;
    Event<bool> OnApplicationFocusStateChanged;

    void Created() override;
    void Update(float seconds) override;

private:
    bool isPaused = false, isFocused = true;
};
