#include "CoveringTileController.h"

#include "game/playback/GridView.h"

void CoveringTileController::Settings::Describe(Fields& fields) {
    fields("handleSprite", handleSprite);
    fields("healthText", healthText);
    fields("objective", objective);
}

static Vec2 HingeOf(Direction direction) {
    switch (direction) {
    case Direction::Right:
    case Direction::UpRight: return {1, 0};
    case Direction::Left:
    case Direction::DownLeft: return {-1, 0};
    default: return {0, 1};
    }
}

void CoveringTileController::Setup(const GridEntity& entity, const GridEntityModel& model) {
    view.hinge = HingeOf(model.GetProperty(Property::Direction, entity));
    // What it waits for looks as it does on the board.
    std::string waitsFor = model.GetProperty(Property::TokenSubObjective, entity).ToText();
    waitsFor = waitsFor.substr(0, waitsFor.find(",{TargetColour}"));
    if (auto* look = view.Board().LookOf(waitsFor); look && !look->pictures.empty())
        view.SetPicture(settings.objective, look->pictures[0].picture);
    RefreshVisual(entity, model.GetProperty(Property::Health, entity));
    if (settings.handleSprite.empty()) return;
    Vec2 edge = view.Cells() * (GridEntityView::cellPixels / 2) - Vec2(22, 22);
    view.AddPart({.picture = settings.handleSprite, .x = -view.hinge.x * edge.x, .y = -view.hinge.y * edge.y});
}

void CoveringTileController::RefreshVisual(const GridEntity& entity, int health) {
    view.SetCells(entity.GridIndices);
    view.SetText(settings.healthText, std::to_string(health));
}

void CoveringTileController::Update(float) {
    if (view.IsOpening()) ShowContent();
}

void CoveringTileController::HideContent() {
    for (auto& other : view.Board().ViewsUnder(view)) {
        if (!other->IsVisible) continue;
        other->IsVisible = false;
        m_hiddenContentViews.push_back(other);
    }
}

void CoveringTileController::ShowContent() {
    for (auto& hidden : std::exchange(m_hiddenContentViews, {}))
        if (hidden) hidden->IsVisible = true;
}
