/*
 * Enters a medallion into the home page's order when it starts, then writes its column and
 * priority on the optional debug label.
 */
#include "MedallionHUDPositioning.h"

#include "IMedallionController.h"
#include "engine/Widgets.h"

void MedallionHUDPositioning::Started() {
    // The object must already hang below its page here, since only its parents are searched.
    if (auto home = Object().GetInParents<IMedallionControllerProvider>())
        home->GetHomeTabMedallionController().AddAndUpdateMedallionOrder(*this);
    if (debugLabel) debugLabel->text = fmt::format("{} {}", std::string(ToJson(HudColumnPosition)), PositionPriority);
}

void MedallionHUDPositioning::Describe(Fields& fields) {
    fields("hudColumnPosition", HudColumnPosition);
    fields("positionPriority", PositionPriority);
    fields("debugLabel", debugLabel);
}
