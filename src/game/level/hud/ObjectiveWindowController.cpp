/*
 * Forwards goal calls to the display and keeps the move counter and its ring current. ShowMoves
 * measures the ring against mostMoves, the highest count since SetUpObjectives, so the goals must
 * be set up before a new level's first count.
 */
#include "ObjectiveWindowController.h"

void ObjectiveWindowController::SetUpObjectives(const GameObjectiveModel& objectives, const LevelContent& content) {
    mostMoves = 0;
    display->SetUpObjectives(objectives, content);
}

void ObjectiveWindowController::SetMoveCounter(int count) { ShowMoves(count, count == kNumberOfMovesForInfinite); }

void ObjectiveWindowController::ShowMoves(int count, bool isInfinite) {
    moveCounter->Object().SetActive(!isInfinite);
    infinitySymbol->SetActive(isInfinite);
    moveCounter->text = std::to_string(count);
    const int before = std::exchange(shownMoves, count);
    // At a level's first count mostMoves is still 0, so that count appears without an animation.
    if (mostMoves > 0 && before != count) TriggerAnimation(before < count ? "MovesGained" : "MovesChanged");
    mostMoves = std::max(mostMoves, count);
    // With 20 as the highest count, 15 fills 0.75 of the ring; a rise to 25 makes 25 the new full.
    moveRing->fill = isInfinite || mostMoves == 0 ? 1 : float(std::max(count, 0)) / float(mostMoves);
}

std::optional<Vec2> ObjectiveWindowController::GetLocationOfObjectiveView(NumericID objective) const {
    return display->GetLocationOfObjectiveView(objective);
}

void ObjectiveWindowController::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("moveCounter", moveCounter).Required();
    fields("infinitySymbol", infinitySymbol).Required();
    fields("moveRing", moveRing).Required();
    fields("display", display).Required();
    fields("starBarController", starBarController).Required();
}
