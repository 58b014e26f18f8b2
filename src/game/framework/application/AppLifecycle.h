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
    // After a pause, and with the first touch or movement of the mouse after some minutes without a touch.  He may have
    // used another device since, so whoever keeps a copy of what the server has looks there.
    Event<> OnPlayerReturned;

    void Created() override;
    void Update(float seconds) override;

private:
    void NoticePlayer(bool isResumed, bool isTouched);

    bool isPaused = false, isFocused = true;
    Vec2 mouse;
    DateTime lastTouch;  // by the clock, as no frames come while a computer sleeps
};
