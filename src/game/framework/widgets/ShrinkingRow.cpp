#include "ShrinkingRow.h"

void ShrinkingRow::Arrange() {
    const std::vector<SceneObject*> children = LaidOut(Object());
    float needed = 0, room = Object().Size().x - 2 * padding.x + spacing;
    for (const SceneObject* child : children) {
        needed += child->Size().x;
        room -= spacing;
    }
    for (SceneObject* child : children) child->scale = std::min(room / needed, 1.0f);
    Row::Arrange();
}
