/*
 * Dresses the lid and hides what lies beneath it while it is closed. Setup adds the sign, handle
 * and hinges and notes which entities share its cells; once started, it makes their views
 * invisible. They return when the view opens, or at the latest when it is destroyed, so nothing
 * stays hidden after the lid is gone.
 */
#include "CoveringTileController.h"

#include "game/playback/grid/GridView.h"

void CoveringTileController::Settings::Describe(Fields& fields) {
    fields("handleSprite", handleSprite).Required();
    fields("hingeSprite", hingeSprite).Required();
    fields("objectiveVisualRoot", objectiveVisualRoot).Required();
    fields("largeSignScale", largeSignScale);
    fields("healthText", healthText);
    fields("objective", objective);
    fields("SubObjectiveViewPrefabs", SubObjectiveViewPrefabs);
    fields("countClip", countClip);
}

void CoveringTileController::Setup(const GridEntity& entity, const GridEntityModel& model) {
    // The sign comes first, since the picture and the number set next belong to its parts.
    AddSign();
    ShowSubObjective(model.GetProperty(Property::TokenSubObjective, entity).ToText());
    RefreshVisual(entity, model.GetProperty(Property::Health, entity));
    UpdateForHingeDirection(model.GetProperty(Property::Direction, entity));
    // An entity that covers several of these cells is listed once for each; HideContent copes with
    // that.
    for (GridIndex cell : entity.GridIndices)
        for (const GridEntity& other : model.At(cell))
            if (other != entity) content.push_back(other.ID);
}

void CoveringTileController::AddSign() {
    float scale = std::min(view.Cells().x, view.Cells().y) > 1 ? settings.largeSignScale : 1;
    for (ViewPart part : settings.objectiveVisualRoot) {
        part.x *= scale, part.y *= scale, part.width *= scale;
        view.AddPart(std::move(part));
    }
}

void CoveringTileController::ShowSubObjective(const std::string& tokenSubObjective) {
    // Without the suffix, find gives npos and substr keeps the whole text; "Crate,{TargetColour}"
    // becomes "Crate".
    std::string name = tokenSubObjective.substr(0, tokenSubObjective.find(",{TargetColour}"));
    if (auto own = settings.SubObjectiveViewPrefabs.find(name); own != settings.SubObjectiveViewPrefabs.end())
        view.SetPicture(settings.objective, own->second);
    else if (auto* look = view.Board().LookOf(name); look && !look->pictures.empty())
        view.SetPicture(settings.objective, look->pictures[0].picture);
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

// Two hinges at one edge, the handle at the other.
void CoveringTileController::UpdateForHingeDirection(Direction direction) {
    static constexpr float handleInset = 15, hingeInset = 8, hingeFromCorner = 30;
    // Swapping x and y gives the direction along the hinged edge. For a left hinge {-1, 0}, the
    // handle lands at x = half.x - 15, and the hinges at x = -(half.x - 8), y = ±(half.y - 30).
    Vec2 hinge = view.hinge = HingeOf(direction), along = {hinge.y, hinge.x};
    Vec2 half = view.Cells() * (GridEntityView::cellPixels / 2);
    auto add = [&](const std::string& picture, Vec2 place) {
        view.AddPart({.picture = picture, .x = place.x, .y = place.y, .rotation = hinge.y != 0 ? 90.0f : 0});
    };
    auto within = [&](float inset) { return half - Vec2(inset, inset); };
    add(settings.handleSprite, hinge * within(handleInset) * -1);
    for (float side : {-1.0f, 1.0f})
        add(settings.hingeSprite, hinge * within(hingeInset) + along * within(hingeFromCorner) * side);
}

void CoveringTileController::RefreshVisual(const GridEntity& entity, int health) {
    view.SetCells(entity.GridIndices);
    view.SetText(settings.healthText, std::to_string(health));
    // On the first call shownHealth is empty and value_or yields the new number, so the clip plays
    // only for later changes, such as 3 to 2.
    if (std::exchange(shownHealth, health).value_or(health) != health) view.PlayAnimationClip(settings.countClip);
}

void CoveringTileController::Update(float) {
    if (view.IsOpening()) ShowContent();
}

void CoveringTileController::HideContent() {
    // Only views that were still visible are noted, so a repeated ID is skipped and a view hidden
    // by something else is not revealed later.
    for (NumericID id : content)
        if (auto* other = view.Board().GetGridEntityView(id); other && std::exchange(other->IsVisible, false))
            hiddenContentViews.push_back(other);
}

void CoveringTileController::ShowContent() {
    // Taking the list out leaves it empty, so repeated calls while opening, and the one on
    // destruction, do nothing more.
    for (auto& hidden : std::exchange(hiddenContentViews, {}))
        if (hidden) hidden->IsVisible = true;
}
