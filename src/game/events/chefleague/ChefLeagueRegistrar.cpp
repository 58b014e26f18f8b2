/*
 * Describes the league to the event service, with a factory for its event, and registers the
 * classes of its screens by name.
 */
#include "ChefLeagueRegistrar.h"

#include "EndOfContentPopups.h"
#include "SimulatedLeaguePopup.h"
#include "VIPLeagueHUD.h"

LiveEventType ChefLeagueType(const EventSurroundings& game) {
    using Type = EndOfContentGMCEvent;
    // The factory keeps a reference to game, not a copy, so the surroundings must outlive the
    // returned type and all events made with it.
    return {Type::TypeAndVersion, Type::EventName, Type::ViewType,
            [&game](EventService& service) { return std::make_unique<Type>(service, game); }};
}

void RegisterChefLeague(Types& types) {
    types.Add<EndOfContentLeaderboardPopup>("Vantrel.EndOfContentLeaderboardPopup");
    types.Add<EndOfContentRewardHamperPopup>("Vantrel.EndOfContentRewardHamperPopup");
    types.Add<EndOfContentStartPopup>("Vantrel.EndOfContentStartPopup");
    types.Add<SimulatedLeaguePopup>("Vantrel.Events.SimulatedLeaguePopup");
    types.Add<VIPLeagueHUD>("Vantrel.Events.VIPLeagueHUD");
}
