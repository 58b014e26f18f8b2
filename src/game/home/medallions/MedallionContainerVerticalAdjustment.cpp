#include "MedallionContainerVerticalAdjustment.h"

#include "engine/Layout.h"

void MedallionContainerVerticalAdjustment::Arrange() {
    SceneObject& column = *Object().Children().at(0);
    const float shift = LaidOut(*middleMedallionContainer).empty() ? 0 : verticalShift;
    const float room = Object().Size().y - shift;
    float medallions = 0;
    for (const SceneObject* medallion : LaidOut(column)) medallions += medallion->Size().y;
    const float gaps = std::max(float(LaidOut(column).size()) - 1, 1.0f);
    Column& stack = *column.Get<Column>();
    stack.spacing = std::clamp((room - medallions) / gaps, smallestGap, largestGap);
    column.y = -shift;
    column.scale = std::clamp(room / std::max(medallions + gaps * stack.spacing, 1.0f), 0.1f, 1.0f);
}

void MedallionContainerVerticalAdjustment::Describe(Fields& fields) {
    fields("verticalShift", verticalShift);
    fields("smallestGap", smallestGap);
    fields("largestGap", largestGap);
    fields("middleMedallionContainer", middleMedallionContainer).Required();
}
