/*
 * Defines the event's course, a straight line from PreAnnouncement through Active to Ending with
 * no way back, moved on by the checks for its start and end. Only Active has a medallion face, and
 * that opens the popup.
 */
#include "PlinkoEvent.h"

#include "game/events/home/MedallionFace.h"

EventKeys PlinkoEvent::Keys() const {
    static constexpr EventKey keys[] = {{"ThemeAssetsRel", EventKey::Folder}};
    return keys;
}

std::vector<FSMState> PlinkoEvent::States() {
    using enum EventStateCategory;
    using Self = PlinkoEvent;
    return {
        {EventStates::PreAnnouncement, Loading, {{EventStates::Active, When(&Self::IsEventStarted)}}},
        {EventStates::Active, Active, {{EventStates::Ending, When(&Self::IsEventEnded)}}},
        {EventStates::Ending, Ending},
    };
}

// The face's function captures this, so the event must outlive it.
std::vector<MedallionFace> PlinkoEvent::Medallion() {
    return {{.state = EventStates::Active, .open = [this](auto& context) { OpenPopup<PlinkoEventPopup>(context); }}};
}
