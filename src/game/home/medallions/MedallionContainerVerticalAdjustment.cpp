#include "MedallionContainerVerticalAdjustment.h"

#include "engine/Layout.h"

void MedallionContainerVerticalAdjustment::Arrange() {
    SceneObject& column = *Object().Children().at(0);
    float shift = LaidOut(*middleMedallionContainer).empty() ? 0 : verticalShift;
    column.y = -shift;
    column.scale = std::clamp((Object().Size().y - shift) / std::max(column.Size().y, 1.0f), 0.1f, 1.0f);
}

void MedallionContainerVerticalAdjustment::Describe(Fields& fields) {
    fields("verticalShift", verticalShift);
    fields("middleMedallionContainer", middleMedallionContainer).Required();
}
