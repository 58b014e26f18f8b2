#pragma once
// Brings touches to the scene.  A touch belongs to the component on which it began until it ends, unless it becomes a
// drag: then to the first that wants it, from there upwards.  A component that is not interactable, or takes no
// touches, hears nothing of it; if it becomes so under a finger, that touch is cancelled for it.
#include "Input.h"
#include "Scene.h"

class TouchTarget : public Component {
public:
    virtual void TouchBegan(Vec2) {}  // all points in the object's own space
    virtual void TouchMoved(Vec2) {}
    virtual void TouchEnded(Vec2) {}
    virtual void TouchCancelled() {}
    virtual bool WantsDrag(Vec2) const { return false; }  // of a touch that began here or below and has moved that far
    bool Covers(Vec2 point) const override;               // all of its rectangle
};

class Touches {
public:
    void Step(const Input& input);

private:
    struct Held {
        int finger;
        Ref<TouchTarget> target;
        Vec2 start;  // on the canvas
        bool isDrag = false;
        bool isIgnored = false;  // by the target; it may still become a drag of something above
    };
    void Begin(int finger, Vec2 point);
    void Move(Held& held, Vec2 point);
    std::vector<Held> held;
};
