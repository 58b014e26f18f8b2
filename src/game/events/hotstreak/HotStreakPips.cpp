/*
 * Shows the new label, the rank and the multiplier of a hot streak on its medallion. Created finds
 * the event through the medallion above it, and Update then reads its state anew each time;
 * without a hot streak it does nothing.
 */
#include "HotStreakPips.h"

#include "game/events/home/EventMedallion.h"
#include "game/events/popups/AnimatedTextUpdater.h"

void HotStreakPips::Created() {
    if (auto medallion = Object().GetInParents<EventMedallion>()) event = medallion->Shown().As<HotStreakEvent>();
    // Sets everything at once rather than at the first regular update.
    Update(0);
}

void HotStreakPips::Update(float) {
    if (!event) return;
    const bool isRanked = event->Place() > 0, counts = event->IsInState(EventStates::Participant);
    newLabel->SetActive(event->IsInState(EventStates::Active));
    rankPip->SetActive(isRanked && (counts || event->IsInState(EventStates::Ending)));
    rankText->text = fmt::format("#{}", event->Place());
    // This may lag behind the real tier until home has shown the result.
    const int multiplier = event->MultiplierOnMedallion();
    multiplierPip->SetActive(multiplier > 0 && (counts || event->IsInState(HotStreakEvent::Registering)));
    if (multiplier != shownMultiplier) ShowMultiplier(multiplier);
}

// A fall is shown slowly enough to be noticed.
void HotStreakPips::ShowMultiplier(int multiplier) {
    // The exchange stores the new value at once, so the next update doesn't start the animation
    // again. From 4 to 1 is a fall and is animated; from 1 to 2 the text changes directly.
    const bool falls = multiplier < std::exchange(shownMultiplier, multiplier);
    multiplierUpdater->TextToUpdateTo = fmt::format("X{}", multiplier);
    if (falls) return multiplierUpdater->PlayAnimation();
    multiplierText->text = multiplierUpdater->TextToUpdateTo;
}

void HotStreakPips::Describe(Fields& fields) {
    fields("newLabel", newLabel).Required();
    fields("rankPip", rankPip).Required();
    fields("rankText", rankText).Required();
    fields("multiplierPip", multiplierPip).Required();
    fields("multiplierText", multiplierText).Required();
    fields("multiplierUpdater", multiplierUpdater).Required();
}
