#pragma once
#include "InputService.h"

// Recognises something in the touches.  Every registered gesture sees every touch; none takes it from another.
// Distances are pixels of the screen, times are seconds.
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
    static float EighthOfAnInchSquared();  // more than that is no slip of the finger
};

// Hands the touches that begin beside the interface to the gestures.
class GestureService : public Tracked {
public:
    GestureService(InputService& inputService, UpdateController& updates);

    void AddGesture(Ref<Gesture> gesture) { registered.push_back(gesture); }  // both from the next frame on
    void RemoveGesture(Ref<Gesture> gesture);

    template<class Target, class Method> void AddToAnyTouch(Target* target, Method method) {
        inputService->onAnyInput.Add(target, method);
    }
    template<class Target, class Method> void RemoveToAnyTouch(Target* target, Method method) {
        inputService->onAnyInput.Remove(target, method);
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
