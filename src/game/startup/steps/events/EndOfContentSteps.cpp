// What comes after the last level, and who else asks for it.
#include "game/analytics/AnalyticsService.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/economy/rewards/XPManager.h"
#include "game/events/endofcontent/EndOfContentAtHome.h"
#include "game/events/endofcontent/EndOfContentUserProperties.h"
#include "game/events/endofcontent/EndVIPLeagueFlow.h"
#include "game/events/endofcontent/IntroduceVIPLeagueFlow.h"
#include "game/events/endofcontent/QJEventService.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/framework/application/UpdateController.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/menu/HomeServices.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/Startup.h"

static void TellMascot(DialogueConditionsController& mascot, const QJEventService& events, const Player& player) {
    // Counts the levels up to the barrier, the reached one and the barrier included, and stops at
    // 0: barrier 100 with level 98 reached gives 3, with 101 or 105 it gives 0. Without an active
    // event it is 0 too, so 0 alone does not tell whether the league is open.
    auto levelsToLeague = [&] {
        Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
        return event ? std::max(event->GetBarrier() - player.ReachedLevel() + 1, 0) : 0;
    };
    mascot.AddNumber("VIP_Chef_League_Unlocked", [&events] { return events.IsInEndOfContent(); });
    mascot.AddNumber("Levels_To_VIP_Chef_League", levelsToLeague);
    Project().DialogueProvider->Texts.AddLevels("LevelstoUnlockVIP", levelsToLeague);
    // One higher than the event's own number, so 80 is told as 81; 0 means that no event is
    // active.
    mascot.AddValue("{{LastLevelBeforeLatestNewContent}}", [&events] {
        Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
        return event ? event->GetStartOfLastSectionBeforeBarrier() + 1 : 0;
    });
}

// The cycle is taken once, so start and end belong together. The profile gets a length instead of
// an end: a cycle from day 10 to day 17 lasts 7 days. No active event gives no value.
static std::optional<PlayerProfileManager::League> RunningLeague(const QJEventService& events) {
    Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
    if (!event) return std::nullopt;
    const EndOfContentCycle cycle = event->Cycle();
    return PlayerProfileManager::League{
        .start = cycle.start, .duration = cycle.end - cycle.start, .progress = event->GetProgress()};
}

// Takes the EventSurroundings made in RegisterEvents and the EventsInLevels made in
// AddEventObjectiveTrackerProvider, so it has to come after both. Everyone below gets a pointer
// to, or a function on, the one service made here.
STARTUP_STEP(AddQJEventService) {
    LevelServices& level = LevelServices::Current();
    auto& leagues = startup.Get<EventService>();
    auto& profiles = startup.Get<PlayerProfileManager>();
    auto& events = startup.Make<QJEventService>(
        EndOfContentEvent::Surroundings{.level = level,
                                        .leagues = leagues,
                                        .rewards = startup.Get<RewardManager>(),
                                        .profiles = profiles,
                                        .playerLevel = [] {
                                            // Looked up at each call, as it may be missing; the
                                            // player then counts as level 1.
                                            auto experience = RewardServices::Current().experience;
                                            return experience ? experience->GetUserLevel() : 1;
                                        }});
    startup.Get<MetaGameHandler>().Add(events);
    Project().UpdateController->RegisterCallback(&events, &QJEventService::OnFrame);
    Project().Player->endOfContent = &events;
    startup.Get<EventSurroundings>().settingsEvents = &events;
    startup.Get<EventsInLevels>().settingsEvents = &events;
    // No event gives no value rather than 0, so a missing barrier cannot be taken for a barrier at
    // level 0.
    startup.Get<IPlayerFacts>().endOfContentBarrier = [&events] {
        Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
        return event ? std::optional(event->GetBarrier()) : std::nullopt;
    };
    profiles.runningLeague = [&events] { return RunningLeague(events); };
    TellMascot(startup.Get<DialogueConditionsController>(), events, *Project().Player);
    startup.Get<AnalyticsService>().AddUserPropertyProvider(
        startup.Make<EndOfContentUserProperties>(events, level.levels.Library()));

    HomeServices& home = HomeServices::Current();
    auto& atHome = startup.Make<EndOfContentAtHome>(events, leagues, level);
    home.league = &atHome;
    home.listeners.push_back(&atHome);
    // Besides the function that makes the flow, this step has a second one, HasNews, which can be
    // asked without making a flow.
    home.steps.Add(
        HomeFlowTypes::eIntroduceVIPLeague,
        [&](IHomeScreenContext&) { return std::make_shared<IntroduceVIPLeagueFlow>(events, atHome); },
        [&events] { return IntroduceVIPLeagueFlow::HasNews(events); });
    // The rewards are fetched when the flow is made, so they need not be set yet when this step
    // runs.
    home.steps.Add(HomeFlowTypes::eEndVIPLeague, [&level](IHomeScreenContext&) {
        return std::make_shared<EndVIPLeagueFlow>(level, *RewardServices::Current().rewards);
    });
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/VIPLeagueHUD", HudColumnPosition::Left, 0});
}

// EndOfContentAtHome was built on this same service, so the pool is refreshed before the player is
// taken up.
STARTUP_STEP(RefreshEventPool) {
    startup.Get<QJEventService>().RefreshEventPool();
    startup.Get<EndOfContentAtHome>().TakeUpPlayer();
}
