/*
 * Picks spacing and child scale from tables by the number of laid-out children. This happens
 * before Row measures and again before it arranges, so both work with adapted values.
 */
#include "ExtendedHorizontalLayoutGroup.h"

void ExtendedHorizontalLayoutGroup::Adapt() {
    auto children = LaidOut(Object());
    // Five children with three entries use index 2; with no children the index would underflow,
    // hence the return below.
    auto entry = [&](const std::vector<float>& table) { return table[std::min(children.size(), table.size()) - 1]; };
    if (children.empty()) return;
    if (!SpacingPerNumOfChildren.empty()) spacing = entry(SpacingPerNumOfChildren);
    if (!ScalingPerNumOfChildren.empty())
        for (auto* child : children) child->scale = entry(ScalingPerNumOfChildren);
}

std::optional<Vec2> ExtendedHorizontalLayoutGroup::PreferredSize(float width) {
    Adapt();
    return Row::PreferredSize(width);
}

void ExtendedHorizontalLayoutGroup::Arrange() {
    Adapt();
    Row::Arrange();
}

void ExtendedHorizontalLayoutGroup::Describe(Fields& fields) {
    Row::Describe(fields);
    fields("SpacingPerNumOfChildren", SpacingPerNumOfChildren);
    fields("ScalingPerNumOfChildren", ScalingPerNumOfChildren);
}
