// The timed events, and what levels, the hub and the home screen know of them.
#include "LevelEarnings.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/events/EventCalendar.h"
#include "game/events/EventLocalizationManager.h"
#include "game/events/EventsRegistrar.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/events/chainoffer/ChainOfferSales.h"
#include "game/events/home/EventsViewController.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/framework/assets/EventDownloadableAssetsMonitorService.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/GeneralFlows.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DLCService/DLCService.h"
#include "packages/gamemanager/GameManagerService.h"

namespace {
// Shows the asset monitor only the three things it needs of the event service. It keeps a
// reference, so the service must outlive it.
struct FilesOfEvents : IEventAssets {
    explicit FilesOfEvents(EventService& service) : service(service) {}
    std::vector<std::string> EventIds() const override { return service.ListedEventIds(); }
    bool AreInstalled(const std::string& eventId) const override { return service.AllAssetsInstalledForEvent(eventId); }
    void RefreshEvents() override { service.RefreshEventsFromContentEngine(); }
    EventService& service;
};
}

// The content engine, game manager, DLC and HTTP services must be there before this step. The
// event service is made first, because the monitor and the calendar are both built on it.
STARTUP_STEP(IntegrateEventService) {
    auto& content = startup.Get<ContentEngineService>();
    auto& service = startup.MakeService<EventService>(
        EventService::Surroundings{.gameManagerService = &startup.Get<GameManagerService>(),
                                   .contentEngineService = &content,
                                   .dlcService = &startup.Get<DLCService>(),
                                   .timeService = &startup.Make<TimeProvider>()});
    Project().EventService = &service;
    // The surroundings are made here for the event types, but get their player, payouts and store
    // only in AddEventObjectiveTrackerProvider.
    service.Register(EventTypes(startup.Make<EventSurroundings>()));
    auto& monitor = startup.MakeService<EventDownloadableAssetsMonitorService>(&startup.Make<FilesOfEvents>(service));
    // Connected after the types are registered, so an update of the content cannot reach the
    // monitor before then.
    content.OnDataUpdated.Add(&monitor, &EventDownloadableAssetsMonitorService::OnContentEngineDataUpdated);
    // Both folders are found from those of the setup: the events lie beside the data folder, the
    // pictures beside the packs folder.
    startup.MakeService<EventCalendar>(
        EventCalendar::Surroundings{.service = &service,
                                    .content = &content,
                                    .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
                                    .testerKey = startup.setup.network.testerKey,
                                    .events = startup.setup.data / "../server/content/events",
                                    .pictures = startup.setup.packs / "../served/events"});
}

// Type and category arrive as text, so the enum values are formatted before they are compared. An
// empty category matches every category of that type. Events that are not available are not
// considered.
static bool IsAnyEventInState(const EventService& service, const std::string& type, const std::string& category) {
    return std::ranges::any_of(QJEventServiceHelper::GetAvailableEvents(service), [&](const auto& event) {
        return fmt::format("{}", event->EventType()) == type
               && (category.empty() || fmt::format("{}", event->Category()) == category);
    });
}

// The events hear of levels after the features that come before this row.
STARTUP_STEP(AddEventObjectiveTrackerProvider) {
    auto& service = startup.Get<EventService>();
    // The same object that IntegrateEventService made. Filling it here completes what the event
    // types were given there, so that step must have run.
    auto& game = startup.Get<EventSurroundings>();
    game.player = Project().Player;
    game.payouts = RewardServices::Current().payouts;
    game.store = &startup.Get<GameIapService>();
    Project().IAPManager->granters.push_back(&startup.Make<ChainOfferSales>(service));

    LevelServices& level = LevelServices::Current();
    level.events = &startup.Make<EventsInLevels>(service);
    // The constructor runs before the assignment, so while it runs level.earnings still holds what
    // an earlier step put there, such as the kitchen's account. This type comes from
    // LevelEarnings.h and is not the kitchen's local one of the same name.
    level.earnings = &startup.Make<LevelEarnings>(service, level);
    Project().MetaGameHandler->events = &startup.Make<EventsOfHub>(service);
    // The tutorials ask at the moment of need, so the answer follows the events as they come and
    // go.
    Project().TutorialController->questions.isEventInState = [&service](auto& type, auto& category) {
        return IsAnyEventInState(service, type, category);
    };
    Project().EventLocalizationManager = &startup.Make<EventLocalizationManager>(service);

    HomeServices& home = HomeServices::Current();
    home.listeners.push_back(&startup.Make<EventsViewController>(service));
    // The refresh sits in the flow's action, so building the flow does not yet refresh anything.
    home.steps.Add(HomeFlowTypes::eEventCollectibles, [&](IHomeScreenContext&) {
        return std::make_shared<SingleActionFlow>([&] { service.RefreshEventsFromContentEngine(); });
    });
}

STARTUP_STEP(CompleteEventServiceInit) { startup.Get<EventService>().RefreshEventsFromContentEngine(); }

// ./play --event chain-offer:30
STARTUP_TASK(StartTestersEvent) {
    // "chain-offer:30" splits into the event "chain-offer" and 30 minutes. "chain-offer" alone
    // gets 60 minutes. Text that does not begin with a number, as in "chain-offer:x", is read by
    // atoi as 0. What StartNow returns is dropped.
    const std::vector<std::string> event = Split(startup.setup.testersEvent, ":");
    if (event[0].empty()) co_return;
    const int minutes = event.size() > 1 ? std::atoi(event[1].c_str()) : 60;
    (void)co_await startup.Get<EventCalendar>().StartNow(event[0], minutes);
}

STARTUP_TASK(QjEventServiceInitialiser) {
    auto& service = startup.Get<EventService>();
    // The list is brought up to date first, so that the loop below goes over the events that are
    // active now.
    service.RefreshEventsFromContentEngine();
    // The tasks are gathered and awaited together, so no refresh has to wait in this loop for the
    // one before it. The step ends after all of them.
    std::vector<Task<>> refreshes;
    for (const auto& event : QJEventServiceHelper::GetActiveEvents(service)) refreshes.push_back(event->Refresh());
    co_await WhenAll(refreshes);
}
