#pragma once
#include "engine/Animator.h"
#include "game/framework/input/Gestures.h"

// Nothing to be seen: a place on the screen that does something when a finger has rested on it for a while.
class HoldButton : public Component {
public:
    Event<> onHoldEvent;
    void Enabled() override;
    void Disabled() override { holdGesture.reset(); }
    void Describe(Fields& fields) override { fields("onHoldEvent", onHoldEvent); }

private:
    void OnHoldCompleted(HoldGesture& gesture);
    std::optional<HoldGesture> holdGesture;
};

// Shows one of two looks.
class ButtonWithTextureState : public Component {
public:
    enum class State { Active, Inactive };
    void SetState(State state);
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> InactiveSprite, ActiveSprite;
};

// Tells the animator of a button which of its states the button is in:  <Clip when="IdleAnimation=2" ...>
class ButtonAnimationStateSwapper : public Component {
public:
    void SetState(int state);
};

// Opens and closes a fold-out, by the clips for "Open" and "!Open" of its animator.
class AccordionController : public Component {
public:
    void Toggle();
    void Describe(Fields& fields) override;

private:
    bool isOpen = false;
};
