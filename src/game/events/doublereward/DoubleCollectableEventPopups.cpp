#include "DoubleCollectableEventPopups.h"

#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void DoubleCollectableEventAnnouncingPopup::OnSetup() {
    CountTo(event->GetAnnouncementTimeEnd(), "Info[Event_StartsIn_OneLine]");
}

void DoubleCollectableEventMainPopup::OnPlayButtonPressed() {
    OnPopupClosed.Add(this, [] {  // the menu takes no presses before the popup is gone
        MainLoop::Current().Post([] {
            if (Ref<IHomeScreenContext> home = HomeServices::Current().screen) home->OnPlayButtonPressed();
        });
    });
    OnCloseButtonPressed();
}

void DoubleCollectableEventMainPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields.Operation("OnPlayButtonPressed", &DoubleCollectableEventMainPopup::OnPlayButtonPressed).Required();
}
