#pragma once
#include "engine/Animator.h"

// What happens around the mascot while he speaks: the view moves closer to him, and the home screen's buttons slide out
// of the way, for a hint that a tap skips this.  A motion that is turned back goes on from where things stand.
class DialogueStage : public Component {
public:
    Event<> OnZoomInAnimationStarted, OnZoomInAnimationEnded, OnZoomOutAnimationStarted, OnZoomOutAnimationEnded;
    Event<> OnButtonsSlideOutStart, OnButtonsSlideOutFinishes, OnButtonsSlideInStart, OnButtonsSlideInFinishes;

    bool IsZoomedIn() const { return isZoomedIn; }  // or on the way there
    // With `buttonsStay` they keep their places, but cannot be pressed.
    void StartZoomIn(bool buttonsStay = false) { StartZoom(/*isIn=*/true, buttonsStay); }
    void StartZoomOut(bool buttonsStay = false) { StartZoom(/*isIn=*/false, buttonsStay); }

    Rect BetweenButtons(Rect area) const;  // what those at the left and at the right leave of it; on the canvas

    void Created() override;
    void Describe(Fields& fields) override;

private:
    struct ButtonToHide {
        Ref<SceneObject> button;
        Vec2 place, way;  // its own, and that to where it is hidden
    };
    void StartZoom(bool isIn, bool buttonsStay);
    Routine Zoom(bool isIn, bool buttonsStay);
    void ZoomTo(float part);  // 1: fully zoomed in
    void StartSlide(bool isOut);
    Routine Slide(bool isOut);
    void SlideTo(float part);  // 1: out of sight
    void SetButtonsInteractable(bool isInteractable) const;

    Ref<SceneObject> scenery;
    float zoomFactor = 1;
    Vec2 zoomDisplacement;
    Curve zoomCurve, buttonsCurve;  // progress over seconds
    float buttonsDelay = 0;         // after the beginning of a zoom
    std::vector<Ref<SceneObject>> buttonsToTheLeft, buttonsToTheRight, buttonsToTheBottom;
    Ref<SceneObject> inPlaceOfButtons;

    std::vector<ButtonToHide> buttonsToHide;
    Vec2 originalPosition, originalScale;
    Routine zoomRoutine, slideRoutine;
    float zoomed = 0, hidden = 0;
    bool isZoomedIn = false;
};
