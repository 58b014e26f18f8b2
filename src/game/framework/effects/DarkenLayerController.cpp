#include "DarkenLayerController.h"

void DarkenLayerController::Change(const std::string& trigger, const std::string& other) {
    animator->ResetTrigger(other);
    animator->SetTrigger(trigger);
}

void DarkenLayerController::Describe(Fields& fields) {
    fields("animator", animator).Required();
    fields("appearTrigger", appearTrigger);
    fields("disappearTrigger", disappearTrigger);
    fields.Operation("Show", &DarkenLayerController::Show);
    fields.Operation("Hide", &DarkenLayerController::Hide);
}
