#include "LevelSelectPopup.h"

#include "engine/Widgets.h"

void LevelSelectPopup::InitWithSpoofData() { title->LocaliseWithKey("Heading[LevelNumber]", {128}); }

void LevelSelectPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields.Operation("OnPlayButtonPressed", &LevelSelectPopup::OnPlayButtonPressed);
}
