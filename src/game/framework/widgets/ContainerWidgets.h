#pragma once
// What tutorials say slides in from the side of the screen to one of a few places.
#include "engine/Animator.h"

ENUM(WidgetPosition, WholeScreen, TopCentre, MiddleCentre, BottomCentre);
ENUM(SlideInDirection, Left, Right);

// Holds something, and moves with it between a place on the screen and one beside it.
class UIContainerWidget : public Component {
public:
    using Callback = std::function<void()>;

    // The place is that of another object in the same parent, moved by the offset.
    void Initialise(const SceneObject& place, Vec2 offset, SlideInDirection direction);
    void Enter(Callback onComplete = nullptr) { Move(offscreen, onscreen, std::move(onComplete)); }
    void Exit(Callback onComplete = nullptr) { Move(onscreen, offscreen, std::move(onComplete)); }
    void Show(const Callback& onComplete = nullptr) { Put(onscreen, onComplete); }
    void Hide(const Callback& onComplete = nullptr) { Put(offscreen, onComplete); }

    void Describe(Fields& fields) override { fields("introAnimationCurve", introAnimationCurve); }

private:
    void MoveTo(Vec2 place);
    void Move(Vec2 from, Vec2 to, Callback onComplete);
    void Put(Vec2 place, const Callback& onComplete);
    Routine Slide(Vec2 from, Vec2 to, Callback onComplete);

    Curve introAnimationCurve = Curve::FromText("0 0, 0.45 1 Back_EaseOut");  // of the way; it lasts as long as this
    Vec2 onscreen, offscreen;
};

// What can be put into such a container.
class ContainableUIComponent : public Component {
public:
    void SetContainer(SceneObject& container) { Object().SetParent(container); }
    virtual void RebuildLayoutToFitContainer() { Object().LayOut(); }
};

// The children of its object are the places, named like them: "TopCentre".
class TutorialPromptPositionData : public Component {
public:
    const SceneObject& GetWidgetPlace(WidgetPosition position);  // the whole object where there is no such child
};

// One container on a canvas: filled, shown and dismissed again and again.
class UIWidgetController : public Tracked {
public:
    using Callback = UIContainerWidget::Callback;
    explicit UIWidgetController(Ref<TutorialPromptPositionData> canvas) : positionData(canvas) {}
    ~UIWidgetController() override;

    void CreateWidget(Ref<ContainableUIComponent> contents, WidgetPosition position, Vec2 offset,
                      SlideInDirection direction);                                  // hidden
    void ShowWidget(bool skipAnimation = false, Callback onComplete = nullptr);     // these two do nothing where that
    void DismissWidget(bool skipAnimation = false, Callback onComplete = nullptr);  // is so already
    Ref<SceneObject> GetPromptTransform() const;                                    // what the container holds

private:
    Ref<TutorialPromptPositionData> positionData;
    Ref<UIContainerWidget> widget;
    bool displayed = false;
};

// A line of text that makes way for the prompt.
class TutorialActionTextController : public Component {
public:
    void SetVisibility(bool isVisible) { actionText->SetActive(isVisible); }
    void SetOffset(Vec2 offset);           // from where it is
    void SetActionTextOriginalPosition();  // where it is
    void ResetActionTextPosition();
    void Created() override { SetActionTextOriginalPosition(); }
    void Describe(Fields& fields) override { fields("actionText", actionText).Required(); }

private:
    Ref<SceneObject> actionText;
    Vec2 actionTextOriginalPosition;
};
