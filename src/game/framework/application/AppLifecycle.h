#pragma once
// Tells whoever wants to know what happens to the application, also those that are no part of a scene.  A listener
// that throws is logged, and the later ones are told all the same.
#include "engine/Scene.h"

class AppLifecycle : public Component {
public:
    static AppLifecycle& GetInstance();  // the one of this game, made for the first who asks; it survives all scenes

    Event<float> OnApplicationUpdated;  // each frame, with its seconds in game time
    Event<> OnApplicationPaused, OnApplicationResumed, OnApplicationWillQuit;
    Event<bool> OnApplicationFocusStateChanged;

    void Created() override;
    void Update(float seconds) override;

private:
    bool isPaused = false, isFocused = true;
};

// Named moments of the game, which tutorials wait for.
class EventNotifier : public Tracked {
public:
    Event<std::string> OnEventFiredEvent;
    void NotifyListeners(const std::string& eventID) { OnEventFiredEvent.Raise(eventID); }
};
