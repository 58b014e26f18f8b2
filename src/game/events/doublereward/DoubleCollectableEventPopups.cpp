#include "DoubleCollectableEventPopups.h"

void DoubleCollectableEventAnnouncingPopup::OnSetup() {
    CountTo(event->GetAnnouncementTimeEnd(), "Info[Event_StartsIn_OneLine]");
}

void DoubleCollectableEventMainPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields.Operation("OnPlayButtonPressed", &DoubleCollectableEventMainPopup::CloseAndPlay).Required();
}
