#pragma once
// The containers in which tutorial prompts slide in from the edge of the screen.
#include "engine/Animator.h"

ENUM(WidgetPosition, WholeScreen, TopCentre, MiddleCentre, BottomCentre);
ENUM(SlideInDirection, Left, Right);

// Slides its content between a position on the screen and one outside it.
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

    Curve introAnimationCurve =
        Curve::FromText("0 0, 0.45 1 Back_EaseOut");  // progress over time; it sets the duration
    Vec2 onscreen, offscreen;
};

// A component that can be put into such a container.
class ContainableUIComponent : public Component {
public:
    void SetContainer(SceneObject& container) { Object().SetParent(container); }
    virtual void RebuildLayoutToFitContainer() { Object().LayOut(); }
};

// Its object's children mark the positions, and are named like them: "TopCentre".
class TutorialPromptPositionData : public Component {
public:
    const SceneObject& GetWidgetPlace(WidgetPosition position);  // the whole object where there is no such child
};

// Manages one container on a canvas, which can be filled, shown and dismissed repeatedly.
class UIWidgetController : public Tracked {
public:
    using Callback = UIContainerWidget::Callback;
    explicit UIWidgetController(Ref<TutorialPromptPositionData> canvas) : positionData(canvas) {}
    ~UIWidgetController() override;

    void CreateWidget(Ref<ContainableUIComponent> contents, WidgetPosition position, Vec2 offset,
                      SlideInDirection direction);                                  // hidden
    void ShowWidget(bool skipAnimation = false, Callback onComplete = nullptr);     // these two do nothing when it
    void DismissWidget(bool skipAnimation = false, Callback onComplete = nullptr);  // is already in that state
    Ref<SceneObject> GetPromptTransform() const;                                    // what the container holds

private:
    Ref<TutorialPromptPositionData> positionData;
    Ref<UIContainerWidget> widget;
    bool displayed = false;
};

// A line of text that moves aside for the prompt.
class TutorialActionTextController : public Component {
public:
    void SetVisibility(bool isVisible) { actionText->SetActive(isVisible); }
    void SetOffset(Vec2 offset);           // from its original position
    void SetActionTextOriginalPosition();  // remembers the current position
    void ResetActionTextPosition();
    void Created() override { SetActionTextOriginalPosition(); }
    void Describe(Fields& fields) override { fields("actionText", actionText).Required(); }

private:
    Ref<SceneObject> actionText;
    Vec2 actionTextOriginalPosition;
};
