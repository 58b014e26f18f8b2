/*
 * Fills the double reward's popups: a shared base shows the target's collectible, to which the
 * announcement adds a countdown and the main popup a play button.
 */
#include "DoubleCollectableEventPopups.h"

#include "game/events/popups/EventPicture.h"

void DoubleCollectableEventPopup::OnSetup() {
    const Ref<SharedEvent> target = event->ActiveTarget();
    // Without an active target there is no sprite to ask for, so the picture is hidden.
    collectible->Object().SetActive(bool(target));
    if (target) ShowEventPicture(*collectible, target->GetCollectibleSprite());
}

void DoubleCollectableEventPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    fields("collectible", collectible).Required();
}

void DoubleCollectableEventAnnouncingPopup::OnSetup() {
    DoubleCollectableEventPopup::OnSetup();
    CountTo(event->GetAnnouncementTimeEnd(), "Info[Event_StartsIn_OneLine]");
}

void DoubleCollectableEventMainPopup::Describe(Fields& fields) {
    DoubleCollectableEventPopup::Describe(fields);
    fields.Operation("OnPlayButtonPressed", &DoubleCollectableEventMainPopup::CloseAndPlay).Required();
}
