#include "FeatureDeeplinkHandlers.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/kitchen/sponsor/ProductPlacementManager.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/save/Player.h"

using Popup = GenericDeeplinkLandingPopup;

// ---- The season ----

static const LandingPage seasonPage = {Popup::NewLevelsPopupPath, "Heading[InAppEvents_NewSeason]",
                                       "Info[InAppEvents_EventDescription_NewLevels]",
                                       "Info[InAppEvents_InsideLevel_NewSeason]"};

bool NewSeasonDeeplinkHandler::Handle(const DeepLinkData&, bool insideLevel) {
    if (insideLevel) return DeepLinkingUtils::OpenInsideLevelPopup(seasonPage), true;
    DeepLinkingUtils::Open(seasonPage.popupPath, seasonPage.title, seasonPage.description)->closeAction = [] {
        if (IHomeScreenContext* home = HomeServices::Current().screen.Get())
            home->Pager().AutoScrollToTab(TabIconType::Leaderboards, /*force=*/true, IMenuPager::usualTimeScale,
                                          /*panning=*/false);
    };
    return true;
}

// ---- A partner's product ----

static const LandingPage placementPage = {Popup::ProductPlacementPopupPath, "Heading[InAppEvents_ProductPlacement]",
                                          "Info[InAppEvents_EventDescription_ProductPlacement]",
                                          "Info[InAppEvents_InsideLevel_ProductPlacement]"};

bool ProductPlacementDeeplinkHandler::Handle(const DeepLinkData& link, bool insideLevel) {
    if (insideLevel) return DeepLinkingUtils::OpenInsideLevelPopup(placementPage), true;
    const std::vector<ProductPlacement>& all = products.AllPlacements();
    const std::string id = link.Get("productPlacement");
    auto chosen = id.empty() ? all.begin() : std::ranges::find(all, id, &ProductPlacement::id);
    if (chosen == all.end() && !all.empty()) --chosen;
    const std::int64_t now = TimeUtils::GetUtcNow();
    if (chosen == all.end() || now < chosen->startDate || now >= chosen->endDate) {
        DeepLinkingUtils::OpenEventInactivePopup(placementPage);
    } else if (player.ReachedLevel() < chosen->validation.MinLevelReached) {
        DeepLinkingUtils::OpenLevelTooLowPopup(placementPage, chosen->validation.MinLevelReached);
    } else if (Ref<AbstractPopupController> popup = products.CreatePopup(chosen->id)) {
        Fire(GenericEventSignal{"product_placement_viewed",
                                {{"context", "home screen"}, {"link_followed", chosen->link}}});
        CurrentScene().PopupManager->LaunchPopup(popup);
    } else {
        DeepLinkingUtils::OpenEventInactivePopup(placementPage);
    }
    return true;
}

// ---- Timed events ----

static const char* TitleOf(GMCEventType type) {
    using enum GMCEventType;
    static const std::map<GMCEventType, const char*> titles = {
        {CollaborativeTeamEvent, "Heading[TeamCollabEvent_Name]"},
        {CompetitiveTeamEvent, "Heading[TeamCompEvent_Name]"},
        {EndOfContentGMCEvent, "Heading[EOCEvent_Title]"},
        {CollectShopEvent, "Heading[CSEEvent_Title]"},
        {FirstTryCompletionEvent, "Heading[FTCEvent_Title]"},
        {BingoEvent, "Heading[Bingo_EventTitle]"},
        {DoubleRewardEvent, "Heading[DoubleCurrencyEvent_Title]"},
        {SideMapEvent, "Heading[SideMapEvent_Title]"},
        {CompetitiveRaceEvent, "Heading[Race_Event_Title]"},
        {ChainOfferEvent, "Heading[ChainOffer_PopUp]"},
        {GiveawayProgressionEvent, "Heading[Giveaway_DefaultTitle]"}};
    auto title = titles.find(type);
    return title == titles.end() ? "" : title->second;
}

static const char* DeeplinkPopupForEvent(GMCEventType type) {
    return type == GMCEventType::ChainOfferEvent ? Popup::GMCEventTallHeraldPopupPath : Popup::GMCEventPopupPath;
}

bool QJEventDeeplinkHandler::Handle(const DeepLinkData& link, bool insideLevel) {
    const std::string name = link.Get("eventtype");
    const EnumTable& types = NamesOf(GMCEventType());
    auto found = std::ranges::find(types.names, ToLower(name), [](auto& each) { return ToLower(each); });
    if (found == types.names.end()) {
        Log(LogLevel::Error, fmt::format("Cannot parse the event type: {:?}", name));
        return true;
    }
    const auto type = GMCEventType(types.values[found - types.names.begin()]);
    const LandingPage page = {DeeplinkPopupForEvent(type), TitleOf(type), "", TitleOf(type)};
    if (!openEvent || !openEvent(type, page, insideLevel)) DeepLinkingUtils::OpenEventInactivePopup(page);
    return true;
}

// ---- The recipe challenge ----

bool RecipeChallengeDeeplinkHandler::Handle(const DeepLinkData&, bool insideLevel) {
    const std::string dish = LocalisationUtils::GetLocalisedTextFromKey(nameOfDish());
    const LandingPage page = {
        Popup::RecipeChallengePopupPath, "Heading[RecipeChallenge]",
        LocalisationUtils::GetLocalisedTextFromKey("Info[InAppEvents_EventDescription_RecipeChallenge]", {dish}),
        "Heading[RecipeChallenge]"};
    if (insideLevel)
        DeepLinkingUtils::OpenInsideLevelPopup(page);
    else if (player.ReachedLevel() < unlockLevel())
        DeepLinkingUtils::OpenLevelTooLowPopup(page, unlockLevel());
    else if (!HomeServices::Current().IsFurnishing())
        openPopup();
    return true;
}
