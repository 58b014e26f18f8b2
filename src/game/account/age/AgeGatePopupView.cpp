/*
 * Turns the position of a slider into an age. Each movement rewrites the text and switches between
 * the two confirm objects, and confirming raises AgeGiven and closes the popup. The slider's
 * lowest position means that nothing has been chosen yet.
 */
#include "AgeGatePopupView.h"

#include "game/framework/text/LocalisationUtils.h"

// The handler ignores its argument and reads the slider itself, so the first state follows where
// the slider really stands.
void AgeGatePopupView::OnAwake() { OnSliderValueChanged(slider->minValue); }

void AgeGatePopupView::OnSliderValueChanged(float) {
    bool isOldest = Age() == int(slider->maxValue), isChosen = Age() != int(slider->minValue);
    sliderText->LocaliseWithKey(isOldest ? "Info[AgeGateMax]" : std::to_string(Age()), {Age()});
    confirmActive->SetActive(isChosen);
    confirmInactive->SetActive(!isChosen);
    if (!isChosen) return;
    sliderCallToAction->SetBool("Interacted", true);
    burger->SetTrigger("Jump");
}

void AgeGatePopupView::OnSetAge() {
    // A second press during closing would raise the age again.
    if (IsClosing()) return;
    AgeGiven.Raise(Age());
    OnCloseButtonPressed();
}

void AgeGatePopupView::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("slider", slider).Required();
    fields("sliderText", sliderText).Required();
    fields("confirmActive", confirmActive).Required();
    fields("confirmInactive", confirmInactive).Required();
    fields("sliderCallToAction", sliderCallToAction).Required();
    fields("burger", burger).Required();
    fields.Operation("OnSliderValueChanged", &AgeGatePopupView::OnSliderValueChanged).Required();
    fields.Operation("OnSetAge", &AgeGatePopupView::OnSetAge).Required();
}
