// The timed events, and what levels, the hub and the home screen know of them.
#include "game/debug/EventCalendar.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/events/EventLocalizationManager.h"
#include "game/events/EventsRegistrar.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/events/chainoffer/ChainOfferSales.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/collectshop/ProcessCollectShopCurrencyCollectionFlow.h"
#include "game/events/endofcontent/LegacyQJEventServiceSettingsModel.h"
#include "game/events/giveaway/DailyGiveawayReminder.h"
#include "game/events/home/ProcessEventCollectionFlow.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/framework/assets/EventDownloadableAssetsMonitorService.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/save/PlayerInventory.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/social/SocialServices.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/leaderboards/LeaderboardsSettingsModel.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DLCService/DLCService.h"
#include "packages/Leaderboards/LeaderboardsService.h"
#include "packages/gamemanager/GameManagerService.h"

// Builds the event service first, then the monitor and the calendar that work on it. Both get
// pointers to it or functions that refer to it, so it has to outlive them.
STARTUP_STEP(IntegrateEventService) {
    auto& content = startup.Get<ContentEngineService>();
    auto& service = startup.MakeService<EventService>(
        EventService::Surroundings{.gameManagerService = &startup.Get<GameManagerService>(),
                                   .contentEngineService = &content,
                                   .dlcService = &startup.Get<DLCService>(),
                                   .timeService = &startup.Make<TimeProvider>()});
    Project().EventService = &service;
    // The monitor reaches the service through these three functions: which events are listed,
    // whether the assets of one are installed, and how to have the events read again.
    auto& monitor = startup.MakeService<EventDownloadableAssetsMonitorService>(
        EventAssets{.eventIds = [&] { return service.ListedEventIds(); },
                    .areInstalled = [&](auto& id) { return service.AllAssetsInstalledForEvent(id); },
                    .refreshEvents = [&] { service.RefreshEventsFromContentEngine(); }});
    content.OnDataUpdated.Add(&monitor, &EventDownloadableAssetsMonitorService::OnContentEngineDataUpdated);
    // The pictures lie beside the packs, not in them: for packs at data/packs the path is
    // data/packs/../served/events, that is data/served/events.
    auto& calendar = startup.MakeService<EventCalendar>(
        EventCalendar::Surroundings{.service = &service,
                                    .content = &content,
                                    .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
                                    .testerKey = startup.setup.network.testerKey,
                                    .events = startup.setup.serverContent / "events",
                                    .pictures = startup.setup.packs / "../served/events"});
    // The calendar needs a finished service, and the service needs the calendar for its samples;
    // setting this function last closes the circle.
    service.takeUpSamples = [&] { calendar.TakeUpSamples(); };
}

// The surroundings are made here without their contents, because the event types need them to
// register. FillEventSurroundings, RankPlayersInEvents and AddQJEventService set the fields later,
// so nothing may rely on those fields before these steps have run.
STARTUP_STEP(RegisterEvents) { startup.Get<EventService>().Register(EventTypes(startup.Make<EventSurroundings>())); }

STARTUP_STEP(CreateContentManagers) {
    Project().EventLocalizationManager = &startup.Make<EventLocalizationManager>(startup.Get<EventService>());
}

// Type and category are compared as the text that fmt makes of them, so the wanted strings must
// match it exactly, case included. An empty category accepts any; with no available events the
// answer is false.
static bool IsAnyEventInState(const EventService& service, const std::string& type, const std::string& category) {
    return std::ranges::any_of(QJEventServiceHelper::GetAvailableEvents(service), [&](const auto& event) {
        return fmt::format("{}", event->EventType()) == type
               && (category.empty() || fmt::format("{}", event->Category()) == category);
    });
}

// Looks at the earliest reward track alone. What levels have counted for it stays apart from its
// progress: with an objective of 50, 30 made and 5 counted, the three go out as 50, 30 and 5, not
// as 35 of 50.
static std::optional<IPlayerFacts::RewardTrackTier> TierAtStake(const EventService& service,
                                                                const EventsInLevels& levels) {
    auto track = service.GetEarliestEventByType<RewardTrackEvent>();
    if (!track) return std::nullopt;
    return IPlayerFacts::RewardTrackTier{.objective = track->GetCurrencyObjectiveForCurrentTier(),
                                         .progress = track->GetCurrentTierProgress(),
                                         .pending = levels.CountedFor(*track)};
}

static std::optional<int> TierOfHotStreak(const EventService& service) {
    using namespace QJEventServiceHelper;
    // With several hot streaks available, the first in the list decides. front() needs a list that
    // is not empty, hence the test.
    const auto streaks = Of<HotStreakEvent>(GetAvailableEvents(service));
    return streaks.empty() ? std::nullopt : std::optional(streaks.front()->Tier());
}

// ---- What levels and the hub know of the events ----

// The events hear of levels after the features that come before this row.
STARTUP_STEP(AddEventObjectiveTrackerProvider) {
    auto& service = startup.Get<EventService>();
    LevelServices& level = LevelServices::Current();
    // Shared beyond this step: FillEventSurroundings and AddQJEventService fetch the same object
    // from startup, so they have to run later.
    auto& inLevels = startup.Make<EventsInLevels>(service);
    level.events = &inLevels;
    startup.Get<MetaGameHandler>().events = &startup.Make<EventsOfHub>(service);

    auto& facts = startup.Get<IPlayerFacts>();
    // Both facts are functions, so each answer comes from the events at the time of asking;
    // without a fitting event there is no value.
    facts.rewardTrackTier = [&] { return TierAtStake(service, inLevels); };
    facts.hotStreakTier = [&service] { return TierOfHotStreak(service); };
}

// ---- What the events know of the game ----

STARTUP_STEP(FillEventSurroundings) {
    // Fills the object that RegisterEvents made. The pointers are copied at this moment, so
    // Project().Player, its ContentSystem and the payouts must be set before this step.
    auto& game = startup.Get<EventSurroundings>();
    game.player = Project().Player;
    game.inventory = &startup.Get<PlayerInventory>();
    game.payouts = RewardServices::Current().payouts;
    game.store = &startup.Get<GameIapService>();
    game.content = Project().ContentSystem;
    game.encryptedFiles = &startup.Get<EncryptedFileSystem>();
    // Read anew at each call, so a date that arrives with later remote settings still counts.
    game.encryptionBegins = [] {
        return Project()
            .GlobalRemoteSettingsProvider->GetDataModelCopy<LegacyQJEventServiceSettingsModel>()
            .EventEncryptionCutOffDate;
    };
    game.giveaways = &startup.Get<GameManagerService>().GiveawayService;
    LevelServices& level = LevelServices::Current();
    game.levelDifficulty = [&level] { return level.levels.GetLevelSelectionUI(); };
    game.isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); };
    // The same count that TierAtStake reports as pending, from the same EventsInLevels.
    game.countedOnBoard = std::bind_front(&EventsInLevels::CountedFor, &startup.Get<EventsInLevels>());
}

// The server ranks players in events by the scores that their profiles send.
STARTUP_STEP(RankPlayersInEvents) {
    auto& game = startup.Get<EventSurroundings>();
    auto& profile = startup.Get<PlayerProfileManager>();
    game.boards = ServiceManager::Get<LeaderboardsService>();
    game.social = &SocialServices::Current();
    // Asks for a sync with players switched off; the scores of events are put in by addEventScores
    // below.
    game.publishScores = [&profile] { return profile.SyncValuesTask({.players = false}); };
    game.boardRefreshSeconds = [] {
        return Project()
            .GlobalRemoteSettingsProvider->GetDataModelCopy<LeaderboardsSettingsModel>()
            .eventLeaderboardRefreshTime;
    };
    profile.addEventScores = [&service = startup.Get<EventService>()](auto& scores) {
        QJEventServiceHelper::UpdateLeaderboardScores(service, scores);
    };
}

// ---- The events in the shop, in tutorials and at home ----

STARTUP_STEP(SellChainsOfOffers) {
    Project().IAPManager->granters.push_back(&startup.Make<ChainOfferSales>(startup.Get<EventService>()));
}

STARTUP_STEP(TellTutorialsOfEvents) {
    startup.Get<TutorialController>().questions.isEventInState =
        [&service = startup.Get<EventService>()](auto& type, auto& category) {
            return IsAnyEventInState(service, type, category);
        };
}

STARTUP_STEP(AddEventsToHome) {
    auto& service = startup.Get<EventService>();
    HomeServices& home = HomeServices::Current();
    // One view controller is the home's listener and also goes into both collection flows below,
    // so they all work on the same medallions.
    auto& medallions = startup.Make<EventsViewController>(service);
    home.listeners.push_back(&medallions);
    home.giveaway = &startup.Make<DailyGiveawayReminder>(service);
    home.steps.Add(HomeFlowTypes::eEventCollectibles, [&](IHomeScreenContext& page) {
        // Brings the events up to date before the flow is made, so that it does not start from a
        // stale list.
        service.RefreshEventsFromContentEngine();
        return std::make_shared<ProcessEventCollectionFlow>(medallions, &page.PlayButtonObject());
    });
    home.steps.Add(HomeFlowTypes::eCollectShopEventCollection, [&](IHomeScreenContext& page) {
        return std::make_shared<ProcessCollectShopCurrencyCollectionFlow>(medallions, &page.PlayButtonObject());
    });
    // Filters the available events at each call, so the home screen need not be told when one
    // starts or ends.
    home.availableCollectShopEvents = [&service] {
        return QJEventServiceHelper::Of<ICollectShopEvent>(QJEventServiceHelper::GetAvailableEvents(service));
    };
}

STARTUP_STEP(CompleteEventServiceInit) {
    // The events are refreshed before targeting is told to update, so that its next update can go
    // by the fresh ones.
    startup.Get<EventService>().RefreshEventsFromContentEngine();
    Project().PlayerTargeting->ForceUpdateNextUpdate = true;
}

// ./play --event chain-offer:30 --event bingo
STARTUP_TASK(StartTestersEvent) {
    // Does nothing without events to start, or once they have been started. The flag lives in
    // startup, so running the task again does not start them twice.
    if (startup.setup.testersEvent.empty() || startup.hasBegunTestersEvent) co_return;
    // "chain-offer:30,bingo" asks for chain-offer for 30 minutes and bingo for the default 60.
    // atoi gives 0 for text that is no number, so "bingo:x" asks for 0 minutes.
    for (const std::string& wanted : Split(startup.setup.testersEvent, ",")) {
        const std::vector<std::string> event = Split(wanted, ":");
        const int minutes = event.size() > 1 ? std::atoi(event[1].c_str()) : 60;
        (void)co_await startup.Get<EventCalendar>().StartNow(event[0], minutes);
        if (event[0] == "chef-league") TestUtils::BeginEndOfContentEvent();
    }
    // Set only after the last event, so a run cut short by an exception leaves it false and can be
    // repeated.
    startup.hasBegunTestersEvent = true;
}

STARTUP_TASK(QjEventServiceInitialiser) {
    auto& service = startup.Get<EventService>();
    // Comes before the active events are listed, so that those which have just arrived are
    // refreshed too.
    service.RefreshEventsFromContentEngine();
    std::vector<Task<>> refreshes;
    for (const auto& event : QJEventServiceHelper::GetActiveEvents(service)) refreshes.push_back(event->Refresh());
    // The task ends only when the refreshes have. They stay in the local vector, which the
    // coroutine keeps alive during the wait.
    co_await WhenAll(refreshes);
}
