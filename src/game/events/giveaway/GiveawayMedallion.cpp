/*
 * Takes the draw from the medallion above it in the object tree and shows the face of its current
 * state; in states other than Promote and Active both faces are off.
 */
#include "GiveawayMedallion.h"

#include "game/events/home/EventMedallion.h"

void GiveawayMedallion::Created() {
    if (auto medallion = Object().GetInParents<EventMedallion>())
        event = medallion->Shown().As<GiveawayProgressionEvent>();
    Update(0);
}

void GiveawayMedallion::Update(float) {
    if (!event) return;
    promoteFace->SetActive(event->IsInState(EventStates::Promote));
    activeFace->SetActive(event->IsInState(EventStates::Active));
}

void GiveawayMedallion::Describe(Fields& fields) {
    fields("promoteFace", promoteFace).Required();
    fields("activeFace", activeFace).Required();
    fields("objectiveSparkles", objectiveSparkles).Required();
}
