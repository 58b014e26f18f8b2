/*
 * Plays many types of events against OtherServer, from the first popup to the last prize. A test
 * serves one description, walks through the popups, brings the event forward by adding points or
 * calling its methods, and compares the coins. At the end it compares told, so an extra popup, a
 * missing one or another order of outcomes shows there. OtherLeagues adds a ranking with prizes
 * that do not depend on the exact place; OtherEvents adds the way back to the home scene.
 */
#include "OtherServer.h"

#include "clans/ClanEventPhone.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/events/bingo/BingoEvent.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/clans/CollaborativeTeamEvent.h"
#include "game/events/clans/CompetitiveTeamEvent.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/endofcontent/EndOfContentGMCEvent.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/giveaway/GiveawayProgressionEvent.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/race/CompetitiveRaceEvent.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/events/sidemap/SideMapEventController.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/hub/MetaGameHandler.h"

namespace {
// Ranks its players.  All get a prize, and one more for their place, whichever the server has come to by the end.
struct OtherLeagues : OtherServer {
    // A league has 30 players and the goal is place 99 or better, so whoever takes part reaches
    // it. Together with the 70 coins for all that makes the 570 that several tests take.
    static Json League(const char* groups = "Players") {
        return {{"league", {{"groups", groups}, {"players", 30}, {"leastPerDay", 20}, {"mostPerDay", 260}}},
                {"components",
                 {{"goals", {Goal("Ranked", "<=", 99)}},
                  {"rewards", {Coins("All", 70), Coins("Place", 500, {"Ranked"})}}}}};
    }
    // With isExact the count goes in as it is; without it an event may multiply, as the clan
    // leagues make 9 of one won level. The default lies far above the 260 of mostPerDay.
    void Wins(GmcEventCollectibleType points, int count = 100'000) {
        event->TryAddCollectibles(points, count, {.isExact = true});
    }
};

struct OtherEvents : OtherServer {
    void ComesHome() {
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
        // The change of scenes has to be under way first, since the phone may already be at home
        // and ComesTo could be content with the old scene.
        phone.Until("home", [] { return Project().TransitionService->IsTransitioning(); });
        ASSERT_TRUE(phone.ComesTo("MainMenuScene"));
    }
};
}

TEST_F(OtherLeagues, OfFirstTries) {
    Json described = League();
    // The key is in small letters and has to be found all the same, with 7 points for a first try.
    described["customPayload"] = {{"collectableitemspertry", {7}}};
    Serve<FirstTryCompletionEvent>(described);
    EXPECT_EQ(event.As<FirstTryCompletionEvent>()->PointsFor(LevelSelectionUI::Default, 1), 7);
    // This popup comes by itself and then again from the medallion, so told begins with the same
    // line twice.
    Sees("BaseEventStartPopup");
    Closes();
    SeesMedallion("MedallionImageActiveRel", "m");
    TapsMedallion();
    Sees("BaseEventStartPopup");
    Closes();
    Wins(GmcEventCollectibleType::FirstTryCompletionPoints);
    Sees("FirstTryCompletionEventMainPopup");
    Closes();
    End();
    Sees("FirstTryCompletionEventMainPopup");
    SeesMedallion("MedallionImageCompleteRel", "openLabelRel");
    Takes(570);
    EXPECT_EQ(told, "Medallion/StartPopup: PopupClosed\n"
                    "Medallion/StartPopup: PopupClosed\n"
                    "Medallion: PopupClosed\n"
                    "Medallion: ClaimButtonPressed\n");
}

TEST_F(OtherLeagues, OfHotStreaks) {
    Json described = League();
    described["customPayload"] = {{"winstreakmultipliertiers", {5, 10}}};
    Serve<HotStreakEvent>(described);
    Sees("HotStreakEventStartPopup");
    Closes();
    SeesMedallion("medallionActiveRel", "m");
    Wins(GmcEventCollectibleType::HotStreakCollectibles);
    Sees("HotStreakEventPopup");
    Closes();
    End();
    Sees("HotStreakEventPopup");
    Takes(570);
    // The medallion is looked at but not tapped in this test, and no context speaks of it.
    EXPECT_EQ(told, "StartPopup/StartPopup: PopupClosed\n"
                    "MainPopup: PopupClosed\n"
                    "EndPopup: RewardClaimed\n");
}

TEST_F(OtherLeagues, OfClans) {
    Json described = League("Everybody");
    described["view"] = {{"trophiesPerLevelWinRelData", 9}};
    Serve<CompetitiveTeamEvent>(described);
    // Without a clan the medallion has a message where the time would be, and a tap leads to the
    // popup for players without a team. The start popup comes after the player has joined.
    SeesMedallion("medallionActiveImageRel", "teamEventMessagingMedallionLabelRel");
    TapsMedallion();
    Sees("TeamEventMessagingForNonTeamMembersPopup");
    Closes();
    Await(JoinOpenClan(server));
    Sees("BaseEventStartPopup");
    Closes();
    event->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 1);
    EXPECT_EQ(event->Collected(), 9);
    Wins(GmcEventCollectibleType::LevelWon);
    Sees("CompetitiveTeamEventMainPopup");
    Closes();
    LooksAtTheNextLevel();
    End();
    Sees("CompetitiveTeamEventMainPopup");
    SeesMedallion("medallionCompleteImageRel", "openLabelRel");
    Takes(570);
    EXPECT_EQ(told, "Medallion/TeamEventMessagingForNonTeamMembersPopup: PopupClosed\n"
                    "Medallion/StartPopup: PopupClosed\n"
                    "Medallion/MainPopup: PopupClosed\n"
                    "Medallion/MainPopup: ClaimButtonPressed\n");
}

TEST_F(OtherLeagues, OfOneClanWithChests) {
    Json described = League("Clan");
    described["view"] = {{"progressPerLevel", 9}};
    for (int chest = 1; chest <= 3; ++chest) {
        Json goal = Goal(fmt::format("Stars{}", chest), ">=", 0);
        // This refers into goal, so the rule is changed in place and has to be finished before
        // goal goes into the list. With a multiplier of 0 the offset decides: the chests need 10,
        // 20 and 30 points.
        Json& rule = goal["data"]["rules"][0];
        rule["formula-type"] = "formula-collaborative-goal-v1";
        rule["values"] = {{{"id", "stars_multiplier"}, {"value", 0}}, {{"id", "stars_offset"}, {"value", 10 * chest}}};
        described["components"]["goals"].push_back(goal);
        described["components"]["rewards"].push_back(
            Coins(fmt::format("Chest{}", chest), 10, {fmt::format("Stars{}", chest)}));
    }
    Serve<CollaborativeTeamEvent>(described);
    Sees("CollaborativeTeamEventJoinPopup");
    Closes();
    SeesMedallion("medallionActiveImageRel", "");
    TapsMedallion();
    Sees("CollaborativeTeamEventJoinPopup");
    Closes();
    Await(JoinOpenClan(server));
    Sees("CollaborativeTeamEventStartPopup");
    Closes();
    event->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 1);
    EXPECT_EQ(event->Collected(), 9);
    // The 9 points of the level and this exact 1 make the 10 that the first chest needs.
    event->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 1, {.isExact = true});
    phone.Until("a chest", [&] { return !event.As<CollaborativeTeamEvent>()->ClaimablePrizes().empty(); });
    phone.Wait(0.1f);
    SeesMedallion("medallionCompleteImageRel", "Open");
    TapsMedallion();
    Sees("CollaborativeTeamEventMainPopup");
    Closes();
    Wins(GmcEventCollectibleType::LevelWon);
    Sees("CollaborativeTeamEventMainPopup");
    // Three chests of 10 coins and 500 for the place; the 70 of "All" is not part of this sum.
    Takes(530);
    EXPECT_EQ(told, "Medallion/StartPopup: PopupClosed\n"
                    "Medallion/StartPopup: PopupClosed\n"
                    "Medallion/StartPopup: PopupClosed\n"
                    "Medallion/MainPopup: PopupClosed\n"
                    "Medallion/MainPopup: ClaimButtonPressed\n");
}

TEST_F(OtherLeagues, OfChefs) {
    TestUtils::BeginEndOfContentEvent();
    Serve<EndOfContentGMCEvent>(League(), {{"EocEventDataRel", {{"EASYLEVELS", {12, 13, 14, 15}}}}});
    event.As<EndOfContentGMCEvent>()->AddProgress(100'000);
    // The event is ended only once it is Active, so that there is a league whose end can be shown.
    phone.Until("the league", [&] { return event->IsInState(EventStates::Active); });
    End();
    Sees("EndOfContentLeaderboardPopup");
    Takes(570);
    EXPECT_EQ(told, "AutoOpenedLeagueEndedWhileOnMainMenu: ClaimButtonPressed\n");
}

TEST_F(OtherLeagues, OfRacers) {
    Json described = League();
    // There is a single race to 2 points. The two points below finish it, and as no other race may
    // follow, the end popup comes next.
    described["view"] = {{"MaxNumberOfRacesRel", 1}, {"RaceGoalRel", 2}};
    // The game has to fill {levels} too; a brace that is left over fails in Inspect.
    described["texts"] = {{"raceDescLabelRel", "Win {levels} levels!"}};
    described["components"]["goals"][0]["data"]["rules"][0]["type"] = "leaderboard-position";
    Serve<CompetitiveRaceEvent>(described);
    Sees("CompetitiveRaceStartPopup");
    // Counted before the race starts, because the 70 coins of "All" are paid at that moment. So
    // the claim at the end brings 500 and not 570.
    const int coins = CoinsOwned();
    phone.Press("StartRaceButton");
    Sees("CompetitiveRaceEventMainPopup");
    EXPECT_EQ(CoinsOwned(), coins + 70) << "everybody begins with a gift";
    Closes();
    SeesMedallion("MedallionRaceActiveImageRel", "m");
    TapsMedallion();
    Sees("CompetitiveRaceEventMainPopup");
    Closes();
    Wins(GmcEventCollectibleType::CompetitiveRacePoints, 2);
    Sees("CompetitiveRaceEventMainPopup");
    SeesMedallion("MedallionChestGoldImageRel", "endedLabelRel");
    phone.Press("RaceClaimButton");
    Takes(500);
    Sees("CompetitiveRaceEventEndPopup");
    Closes();
    EXPECT_EQ(told, "Medallion/StartPopup: PopupClosed\n"
                    "RaceStarted/MainPopup: PopupClosed\n"
                    "MedallionTapped/MainPopup: PopupClosed\n"
                    "RaceComplete/MainPopup: RewardsClaimed\n"
                    "EventComplete/EndPopup: PopupClosed\n");
}

TEST_F(OtherEvents, OfferAChain) {
    // "Then" stands first in the list but depends on the goal "Second", so "First", which has no
    // goal, is sold before it: 70 coins, then 30 more.
    Serve<ChainOfferEvent>({{"view", {{"AutomaticPopupCooldown", 86400}}},
                            {"components",
                             {{"goals", {Goal("Second", "=", 2, "collectable-item")}},
                              {"rewards", {Coins("Then", 30, {"Second"}), Coins("First", 70)}}}}});
    Sees("ChainOfferEventPopup");
    Closes();
    SeesMedallion("medallionActiveRel", "m");
    TapsMedallion();
    Sees("ChainOfferEventPopup");
    const int coins = CoinsOwned();
    event.As<ChainOfferEvent>()->BuyOffer();
    EXPECT_EQ(CoinsOwned(), coins + 70);
    phone.Wait(3);
    event.As<ChainOfferEvent>()->BuyOffer();
    EXPECT_EQ(CoinsOwned(), coins + 100);
    // The second purchase was the last of the chain, so the event completes without a call of End.
    Sees("BaseEventEndPopup");
    Closes();
    EXPECT_EQ(told, "HomeScreenAutoPopup: Popup_Closed\n"
                    "MedallionTapped: Tiers_Claimed\n"
                    "EventComplete/EndPopup: PopupClosed\n");
}

TEST_F(OtherEvents, FillATrack) {
    Serve<RewardTrackEvent>({{"view", {{"ObjectiveTypeRel", "CollectBlueTokens"}}},
                             {"components", {{"goals", {Goal("Tier", ">=", 5)}}, {"rewards", {Coins("All", 70)}}}}});
    Sees("RewardTrackEventPopup");
    Closes();
    SeesMedallion("MedallionImageRel", "m");
    TapsMedallion();
    Sees("RewardTrackEventPopup");
    Closes();
    // Five meets the goal of the one tier. The progress is handed over without a level, and the
    // prize is shown on the way home.
    event.As<RewardTrackEvent>()->SubmitObjectiveProgress(5);
    const int coins = CoinsOwned();
    ComesHome();
    Sees("RewardTrackEventRewardHamperPopup");
    EXPECT_EQ(CoinsOwned(), coins + 70);
    // The 70 coins were there as soon as the hamper appeared, so opening it must not add to them.
    Takes(0);
    Sees("RewardTrackEventPopup");
    Closes();
    EXPECT_EQ(told, "MainPopup/EventStartedAutoPopup: PopupClosed\n"
                    "MainPopup/Medallion: PopupClosed\n"
                    "MainPopup/EventCompletedAutoPopup: PopupClosed\n");
}

TEST_F(OtherEvents, SellForStickers) {
    // The player begins with 3 and the item costs 3, so one purchase uses up the currency, and the
    // end popup follows the hamper.
    const Json item = {{"itemid", "Coin"}, {"quantity", 70}, {"price", 3}},
               packs = {{{"packlevelsegmentation", 0}, {"packitems", {item}}, {"rewarditems", {item}}}};
    Serve<CollectShopEvent>({{"customPayload", {{"initialcurrencyamount", 3}, {"shopitempacks", packs}}}});
    Sees("BaseEventStartPopup");
    Closes();
    Sees("CollectShopEventPopup");
    Closes();
    SeesMedallion("MedallionImageRel", "m");
    TapsMedallion();
    Sees("CollectShopEventPopup");
    Popup()->Object().Find("buy")->Get<Button>()->Press();
    Sees("BaseEventRewardHamperPopup");
    Takes(70);
    Sees("BaseEventEndPopup");
    Closes();
    EXPECT_EQ(told, "CollectEvent_MainMenuButton/StartPopup: PopupClosed\n"
                    "CollectEvent_EventStartedPopup: \n"
                    "CollectEvent_MainMenuButton: \n"
                    "OnRewardHamperOpened: PopupClosed\n");
}

TEST_F(OtherEvents, PlayBingo) {
    const Json rules = {{"segmentid", "all"},
                        {"bingoplaycost", 8},
                        {"amounttocall", 1},
                        {"highestbingonumber", 60},
                        {"configuration", {{{"pattern", "OO"}, {"prize", {{"itemid", "Coin"}, {"quantity", 70}}}}}}};
    Serve<BingoEvent>(
        {{"customPayload", {{"segmentations", {rules}}}}, {"texts", {{"BingoHomePromptRel", "Bake for {price}"}}}});
    Sees("BingoEventStartPopup");
    EXPECT_EQ(phone.TextOf("BingoEventStartPopup title"), "BingoEventTitleRel");
    Closes();
    SeesMedallion("MedallionImageRel", "m");
    TapsMedallion();
    Sees("BingoEventPopup");
    // The 8 is bingoplaycost, put where the text has {price}.
    EXPECT_EQ(phone.TextOf("BingoEventPopup bakeButtonLabel"), "Bake for 8");
    EXPECT_FALSE(Popup()->Object().Find("bakeCostLabel")->IsActive()) << "the button says it already";
    Closes();
    LooksAtTheNextLevel();
    // Marks the numbers of the board as collected, which completes the pattern without baking. It
    // comes before the tap, so that the popup opens with the prize to be claimed.
    event->GetSavedDataOfType<BingoEventSaveData>().CollectedNumbers = event.As<BingoEvent>()->GetBoard();
    TapsMedallion();
    Sees("BingoEventPopup");
    const int coins = CoinsOwned();
    phone.Press("BingoPrizeButton");
    // The prize button itself pays; the claim button after it leads to the end.
    EXPECT_EQ(CoinsOwned(), coins + 70);
    phone.Press("BingoClaimButton");
    Sees("BaseEventEndPopup");
    Closes();
    EXPECT_EQ(told, "Medallion/StartPopup: PopupClosed\n"
                    "BingoEvent_MainMenuButton: Closed\n"
                    "Medallion/EndPopup: PopupClosed\n");
}

TEST_F(OtherEvents, DoubleWhatAnotherBrings) {
    Serve<ChainOfferEvent>(
        {{"view", {{"AutomaticPopupCooldown", 86400}}}, {"components", {{"rewards", {Coins("First", 70)}}}}});
    Sees("ChainOfferEventPopup");
    Closes();
    // Forgets what the chain offer has told, so that the comparison below is about the double
    // reward alone.
    told = "";
    Serve<DoubleCollectableEvent>({{"view",
                                    {{"targetEventRelData", "ChainOfferEvent"},
                                     {"rewardCoefficientRelData", 250},
                                     {"announcingTimePeriodRelData", 1200},
                                     {"eventEndedVisibilityThresholdData", 3600}}}});
    SeesMedallion("medallionInactiveImageRel", "Starts in");
    phone.Until("its begin", [&] {
        // The announcement takes 1200 seconds from StartTime, so a start that lies 20 minutes back
        // makes the event active.
        event->StartTime = event->Now() - 20min;  // again and again: the server's answers set it back
        return event->IsInState(EventStates::Active);
    });
    Sees("DoubleCollectableEventMainPopup");
    Closes();
    SeesMedallion("medallionActiveImageRel", "m");
    // 3 times 2.5 is 7.5, which is rounded up to 8.
    EXPECT_EQ(event.As<DoubleCollectableEvent>()->GetMultipliedRewardValue(3), 8);
    End();
    Sees("BaseEventEndPopup");
    Closes();
    EXPECT_EQ(told, "Medallion/MainPopup: PopupClosed\n"
                    "Medallion/EndPopup: PopupClosed\n");
}

TEST_F(OtherEvents, DrawPrizes) {
    // One won level is enough for the ticket goal. The country of the machine is put into the list
    // of regions, so the test does not depend on where it runs.
    Serve<GiveawayProgressionEvent>({{"giveaway", true},
                                     {"view",
                                      {{"MaxNumberOfTicketsRel", 2},
                                       {"TicketGoalRel", 1},
                                       {"EventWhitelistedRegionsRel", LocalisationUtils::GetCountryCode() + ","}}}});
    Sees("GiveawayProgressionEventPopup");
    Closes();
    SeesMedallion("EventPopupTicketImageRel", "m");
    Await(event.As<GiveawayProgressionEvent>()->RequestRegistrationAsync(
        {.texts = {"Ann", "ann@example.com", "ann@example.com"}}));
    // The registration was sent without the form; the state shows that the entry has been taken.
    phone.Until("the entry", [&] { return event->IsInState(EventStates::Participant); });
    TapsMedallion();
    Sees("GiveawayProgressionEventPopup");
    Closes();
    LooksAtTheNextLevel();
    event.As<GiveawayProgressionEvent>()->LevelWon(GameProgressionMode::Standard);
    Sees("GiveawayProgressionEventPopup");
    Closes();
    End();
    Sees("GiveawayProgressionEventPopup");
    Closes();
    phone.Wait(3);  // it says goodbye once
    const Ref<AbstractPopupController> other = RunningGame::CurrentPopup();
    // It is fine if there is no popup. The name after the check is read only when the check fails,
    // and then other is set.
    EXPECT_FALSE(other && other->Object().name.starts_with("Giveaway")) << other->Object().name;
    EXPECT_EQ(told, "GiveawayProgressionEventStartPopup: PopupClosed\n"
                    "GiveawayProgressionEventMainPopup: PopupClosed\n"
                    "GiveawayProgressionEventCompletedPopup: PopupClosed\n"
                    "GiveawayProgressionEventEndedPopup: PopupClosed\n");
}

TEST_F(OtherEvents, LeadToAnotherMap) {
    const UnencryptedFileSystem levels("server/content/events/side-map/levels");
    const Json level = ParseJson(*levels.LoadFile("Hammock.json"));
    // The map has one level and one reward without goals, so winning that level pays the 70 coins
    // and completes the event without a call of End.
    Serve<SideMapEvent>(
        {{"view", {{"InitialLivesDataRel", 3}, {"LivesSoftMaxDataRel", 3}, {"LivesRegenerationPeriodDataRel", 1800}}},
         {"components", {{"rewards", {Coins("All", 70)}}}}},
        {{"SideMapDataRel", {{"LEVELS", {level}}, {"sidemapenvironments", Json::object()}}}});
    SeesMedallion("MedallionImageActiveRel", "m");
    TapsMedallion();
    auto& map = Made<SideMapEventController>();
    // The map can be there before its home is, so home is checked for null before it is asked
    // whether it rests.
    phone.Until("the map", [&] { return map.IsOnMap() && map.home && map.home->IsAtRest(); });
    EXPECT_EQ(event.As<SideMapEvent>()->Lives(), 3);
    phone.Press("PlayButton");
    Sees("LevelSelectPopup");
    phone.Press("LevelSelectPlayButton");
    phone.Until("the level", [&] { return phone.IsSettled(); });
    LevelCheats::Win();
    Takes(70);
    Sees("BaseEventEndPopup");
    Closes();
    EXPECT_EQ(told, "home_screen_medallion: side_map_entered\n"
                    "Medallion/EndPopup: PopupClosed\n");
}
