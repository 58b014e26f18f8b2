/*
 * Leads links to the season, a partner's product, a timed event or the recipe challenge. A handler
 * picks a landing page, compares the state of the game with what the feature needs, and opens
 * either the feature or a popup that says why not. Being inside a level comes before the other
 * checks; only the event handler leaves that question to its openEvent callback. Each Handle
 * returns true on every path, so none of them asks to be called again in the next frame.
 */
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

// Checks neither date nor level: at home the page opens with its plain description, and the
// leaderboards follow only once the player closes it.
bool NewSeasonDeeplinkHandler::Handle(const DeepLinkData&, bool insideLevel) {
    // The comma runs the void call first and then makes true the value returned.
    if (insideLevel) return DeepLinkingUtils::OpenInsideLevelPopup(seasonPage), true;
    // Open has already shown the popup when the action is set; this is in time, because the action
    // is read only when the close button is pressed.
    DeepLinkingUtils::Open(seasonPage.popupPath, seasonPage.title, seasonPage.description)->closeAction = [] {
        // The home screen is looked up at the moment of closing, not when the link arrives, as it
        // may have gone by then. Without one the popup just closes.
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

// The checks run in a fixed order: dates, then level, then whether a popup can be made. The first
// that fails decides which message the player sees.
bool ProductPlacementDeeplinkHandler::Handle(const DeepLinkData& link, bool insideLevel) {
    if (insideLevel) return DeepLinkingUtils::OpenInsideLevelPopup(placementPage), true;
    const std::vector<ProductPlacement>& all = products.AllPlacements();
    const std::string id = link.Get("productPlacement");
    auto chosen = id.empty() ? all.begin() : std::ranges::find(all, id, &ProductPlacement::id);
    // An id that is not in the list falls back to the last placement: with a, b and c listed, a
    // link to x ends on c. The test for an empty list is needed because there is nothing before
    // its end.
    if (chosen == all.end() && !all.empty()) --chosen;
    const std::int64_t now = TimeUtils::GetUtcNow();
    // The comparison with the end must come first, as it guards the reads of chosen behind it. The
    // start date is included and the end date is not: from 100 to 200, the placement runs at 199
    // and is inactive at 200.
    if (chosen == all.end() || now < chosen->startDate || now >= chosen->endDate) {
        DeepLinkingUtils::OpenEventInactivePopup(placementPage);
    } else if (player.ReachedLevel() < chosen->validation.MinLevelReached) {
        DeepLinkingUtils::OpenLevelTooLowPopup(placementPage, chosen->validation.MinLevelReached);
    } else if (Ref<AbstractPopupController> popup = products.CreatePopup(chosen->id)) {
        // Counts only views of the product's own popup; the landing pages of the other branches
        // send nothing.
        Fire(GenericEventSignal{"product_placement_viewed",
                                {{"context", "home screen"}, {"link_followed", chosen->link}}});
        CurrentScene().PopupManager->Open(popup);
    } else {
        // No popup could be made for this placement, so the player gets the same page as outside
        // its dates.
        DeepLinkingUtils::OpenEventInactivePopup(placementPage);
    }
    return true;
}

// ---- Timed events ----

static LandingPage PageOf(GMCEventType type) {
    using enum GMCEventType;
    constexpr auto path = Popup::GMCEventPopupPath;
    // Built at the first call and kept. The order in each entry is path, title, description, name
    // within a sentence; the banner stays empty. With an empty description OpenWithIssue shows
    // only the issue.
    static const std::map<GMCEventType, LandingPage> pages = {
        {CollaborativeTeamEvent,
         {path, "Heading[TeamCollabEvent_Name]", "Info[TeamCollabEvent_JoinPopUp]",
          "Info[InAppEvents_InsideLevel_StarTeamPrize]"}},
        {CompetitiveTeamEvent,
         {path, "Heading[TeamCompEvent_Name]", "Info[TeamCompEvent_JoinPopUp]",
          "Info[InAppEvents_InsideLevel_TeamTrophyTournament]"}},
        {EndOfContentGMCEvent,
         {path, "Heading[EOCEvent_Title]", "Info[EOCEvent_LeaderboardLabel]", "Info[InAppEvents_InsideLevel_EOC]"}},
        {CollectShopEvent,
         {path, "Heading[CSEEvent_Title]", "Info[InAppEvents_EventDescription_CollectShop]",
          "Info[InAppEvents_InsideLevel_CollectShopEvent]"}},
        {FirstTryCompletionEvent,
         {path, "Heading[FTCEvent_Title]", "Info[InAppEvents_EventDescription_FirstTry]",
          "Info[InAppEvents_InsideLevel_PressureCookOff]"}},
        {BingoEvent,
         {path, "Heading[Bingo_EventTitle]", "Info[InAppEvents_EventDescription_Bingo]",
          "Info[InAppEvents_InsideLevel_Bingo]"}},
        {DoubleRewardEvent, {path, "Heading[DoubleCurrencyEvent_Title]", "", "Heading[DoubleCurrencyEvent_Title]"}},
        {SideMapEvent,
         {path, "Heading[SideMapEvent_Title]", "Info[InAppEvents_EventDescription_SideMap]",
          "Info[InAppEvents_InsideLevel_SidemapEvent]"}},
        {CompetitiveRaceEvent,
         {path, "Heading[Race_Event_Title]", "Info[InAppEvents_EventDescription_RaceEvent]",
          "Info[InAppEvents_InsideLevel_RaceEvent]"}},
        {ChainOfferEvent,
         {Popup::GMCEventTallHeraldPopupPath, "Heading[ChainOffer_PopUp]", "Info[ChainOffer_PopUp]",
          "Info[InAppEvents_InsideLevel_ChainOffer]"}},
        {GiveawayProgressionEvent,
         {path, "Heading[Giveaway_DefaultTitle]", "Info[Giveaway_DefaultDescription]",
          "Info[InAppEvents_InsideLevel_Giveaway]"}},
        {RewardTrackEvent, {path, "Heading[RewardTrackEvent_Title]", "", "Info[InAppEvents_InsideLevel_RewardTrack]"}},
        {HotStreakEvent, {path, "Heading[HotStreakEvent_Title]", "", "Info[InAppEvents_InsideLevel_HotStreak]"}}};
    // Throws std::out_of_range for a type without an entry, so a new event type that links can
    // name needs a page in the table.
    return pages.at(type);
}

// Finds the type and its page, and leaves the rest, also the case of being inside a level, to
// openEvent.
bool QJEventDeeplinkHandler::Handle(const DeepLinkData& link, bool insideLevel) {
    const std::string name = link.Get("eventtype");
    const EnumTable& types = NamesOf(GMCEventType());
    // Both sides are put in lower case, so a type named BingoEvent is also found by "bingoevent".
    auto found = std::ranges::find(types.names, ToLower(name), [](auto& each) { return ToLower(each); });
    // Without a type there is no page to show, so an unknown or missing name is only logged. The
    // link still counts as done, or the same error would come back in the next frame.
    if (found == types.names.end()) {
        Log(LogLevel::Error, fmt::format("Cannot parse the event type: {:?}", name));
        return true;
    }
    // Names and values are parallel lists: the third name, at index 2, belongs to values[2].
    const auto type = GMCEventType(types.values[found - types.names.begin()]);
    const LandingPage page = PageOf(type);
    // The callback is tested before the call because an empty std::function throws. The fallback
    // page takes over just the path and the title, so the inactive message stands without the
    // event's description.
    if (!openEvent || !openEvent(type, page, insideLevel))
        DeepLinkingUtils::OpenEventInactivePopup({page.popupPath, page.title});
    return true;
}

// ---- The recipe challenge ----

bool RecipeChallengeDeeplinkHandler::Handle(const DeepLinkData&, bool insideLevel) {
    // The callback gives a key, which has to be localised before it can be put into the
    // description.
    const std::string dish = LocalisationUtils::GetLocalisedTextFromKey(nameOfDish());
    // Made anew on each call, unlike the other pages, because its description contains the current
    // dish.
    const LandingPage page = {
        Popup::RecipeChallengePopupPath, "Heading[RecipeChallenge]",
        LocalisationUtils::GetLocalisedTextFromKey("Info[InAppEvents_EventDescription_RecipeChallenge]", {dish}),
        "Heading[RecipeChallenge]"};
    // A player exactly at the unlock level passes, since only a lower one is turned away. Until
    // unlockLevel is set it answers the largest int, so players below that get the level message
    // and not the challenge.
    if (insideLevel)
        DeepLinkingUtils::OpenInsideLevelPopup(page);
    else if (player.ReachedLevel() < unlockLevel())
        DeepLinkingUtils::OpenLevelTooLowPopup(page, unlockLevel());
    else if (!HomeServices::Current().IsFurnishing())
        openPopup();
    return true;
}
