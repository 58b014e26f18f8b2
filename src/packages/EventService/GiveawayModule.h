#pragma once
#include "packages/gamemanager/GmGiveawayService.h"

class LiveEvent;

// An event's way to its prize draw on the server.  At most one call of a kind runs: whoever asks meanwhile gets the
// same answer.  Nothing here throws.
class GiveawayModule {
public:
    GiveawayModule(LiveEvent& event, Ref<IGiveawayAdapter> adapter, std::function<bool()> isOnline)
        : event(event),
          adapter(adapter),
          isOnline(std::move(isOnline)) {}

    Task<GiveawayState> GetRegistrationState();
    Task<GiveawayStatus> Register(RegisterGiveawayRequest request);
    Task<GiveawaySetTicketsStatus> SetTickets(int tickets);  // all that the player has

private:
    LiveEvent& event;
    const Ref<IGiveawayAdapter> adapter;
    const std::function<bool()> isOnline;
    Task<GiveawayState> asking;
    Task<GiveawayStatus> registering;
    Task<GiveawaySetTicketsStatus> sending;
};
