#pragma once
#include "InputService.h"

// Recognises one kind of gesture.  Every registered gesture sees every touch; none consumes it.  Distances are in
// screen pixels, times in seconds.
class Gesture : public Tracked {
public:
    bool isActive = false;

    virtual void Update(double time) { (void)time; }
    virtual void OnTouchBegan(int, double, Vec2) {}
    virtual void OnTouchMoved(int, double, Vec2) {}
    virtual void OnTouchStationary(int, double, Vec2) {}
    virtual void OnTouchEnded(int, double, Vec2) {}
    virtual void Cancel() {}
    virtual bool SeesWheel() const { return false; }

protected:
    static float EighthOfAnInchSquared();  // a finger that moves further has moved on purpose
};

// Passes the touches that begin outside the interface to the registered gestures.
class GestureService : public Tracked {
public:
    GestureService(InputService& inputService, UpdateController& updates);

    void AddGesture(Ref<Gesture> gesture) { registered.push_back(gesture); }  // from the next frame on

    template<class Target, class Method> void AddToAnyTouch(Target* target, Method method) {
        inputService->onAnyInput.Add(target, method);
    }

private:
    template<class Function> void ForEach(Function function);
    void Update();
    void OnTouchBegan(int touch, double time, Vec2 position);
    void OnTouchMoved(int touch, double time, Vec2 position);
    void OnTouchStationary(int touch, double time, Vec2 position);
    void OnTouchEnded(int touch, double time, Vec2 position);
    void OnTouchCancelled();

    Ref<InputService> inputService;
    std::vector<Ref<Gesture>> gestures, registered;  // those of this frame, and of the next
};
