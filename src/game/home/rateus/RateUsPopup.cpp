/*
 * Dresses one popup as either of two faces and turns its buttons into answers. Setup chooses the
 * objects and text keys of the face; each button is bound to its own instance of the Answer
 * template, which closes the popup first and then raises the event, so a listener can open the
 * next one.
 */
#include "RateUsPopup.h"

void RateUsPopup::Setup(RateUsPopupState state) {
    const bool isInitial = state == RateUsPopupState::Initial;
    for (auto& object : initialObjects) object->SetActive(isInitial);
    // A state other than Initial gets the second face. This loop runs last, so an object listed in
    // both sets follows the secondary one.
    for (auto& object : secondaryObjects) object->SetActive(!isInitial);
    headerText->text = isInitial ? initialHeaderKey : secondaryHeaderKey;
    descriptionText->text = isInitial ? initialDescriptionKey : secondaryDescriptionKey;
}

void RateUsPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("headerText", headerText).Required();
    fields("descriptionText", descriptionText).Required();
    fields("initialHeaderKey", initialHeaderKey);
    fields("initialDescriptionKey", initialDescriptionKey);
    fields("secondaryHeaderKey", secondaryHeaderKey);
    fields("secondaryDescriptionKey", secondaryDescriptionKey);
    fields("initialObjects", initialObjects).Required();
    fields("secondaryObjects", secondaryObjects).Required();
    fields.Operation("ThumbsUp", &RateUsPopup::Answer<RateUsAnswer::Thumbs_Up>).Required();
    fields.Operation("ThumbsDown", &RateUsPopup::Answer<RateUsAnswer::Thumbs_Down>).Required();
    fields.Operation("OnLaterButtonPressed", &RateUsPopup::Answer<RateUsAnswer::Later>).Required();
    fields.Operation("ContactUs", &RateUsPopup::Answer<RateUsAnswer::Contact_Us>).Required();
    fields.Operation("ClosePopup", &RateUsPopup::Answer<RateUsAnswer::Close>).Required();
}
