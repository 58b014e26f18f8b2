#pragma once
// The update pump, which survives scene changes.  It calls services that have no scene object once a frame, in the
// order in which they registered, and hosts their routines.
#include "engine/Scene.h"

class UpdateController : public Component {
public:
    static UpdateController& Create();  // disabled at first
    float TimeRunning = 0;              // seconds of real time, also while it is disabled

    // A callback is called from the next step on, and for the last time before the step after its removal.
    template<class Target> void RegisterCallback(Target* target, void (Target::*method)()) {
        Register({MakeHandler<>(target, method)});
    }
    template<class Target> void RemoveCallback(Target* target, void (Target::*method)()) {
        Remove({MakeHandler<>(target, method)});
    }
    void Enable() { isCycleEnabled = true; }
    void Disable() { isCycleEnabled = false; }

    void Update(float) override;

private:
    struct Callback {
        EventBase::Handler handler;
        bool hasFailed = false;  // in the last frame: a callback that keeps throwing is logged once
        bool operator==(const Callback& other) const { return handler == other.handler; }
    };
    static void Call(Callback& callback);
    void Register(const Callback& callback);
    void Remove(const Callback& callback);

    std::vector<Callback> callbacks, toAdd, toRemove;
    bool isCycleEnabled = false;
};
