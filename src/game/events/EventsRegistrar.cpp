#include "EventsRegistrar.h"

#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"

template<class T> static LiveEventType Row(const EventSurroundings& game) {
    return {T::TypeAndVersion, T::EventName, T::ViewType,
            [&game](EventService& service) { return std::make_unique<T>(service, game); }};
}

std::vector<LiveEventType> EventTypes(const EventSurroundings& game) {
    return {
        Row<DoubleCollectableEvent>(game),
        Row<ChainOfferEvent>(game),
    };
}
