#include "MakesRoom.h"

// Of the panel counts the size with which it comes to rest, since popups grow out of a smaller one.
void MakesRoom::Arrange() {
    if (!panel) return;
    const Transform toPanel = panel->Parent()->ToScreen().Inverse() * Object().ToScreen();
    const float top = (toPanel * Object().LocalRect().Max()).y;
    const float bottom = (panel->ToParent() * Vec2()).y - panel->pivot.y * panel->Size().y;
    Raise(std::max(0.0f, top + gap - (bottom - raised)));
}

void MakesRoom::Raise(float height) {
    if (panel) panel->y += height - raised;
    raised = height;
}

void MakesRoom::Describe(Fields& fields) {
    fields("panel", panel).Required();
    fields("gap", gap);
}
