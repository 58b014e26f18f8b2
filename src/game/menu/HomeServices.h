#pragma once
#include "game/menu/PlayerAttention.h"
#include "game/menu/medallions/MedallionControllerSettings.h"
#include "game/menu/medallions/MedallionRow.h"
#include "game/menu/pages/MenuPages.h"
#include "game/menu/services/IClanNotices.h"
#include "game/menu/services/ICollectShopEvent.h"
#include "game/menu/services/IDailyDish.h"
#include "game/menu/services/IDailyReward.h"
#include "game/menu/services/IEndOfContentAtHome.h"
#include "game/menu/services/IFTUEState.h"
#include "game/menu/services/IFurnishingMode.h"
#include "game/menu/services/IGiveawayReminder.h"
#include "game/menu/services/IHomeListener.h"
#include "game/menu/services/IHomeMascot.h"
#include "game/menu/services/IHomeSales.h"
#include "game/menu/services/IMiniGameRewards.h"
#include "game/menu/services/IProductPlacements.h"
#include "game/menu/services/IPromotedGames.h"
#include "game/menu/services/ISeasonalKitchen.h"
#include "game/menu/steps/HomeSteps.h"
#include "game/settings/targeting/InterstitialsSegmentModel.h"

class AbstractPopupController;
class IHomeScreenContext;

// What features put on the home screen, and what it asks of them.  A feature adds its rows and fills its slots in its
// start-up step; the home screen works with any of them missing.  game/home/README.md has examples.
struct HomeServices : Tracked {
    static HomeServices& Current();  // of the running game

    // ---- The open tables, read on each entry into the main menu ----
    HomeSteps steps;
    std::vector<MedallionRow> medallions;
    MedallionControllerSettings medallionSettings;
    MenuPages pages;
    std::vector<Ref<IHomeListener>> listeners;

    Ref<IHomeScreenContext> screen;       // while it exists
    PlayerAttention attention;            // ask it before the game says something by itself
    PlayerAttention::Token runningSteps;  // while home runs its steps, which do not wait for each other

    // ---- Single features ----
    Ref<IFTUEState> firstTimeUser;
    Ref<IHomeMascot> mascot;
    Ref<IFurnishingMode> furnishing;
    Ref<IEndOfContentAtHome> league;
    Ref<IDailyDish> dailyDish;
    Ref<IDailyReward> dailyReward;
    Ref<IHomeSales> sales;
    Ref<ISeasonalKitchen> seasonalKitchen;
    Ref<IProductPlacements> productPlacements;
    Ref<IPromotedGames> promotedGames;
    Ref<IMiniGameRewards> miniGames;
    Ref<IClanNotices> clanNotices;
    Ref<IGiveawayReminder> giveaway;  // while the player takes part in one
    std::function<std::vector<Ref<ICollectShopEvent>>()> availableCollectShopEvents = [] {
        return std::vector<Ref<ICollectShopEvent>>();
    };
    using CreatePopup = std::function<Ref<AbstractPopupController>()>;  // set up, but not launched
    CreatePopup createSettingsPopup, createProfilePopup;
    std::function<std::shared_ptr<Flow>(InterstitialBreaks)> makeAdFlow;  // null: this player sees no such ads
    bool SuppressInterstitialsOnce = false;   // the next ad that the home screen would show is left out
    std::function<void()> reconnect = [] {};  // logs in once more, when the start had to do without the server
    std::function<void(SceneObject&)> addFeaturedDishObject = [](SceneObject&) {};  // a backdrop's place for that dish

    // ---- Questions that have an answer even if the slot is empty ----
    FTUEState RefreshFTUEState() const;
    bool IsFurnishing() const { return furnishing && furnishing->Mode() != CustomizationMode::eNone; }
    bool IsShowingDialogue() const { return mascot && mascot->IsShowingDialogue(); }
    bool IsPerformingDailyEventCeremony() const { return dailyDish && dailyDish->IsEventEndCeremonyInProgress(); }
    std::optional<IEndOfContentAtHome::State> League() const { return league ? league->LeagueState() : std::nullopt; }
    bool IsLeagueShowing() const;
    bool TakesPresses() const;    // a medallion asks before it opens anything
    static void PlayOnceReady();  // for the "Play" of a popup that has closed

    void Tell(void (IHomeListener::*happened)()) const;  // a listener that throws is logged, and stops no other
};
