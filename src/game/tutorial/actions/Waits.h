#pragma once
#include "game/tutorial/TutorialLibrary.h"
#include "game/tutorial/guidance/ObjectRequest.h"

// Remembers, for a wait, that an event was raised.  The event forgets it when the wait is over or is cut off.
struct Heard : Tracked {
    bool isRaised = false;
    void OnRaised() { isRaised = true; }
};

inline Routine UntilFound(ObjectRequest& request) {
    if (!request.Object()) co_await Until([&request] { return bool(request.Object()); });
}

// An action that begins with a voice.
struct SpokenAction : ITutorialAction {
    void Describe(Fields& fields) override {
        fields("AudioId", AudioId);
        fields("AudioDelay", AudioDelay);
    }
    std::string AudioId;
    float AudioDelay = 0;  // in seconds
};
