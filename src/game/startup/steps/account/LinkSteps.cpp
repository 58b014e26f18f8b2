// Links into the game.
#include "game/events/EventLinks.h"
#include "game/events/endofcontent/VIPLeagueHUD.h"
#include "game/events/sidemap/SideMapEventController.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/sponsor/ProductPlacementManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/MenuServices.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/platform/links/DeepLinkingService.h"
#include "game/platform/links/FeatureDeeplinkHandlers.h"
#include "game/platform/links/SalesDeeplinkHandler.h"
#include "game/progression/recipechallenge/RecipeEventPopup.h"
#include "game/shop/sales/SalesController.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"

// Until the login has ended, nobody knows which events and sales there are.  A popup is no hindrance: the service
// closes it, or waits for it.
static bool IsHomeReady() {
    Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    // A scene may have no popup manager, which counts as no open popup.
    const bool isPopupOpen = CurrentScene().PopupManager && CurrentScene().PopupManager->CurrentPopup();
    // The home screen is checked for null before it is used. A pager that takes no presses
    // normally means not ready, but an open popup outweighs that.
    return !IsLoginUnderWay() && home && home->BootFlowCompleted() && (home->Pager().TakesPresses() || isPopupOpen);
}

// On the side map a link first leads back home, where its popups belong, unless it leads to the map.
static bool MakeWayFor(const DeepLinkData& link) {
    auto map = LevelServices::Current().metaGame->TryGetFeature<SideMapEventController>();
    // The feature may be missing altogether; then there is no map to leave and the way is free.
    if (map && map->IsOnMap()) {
        // The link's event type is compared with the formatted name of the enum value, regardless
        // of case. A match leaves the player on the map.
        if (EqualsIgnoringCase(link.Get("eventtype"), fmt::format("{}", GMCEventType::SideMapEvent))) return true;
        map->ExitSideMapMode();
    }
    // Leaving the map may take time, so right after ExitSideMapMode this can still be false. It
    // becomes true once the map is neither played nor in transition.
    return !map || !(map->IsPlayingSideMap() || map->IsTransitioning());
}

STARTUP_STEP(SetupDeepLinkingService) {
    // The tutorial controller is looked up only when the question is asked, so it need not exist
    // yet during this step. In return, startup must live as long as the service.
    auto& links = startup.MakeService<DeepLinkingService>(DeepLinkingService::Surroundings{
        .settings = *Project().GlobalRemoteSettingsProvider,
        .transitions = *Project().TransitionService,
        .scenes = *Project().SceneSettings,
        .home = HomeServices::Current(),
        .isTutorialPlaying = [&startup] { return startup.Get<TutorialController>().IsPlaying(); },
        .isHomeReady = &IsHomeReady,
        .makeWayFor = &MakeWayFor});
    Project().DeepLinkingService = &links;
    Device& device = Engine::Current().device;
    device.linkActivated.Add(&links, &DeepLinkingService::OnDeepLinkActivated);
    // The link that started the game is passed on by hand and takes the same path as links
    // activated later.
    links.OnDeepLinkActivated(device.startLink);
}

// Tells whether the link was dealt with. The page is taken by value, so the banner can be set
// below without changing the caller's page.
static bool OpenEvent(GMCEventType type, LandingPage page, bool insideLevel) {
    auto map = LevelServices::Current().metaGame->TryGetFeature<SideMapEventController>();
    // The comma shows the map's information first and then returns true. During a level this case
    // and the next are skipped, and the link goes the general way.
    if (type == GMCEventType::SideMapEvent && !insideLevel && map && map->IsOnMap()) return map->home->ShowInfo(), true;
    // Answered here without FollowEventLink, so neither the player's level nor the state of the
    // event is looked at.
    if (type == GMCEventType::EndOfContentGMCEvent && !insideLevel) {
        const HomeServices& home = HomeServices::Current();
        if (home.IsLeagueShowing())
            home.screen->Find<VIPLeagueHUD>()->ShowConnectionStatePopup();
        else
            DeepLinkingUtils::Open(page.popupPath, page.title, "Info[EOCEvent_AfterLastLevel]");
        return true;
    }
    const EventLinkAnswer answer =
        FollowEventLink(*Project().EventService, type, insideLevel, Project().Player->ReachedLevel());
    // Must come before the popups are opened, because they are handed this page.
    page.banner = answer.Banner();
    // The answer has one kind, so at most one of these four popups opens.
    if (answer.kind == EventLinkAnswer::IsInLevel) DeepLinkingUtils::OpenInsideLevelPopup(page);
    if (answer.kind == EventLinkAnswer::LevelTooLow) DeepLinkingUtils::OpenLevelTooLowPopup(page, answer.level);
    if (answer.kind == EventLinkAnswer::StartsSoon) DeepLinkingUtils::OpenEventStartsSoonPopup(page);
    // An inactive answer without an event opens no popup, and the return below is then false.
    if (answer.kind == EventLinkAnswer::Inactive && answer.event) DeepLinkingUtils::OpenEventInactivePopup(page);
    // True as soon as an event was found, even if its kind opened no popup here.
    return bool(answer.event);
}

// The names are those in the settings.
STARTUP_STEP(AddLinkHandlers) {
    auto& links = startup.Get<DeepLinkingService>();
    const Player& player = *Project().Player;
    links.SetHandler("Vantrel.SalesDeeplinkHandler",
                     startup.Make<SalesDeeplinkHandler>(startup.Get<SalesController>()));
    links.SetHandler("Vantrel.NewSeasonDeeplinkHandler", startup.Make<NewSeasonDeeplinkHandler>());
    links.SetHandler("Vantrel.ProductPlacementDeeplinkHandler",
                     startup.Make<ProductPlacementDeeplinkHandler>(startup.Get<ProductPlacementManager>(), player));
    auto& events = startup.Make<QJEventDeeplinkHandler>();
    // Supplies the handler with its way to open an event, so OpenEvent above decides what an event
    // link shows.
    events.openEvent = &OpenEvent;
    links.SetHandler("Vantrel.QJEventDeeplinkHandler", events);
    auto& challenge = startup.Make<RecipeChallengeDeeplinkHandler>(player);
    // Without this feature the three functions stay unset, but the handler is registered all the
    // same, so it must cope with their absence.
    if (auto event = startup.Get<MetaGameHandler>().TryGetFeature<RecipeEventController>()) {
        challenge.unlockLevel = [=] { return event->UnlockLevel(); };
        // The dish is looked up at each call, since it may change with the event. If no recipe
        // belongs to it, the key is empty.
        challenge.nameOfDish = [=] {
            const Recipe* recipe = Project().RecipeController->GetRecipeForDishId(event->DishToCook());
            return recipe ? recipe->recipeNameKey : "";
        };
        challenge.openPopup = [] { RecipeEventPopup::Open("Deeplink"); };
    }
    links.SetHandler("Vantrel.RecipeChallengeDeeplinkHandler", challenge);
}
