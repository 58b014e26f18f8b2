/*
 * Puts away the mask, the hand, the arrows and the bubble in one call, and hides the whole canvas
 * behind a popup that concerns none of them.
 */
#include "TutorialCanvas.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void TutorialCanvas::Dismiss(bool skipAnimation) {
    mask->ClearUnmaskedObjectRequests();
    pointer->Dismiss(skipAnimation);
    prompt->Dismiss(skipAnimation);
    blocker->SetActive(false);
}

void TutorialCanvas::Update(float) {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    Ref<AbstractPopupController> popup = popups ? popups->CurrentPopup() : nullptr;
    const bool isInTheWay = popup && !mask->ShowsSomethingIn(popup->Object()) && !pointer->PointsInto(popup->Object());
    // Nothing is dismissed here: the next update without such a popup brings everything back as it
    // was.
    Object().alpha = isInTheWay ? 0 : 1;
    Object().takesTouches = !isInTheWay;
}

void TutorialCanvas::Describe(Fields& fields) {
    fields("mask", mask).Required();
    fields("pointer", pointer).Required();
    fields("prompt", prompt).Required();
    fields("blocker", blocker).Required();
}
