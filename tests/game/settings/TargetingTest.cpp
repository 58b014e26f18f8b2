// Both rule engines, asked about the same players.
#include "game/RunningGame.h"
#include "game/level/LevelServices.h"
#include "game/records/TimeSpan.h"
#include "game/settings/targeting/InterstitialsSegmentModel.h"
#include "game/settings/targeting/JsonRules.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/shop/offers/OffersSettingsModel.h"

namespace {
// Puts the braces round the members, so a test writes just the rules it cares about. A member that
// the record doesn't know fails the test and prints its path; a misspelt rule would otherwise
// restrict nothing and let a case pass for the wrong reason.
ValidationCriteria RulesOf(const std::string& members) {
    ValidationCriteria rules;
    FromJson(ParseJson("{" + members + "}"), rules,
             {.unknown = [](const std::string& path) { ADD_FAILURE() << path; }});
    return rules;
}

// The tests change facts and now, and then put the same rules to the engines through the Fits
// helpers. FitsRecord checks the parsed record, FitsConverted turns that record into a criterion
// first, and FitsJson builds the criterion straight from the JSON.
struct Targeting : testing::Test {
    struct Case {
        std::string members;
        bool fits;
    };

    Targeting() {
        // The clocks read the member now at the time of the call, so a test moves time by changing
        // that one number.
        facts.now = [this] { return now; };
        facts.dateTimeNow = [this] { return DateTime::FromEpochSeconds(now); };
        targeting.IsInitialised = true;
    }
    // Take hands out what was logged and empties it. A test that provokes a log line must
    // therefore take it itself, or it fails here at its end.
    void TearDown() override { EXPECT_EQ(logged.Take(), ""); }

    // Gives every fact that the shared cases use a value that can be told from its neighbours. The
    // answers that depend on an argument return 99 for any argument but the expected one, so an
    // engine that passes on the wrong window or count fails its case.
    void BecomeARegular() {
        facts.appVersion = {1, 5, 0};
        facts.storeVendor = StoreVendor::GooglePlay;
        facts.deviceRegion = "AT";
        facts.playerGmId = Always("p1");
        facts.clanId = Always("cooks");
        facts.level = Always(35);
        // With level 35 this leaves 50 - 35 = 15 levels, the number that the LevelsFromEoC bounds
        // are tested with.
        facts.endOfContentBarrier = Always(50);
        facts.sessionNumber = Always(8);
        // One second short of four days: 345599 / 86400 gives 3 whole days. An engine that rounded
        // up would see 4 and fail the DaysSinceInstall bounds.
        facts.firstBootDate = Always(now - 4 * 86400 + 1);
        facts.isSpender = facts.hasActiveSale = Always(true);
        facts.lastPurchaseDate = Always(now - 600);
        // The last numbers add up to 10 over all time, but to 6 within the last day, because the
        // first purchase lies at second 1000. PurchaseBehaviour tells its windows apart by this.
        facts.purchaseHistory = Always(std::vector<IPlayerFacts::Purchase>{{"small", 1000, 4}, {"big", now - 600, 6}});
        facts.lastProductPurchased = Always("big");
        facts.hasPurchased = [](const std::string& id) { return id == "small" || id == "big"; };
        facts.highestPurchaseValue = [](int, int last) { return last == 2 ? 4.99 : 99; };
        facts.averagePurchaseValue = [](int seconds, int) { return seconds == 60 ? 3 : 99; };
        facts.purchaseCount = [](int seconds) { return seconds == 60 ? 2 : 99; };
        facts.hasRejectedOffer = [](const std::string& id) { return id == "spring"; };
        // One time long ago, one exactly a day old, one now and one a second ahead. A window of
        // one day that includes its edge holds three of them, and one from second 1000 on holds
        // all four.
        facts.rewardedAdTimes = facts.levelCompletionTimes =
            Always(std::vector<std::int64_t>{1000, now - 86400, now, now + 1});
        facts.saleViews = Always(std::vector<IPlayerFacts::SaleView>{{"a", 1000}, {"a", now}, {"b", now}});
    }
    // Takes a new PlayerTargeting for each question. The shared one keeps a snapshot of the facts,
    // and a case could then be answered with what an earlier one had read.
    bool FitsRecord(const std::string& members) {
        PlayerTargeting fresh(facts);
        fresh.IsInitialised = true;
        return fresh.IsValid(RulesOf(members), true);
    }
    bool FitsConverted(const std::string& members) {
        return ValidationCriteriaFactory(facts).Create(RulesOf(members))->IsMet();
    }
    bool FitsJson(const std::string& members) {
        return JsonValidationCriteriaFactory(facts).Create(ParseJson("{" + members + "}"))->IsMet();
    }
    // Holds the record and its converted form to the same expected answer. The members are printed
    // on failure, since the line number is the same for all cases.
    void ExpectOfBoth(const std::vector<Case>& cases) {
        for (const auto& [members, fits] : cases) {
            EXPECT_EQ(FitsRecord(members), fits) << members;
            EXPECT_EQ(FitsConverted(members), fits) << members;
        }
    }
    void ExpectOfJson(const std::vector<Case>& cases) {
        for (const auto& [members, fits] : cases) EXPECT_EQ(FitsJson(members), fits) << members;
    }

    LoggedLines logged;
    std::int64_t now = 2'000'000;
    // Must stay above targeting, which is built from it. Facts that a test replaces later still
    // reach targeting, so the two have to live equally long.
    IPlayerFacts facts;
    PlayerTargeting targeting{facts};
};
}

TEST_F(Targeting, BoundsAreInclusiveAndEachReadsItsOwnFact) {
    BecomeARegular();
    // Each item has a quantity of its own, so a rule that counts the wrong item gives a wrong
    // answer instead of passing by luck.
    std::map<std::string, int> items = {{"Coin", 100},
                                        {"Heart", 2},
                                        {"InGameBoostDamageCell", 11},
                                        {"InGameBoostDamageColumn", 12},
                                        {"InGameBoostDamageRow", 13},
                                        {"InGameBoostShuffle", 14},
                                        {"PreGameBoostLineBomb", 21},
                                        {"PreGameBoostAreaBomb", 22},
                                        {"PreGameBoostColorBomb", 23}};
    // Asking for an id that isn't in the table throws, where a lookup with a default of zero would
    // hide a wrong item name.
    facts.itemQuantity = [&](const std::string& item) { return items.at(item); };
    // The value that each pair of Min and Max rules must see. This table also fixes which item a
    // boost rule counts: IngameBoostsHammer expects 11, the quantity of InGameBoostDamageCell.
    std::map<std::string, int> values = {{"Sessions", 8},
                                         {"LevelReached", 35},
                                         {"LevelsFromEoC", 15},
                                         {"DaysSinceInstall", 3},
                                         {"TimeSinceLastPurchase", 600},
                                         {"Coins", 100},
                                         {"Lives", 2},
                                         {"IngameBoostsHammer", 11},
                                         {"IngameBoostsPeeler", 12},
                                         {"IngameBoostsKnife", 13},
                                         {"IngameBoostsWhisk", 14},
                                         {"PregameBoostsRocket", 21},
                                         {"PregameBoostsBomb", 22},
                                         {"PregameBoostsChilli", 23}};
    for (const auto& [name, value] : values) {
        auto least = [&](int bound) { return fmt::format(R"("Min{}": {})", name, bound); };
        // The maximum for the knife is spelled with a capital G, MaxInGameBoostsKnife, while its
        // minimum is MinIngameBoostsKnife. Without the replacement the member would be unknown to
        // the record.
        auto most = [&](int bound) {
            return fmt::format(R"("Max{}": {})", Replaced(name, "gameBoostsKnife", "GameBoostsKnife"), bound);
        };
        // For LevelReached at 35 these are Min 35 and Max 35, which pass, and Min 36 and Max 34,
        // which fail. A negative maximum, here -7, sets no bound at all.
        std::vector<Case> cases = {{least(value), true},
                                   {least(value + 1), false},
                                   {most(value), true},
                                   {most(value - 1), false},
                                   {most(-7), true}};
        ExpectOfBoth(cases);
        ExpectOfJson(cases);
    }
}

// clang-format off
TEST_F(Targeting, BothEnginesAgreeAboutARegular) {
    // The cases below measure against this player at second 2000000. Where two stand on a line,
    // the left one passes and the right one shows the same kind of rule failing.
    BecomeARegular();
    // StartTime includes its own second and EndTime excludes it, yet the EndTime within
    // AdWatchBehaviour is inclusive: 999 misses the ad at 1000, and 1000 counts it. Store names
    // ignore case, regions don't. PurchaseCount needs its maximum: with the window alone, the
    // count of 2 fails. A TimeToLookBack of 0 switches its rule off. Two billion days are about
    // 1.7e14 seconds, so the window has to be computed in 64 bits.
    ExpectOfBoth({
        {"", true},
        {R"("VersionRange": "1.4-1.5")", true},            {R"("VersionRange": "1.5")", false},
        {R"("StoreVendors": ["x", "googleplay"])", true},  {R"("StoreVendors": ["Apple"])", false},
        {R"("StartTime": 2000000)", true},                 {R"("StartTime": 2000001)", false},
        {R"("EndTime": 2000001)", true},                   {R"("EndTime": 2000000)", false},
        {R"("MustBeSpender": true)", true},                {R"("MustBeNonSpender": true)", false},
        {R"("MustHaveSaleOn": true)", true},               {R"("MustNotHaveSaleOn": true)", false},
        {R"("MustBeInAnyClan": true)", true},              {R"("MustNotBeInAnyClan": true)", false},
        {R"("LastItemPurchased": "big")", true},           {R"("LastItemPurchased": "small")", false},
        {R"("DeviceRegionWhitelist": ["AT"])", true},      {R"("DeviceRegionWhitelist": ["at"])", false},
        {R"("DeviceRegionBlacklist": ["DE"])", true},      {R"("DeviceRegionBlacklist": ["AT"])", false},
        {R"("PlayerGmIdWhitelist": ["p1"])", true},        {R"("PlayerGmIdWhitelist": ["p2"])", false},
        {R"("PlayerGmIdBlacklist": ["p2"])", true},        {R"("PlayerGmIdBlacklist": ["p1"])", false},
        {R"("ClanIdWhitelist": ["cooks"])", true},         {R"("ClanIdWhitelist": ["x"])", false},
        {R"("ClanIdBlacklist": ["x"])", true},             {R"("ClanIdBlacklist": ["cooks"])", false},
        {R"("RequiredPurchases": ["big", "small"])", true}, {R"("RequiredPurchases": ["big", "x"])", false},
        {R"("ForbiddenPurchases": ["x"])", true},          {R"("ForbiddenPurchases": ["x", "big"])", false},
        {R"("ForbiddenRejectedOffers": ["x"])", true},     {R"("ForbiddenRejectedOffers": ["x", "spring"])", false},
        {R"("MinSecondsOnCurrentLevel": 99, "PlayOnsPurchased": {"TimeToLookBack": 1})", true},

        {R"("HighestPurchase": {"NumberOfLastPurchases": 2, "MinPurchaseValue": 4.99, "MaxPurchaseValue": 4.99})", true},
        {R"("HighestPurchase": {"NumberOfLastPurchases": 2, "MinPurchaseValue": 1})", false},
        {R"("AveragePurchase": {"TimeToLookBack": 60, "MaxPurchaseValue": 3})", true},
        {R"("AveragePurchase": {"TimeToLookBack": 60, "MinPurchaseValue": 4, "MaxPurchaseValue": 100})", false},
        {R"("AveragePurchase": {"TimeToLookBack": 0}, "PurchaseCount": {"TimeToLookBack": 0})", true},
        {R"("PurchaseCount": {"TimeToLookBack": 60, "MinCountValue": 2, "MaxCountValue": 2})", true},
        {R"("PurchaseCount": {"TimeToLookBack": 60})", false},

        {R"("AdWatchBehaviour": {"StartTime": 1000, "MinRewardAdsWatched": 3, "MaxRewardAdsWatched": 4})", true},
        {R"("AdWatchBehaviour": {"StartTime": 1000, "MaxRewardAdsWatched": 3})", false},
        {R"("AdWatchBehaviour": {"StartTime": 1, "EndTime": 999, "MaxRewardAdsWatched": 0})", true},
        {R"("AdWatchBehaviour": {"StartTime": 1, "EndTime": 1000, "MaxRewardAdsWatched": 0})", false},
        {R"("AdWatchBehaviour": {"EndTime": 5, "LastActiveDaysToCheck": 1, "MinRewardAdsWatched": 4})", true},
        {R"("LevelPlayBehaviour": {"LastActiveDaysToCheck": 1, "MinLevelsPlayed": 3, "MaxLevelsPlayed": 4})", true},
        {R"("LevelPlayBehaviour": {"LastActiveDaysToCheck": 1, "MinLevelsPlayed": 4})", false},
        {R"("LevelPlayBehaviour": {"LastActiveDaysToCheck": 2000000000, "MinLevelsPlayed": 4})", true},
        {R"("BrowsingBehaviours": {"Behaviours": [{"ProductId": "a", "MinTimesViewed": 3}]})", true},
        {R"("BrowsingBehaviours": {"Behaviours": [{"ProductId": "a", "StartTime": 0, "MinTimesViewed": 3}]})", false},
        {R"("BrowsingBehaviours": {"Behaviours": [{}, {"MaxTimesViewed": 3}]})", false},
        {R"("PurchaseBehaviour": {"MinPurchases": 9, "MaxPurchases": 10})", true},
        {R"("PurchaseBehaviour": {"MinPurchases": 10})", false},
        {R"("PurchaseBehaviour": {"MaxPurchases": 6})", false},
        {R"("PurchaseBehaviour": {"LastActiveDaysToCheck": 1, "MaxPurchases": 6})", true},
    });
}

TEST_F(Targeting, FeaturesThatHaveNotAnsweredCountAsNeverMet) {
    // No fact has been set here beyond the clocks. The player then counts as installed 0 days ago,
    // and a minimum time since the last purchase passes, since there was none. LevelPlayBehaviour
    // fails even with a maximum of 0, so a missing answer isn't the same as an empty list there.
    ExpectOfBoth({
        {R"("MustBeNonSpender": true, "MustNotHaveSaleOn": true, "MustNotBeInAnyClan": true)", true},
        {R"("MaxDaysSinceInstall": 0, "MinTimeSinceLastPurchase": 86400, "ForbiddenPurchases": ["big"])", true},
        {R"("ClanIdWhitelist": ["cooks"], "ClanIdBlacklist": [""], "PurchaseBehaviour": {"MinPurchases": 10})", true},
        {R"("MustBeSpender": true)", false}, {R"("MustHaveSaleOn": true)", false}, {R"("MustBeInAnyClan": true)", false},
        {R"("LastItemPurchased": "big")", false}, {R"("LevelPlayBehaviour": {"MaxLevelsPlayed": 0})", false},
    });
    // A win streak without an answer passes a maximum of 0. The tier, session, menu and gift rules
    // fail instead, however generous their bound is.
    ExpectOfJson({
        {R"("WinStreak": {"Max": 0})", true},
        {R"("HotStreakEvent": {"MaxTier": 9})", false},
        {R"("Session": {"MaxTimeSinceLastSession": "9"})", false},
        {R"("Session": {"MinTimeSinceLastSeenMainMenu": "0"})", false},
        {R"("WelcomeBackGift": {"MinTimeSinceLastGift": "0"})", false},
        {R"("RewardTrackEvent": {"WillLoseTier": true})", false},
        {R"("LastItemPurchased": "")", false},
    });
}

TEST_F(Targeting, JsonRulesKnowStreaksSessionsAndGifts) {
    auto daysAgo = [&](int days) { return facts.dateTimeNow() - days * 24h; };
    facts.winStreak = Always(2);
    facts.hotStreakTier = Always(3);
    facts.timeBetweenSessions = Always(36h);
    facts.lastTimeMainMenuSeen = Always(daysAgo(2));
    // The two dates serve different bounds. The minimum is measured from the second, 3 days ago,
    // so 3 passes and 7 fails; the maximum is measured from the first, 10 days ago, so 10 passes
    // and 7 fails.
    facts.welcomeBackGift = Always(IPlayerFacts::WelcomeBackGift{daysAgo(10), daysAgo(3)});
    // Progress and pending together reach the objective, 7 + 3 = 10, and WillLoseTier is then
    // true. The later case with 7 + 2 = 9 falls short and makes it false.
    facts.rewardTrackTier = Always(IPlayerFacts::RewardTrackTier{.objective = 10, .progress = 7, .pending = 3});
    // A colon in a name is the same path as a nested object, so both spellings must work. In time
    // spans "1.12:00" is a day and twelve hours, the 36 hours set above, and a bare "1" is a day.
    // A MaxTier of -1 is a real bound, unlike the negative maxima of the counted rules.
    ExpectOfJson({
        {R"("WinStreak": {"Min": 2, "Max": 2})", true},                  {R"("WinStreak:Min": 3)", false},
        {R"("HotStreakEvent": {"MinTier": 3, "MaxTier": 3})", true},     {R"("HotStreakEvent:MaxTier": -1)", false},
        {R"("Session:MinTimeSinceLastSession": "1.12:00")", true},       {R"("Session:MaxTimeSinceLastSession": "1")", false},
        {R"("Session:MaxTimeSinceLastSeenMainMenu": "2")", true},        {R"("Session:MinTimeSinceLastSeenMainMenu": "3")", false},
        {R"("WelcomeBackGift:MinTimeSinceLastGift": "3")", true},        {R"("WelcomeBackGift:MinTimeSinceLastGift": "7")", false},
        {R"("WelcomeBackGift:MaxTimeSinceLastGift": "10")", true},       {R"("WelcomeBackGift:MaxTimeSinceLastGift": "7")", false},
        {R"("RewardTrackEvent:WillLoseTier": true)", true},              {R"("RewardTrackEvent:WillLoseTier": false)", false},
    });
    // Without a second date the minimum falls back to the first one, so 7 days now pass.
    facts.welcomeBackGift = Always(IPlayerFacts::WelcomeBackGift{daysAgo(10), {}});
    facts.rewardTrackTier = Always(IPlayerFacts::RewardTrackTier{.objective = 10, .progress = 7, .pending = 2});
    ExpectOfJson({{R"("WelcomeBackGift:MinTimeSinceLastGift": "7")", true}, {R"("RewardTrackEvent:WillLoseTier": true)", false}});
}
// clang-format on

TEST_F(Targeting, TheEnginesDifferOnPurpose) {
    BecomeARegular();
    facts.endOfContentBarrier = Always(std::nullopt);
    facts.lastPurchaseDate = Always(now);
    // Each case names the record's answer, and the converted criterion must give the opposite.
    // Whoever makes the engines agree on one of these changes which players existing rules reach,
    // and has to decide that here. The last purchase was made this very second, so 60 seconds have
    // not passed for the record.
    for (const auto& [members, fitsRecord] :
         std::vector<Case>{{R"("StoreVendors": [])", true},
                           {R"("MinLevelsFromEoC": 2147483647)", true},
                           {R"("MinTimeSinceLastPurchase": 60)", false},
                           {R"("PurchaseBehaviour": {"MaxPurchases": 0})", false}}) {
        EXPECT_EQ(FitsRecord(members), fitsRecord) << members;
        EXPECT_EQ(FitsConverted(members), !fitsRecord) << members;
    }
}

TEST_F(Targeting, TheContentCheckRefusesJsonRulesThatTheGameOnlyCopesWith) {
    struct Odd {
        const char* members;
        bool fits;
        const char* complaint;
    };
    // The game ignores names it doesn't know, but a known rule with a value of the wrong kind is
    // not met. Arrays are flattened to paths with an index, hence StoreVendors:0. 2147483648 is
    // one more than an int can hold.
    for (auto [members, fits, complaint] :
         std::vector<Odd>{{R"("minSessions": 9)", true, R"("minSessions" is unknown)"},
                          {R"("StoreVendors": ["Apple"])", true, R"("StoreVendors:0" is unknown)"},
                          {R"("StoreVendors": [])", false, "wrong kind"},
                          {R"("StartTime": 3)", false, "wrong kind"},
                          {R"("MinSessions": 1.0)", false, "wrong kind"},
                          {R"("WinStreak:Max": 9, "WinStreak": {"Max": {}})", false, "wrong kind"},
                          {R"("WinStreak:Min": 9, "WinStreak": {"Min": 9})", true, "Key duplication: WinStreak:Min"},
                          {R"("MinSessions": 9, "MinCoins": 2147483648)", true, "can't be read"}}) {
        EXPECT_EQ(FitsJson(members), fits) << members;
        // The doubled braces come out as single ones, so the members are wrapped into an object
        // just as FitsJson does it.
        auto complaints = ComplaintsAboutJsonRules(ParseJson(fmt::format("{{{}}}", members)));
        ASSERT_EQ(complaints.size(), 1u) << members;
        EXPECT_TRUE(complaints[0].contains(complaint)) << complaints[0];
        // A value that can't be read is the one case that also leaves a line in the log. Taking
        // the lines here keeps them from the next case and from TearDown.
        EXPECT_EQ(logged.Take().empty(), !complaints[0].contains("can't be read")) << members;
    }
    for (const char* sound : {"null", "{}", R"({"MinCoins": null, "VersionRange": "1.2.0-2.0.0"})"})
        EXPECT_TRUE(ComplaintsAboutJsonRules(ParseJson(sound)).empty()) << sound;
}

TEST_F(Targeting, ReadsTimeSpans) {
    // A number alone means days, so "5" is 120 hours. With a sign in front, the whole span is
    // negative, including the part after the dot.
    std::map<std::string, Duration> spans = {{"5", 120h}, {" 1:30", 90min}, {"-1.02:03:04.5", -(26h + 3min + 4500ms)}};
    for (const auto& [text, span] : spans) EXPECT_EQ(TimeSpan::TryParse(text), span) << text;
    // Days with a dot need hours and minutes after them, hours stop at 23 and minutes at 59, and
    // the sign may stand just once, at the front.
    for (const char* text : {"", "1.5", "24:00", "1:60", "1:2:3:4", "0:0:0.", "--1", "1:-1", "99999999", "big"})
        EXPECT_FALSE(TimeSpan::TryParse(text)) << text;
}

TEST_F(Targeting, TheSnapshotIsRenewedOnRequestOnceASecond) {
    int reads = 0;
    // Counts how often the snapshot is built, as each build asks for the level once.
    facts.level = [&] { return ++reads; };
    auto readsAfter = [&](int seconds, bool forceUpdateCache) {
        now += seconds;
        targeting.IsValid({}, forceUpdateCache);
        return reads;
    };
    // An uninitialised targeting refuses without reading any facts: the count is still 1 after the
    // next call.
    targeting.IsInitialised = false;
    EXPECT_FALSE(targeting.IsValid({}, true));
    targeting.IsInitialised = true;
    // The first call builds the snapshot even without a request. After that it takes both a
    // request and a different second: a request in the same second, or a new second without a
    // request, leaves the count at 1.
    EXPECT_EQ(readsAfter(0, false), 1);
    EXPECT_EQ(readsAfter(0, true), 1);
    EXPECT_EQ(readsAfter(1, false), 1);
    EXPECT_EQ(readsAfter(0, true), 2);
    // A clock that goes backwards counts as changed too. Otherwise the old snapshot would stay in
    // use until the clock had caught up, here for an hour.
    EXPECT_EQ(readsAfter(-3600, true), 3) << "the clock was set back";
    // Renews the snapshot once without a request and is then used up, which the second call shows
    // by staying at 4.
    targeting.ForceUpdateNextUpdate = true;
    EXPECT_EQ(readsAfter(1, false), 4);
    EXPECT_EQ(readsAfter(1, false), 4);
    // Drops the snapshot but leaves the targeting initialised, so the next call reads again and
    // still answers.
    targeting.Shutdown();
    EXPECT_EQ(readsAfter(0, false), 5);
    // The third argument replaces the clock: second 9 lies before the end at 10, although now is
    // far beyond it.
    EXPECT_TRUE(targeting.IsValid(RulesOf(R"("EndTime": 10)"), false, 9));
}

TEST_F(Targeting, AnAnswerThatThrowsIsANoAndIsAskedAgain) {
    facts.clanId = []() -> std::string { throw std::runtime_error("no save"); };
    EXPECT_FALSE(targeting.IsValid({}, false));
    EXPECT_EQ(targeting.ValidationList({}, false).back(), std::pair(std::string("Exception thrown: no save"), false));
    EXPECT_TRUE(logged.Take().contains("ValidationCriteria exception: no save"));
    // The second has not changed and nothing requests a renewal, so this passes just because the
    // failed snapshot was not kept.
    facts.clanId = Always("");
    EXPECT_TRUE(targeting.IsValid({}, false));
}

TEST_F(Targeting, TheReportNamesEveryFailureButThoseOfBoosts) {
    BecomeARegular();
    // The player has 8 sessions, has watched 4 ads and bought neither x nor y. Both missing
    // purchases get a line of their own, while the failed boost rule leaves none.
    auto rules = RulesOf(R"("MaxSessions": 1, "MinCoins": 1, "MinPregameBoostsBomb": 1, "RequiredPurchases": ["x", "y"],
                            "AdWatchBehaviour": {"MinRewardAdsWatched": 1, "MaxRewardAdsWatched": 2})");
    std::string failures;
    for (const auto& [line, passed] : targeting.ValidationList(rules, true))
        if (!passed) failures += line + "; ";
    EXPECT_EQ(failures, "Maximum Sessions; Minimum Coins; Less than the Maximum number of ads watched not met; "
                        "Missing Required Purchase; Missing Required Purchase; ");
    targeting.IsInitialised = false;
    EXPECT_EQ(targeting.ValidationList(rules, true), (ValidationCriteria::Report{{"IsInitialised", false}}));
}

TEST_F(Targeting, AnOfferPlacementNeedsAKnownTypeAndKeepsItsRules) {
    ValidationCriteriaFactory factory(facts);
    OfferPlacementModel model = {"EndOfLevelPlacement", "bundle", "pack", "Panel", RulesOf(R"("MinLevelReached": 2)")};
    auto placement = model.ToOfferPlacement(factory).value();
    // The same placement changes its answer once the level does, so its criterion asks for the
    // facts at each check and keeps no snapshot.
    EXPECT_FALSE(placement.ValidationCriteria->IsMet());
    facts.level = Always(2);
    EXPECT_TRUE(placement.ValidationCriteria->IsMet());

    // The type is accepted as a number as well as by name, but a name has to match in case.
    model.PlacementType = "0";
    EXPECT_EQ(model.ToOfferPlacement(factory).value().PlacementType, PlacementType::EndOfLevelPlacement);
    model.PlacementType = "endoflevelplacement";
    EXPECT_FALSE(model.ToOfferPlacement(factory));
    EXPECT_EQ(logged.Take(), "endoflevelplacement from bundle could not be parsed as a valid PlacementType\n");
}

using TargetingInTheGame = RunningGame;

TEST_F(TargetingInTheGame, RulesSeeThePlayersLevelItemsAndStore) {
    LevelServices& services = LevelServices::Current();
    ValidationCriteria rules =
        RulesOf(R"("MinLevelReached": 5, "StoreVendors": ["GooglePlay"], "VersionRange": "0.0.1-99")");
    // Minimum and maximum are both the quantity the player owns, so the rule passes for exactly
    // that number of coins.
    rules.MinCoins = rules.MaxCoins = services.inventory->GetQuantity("Coin");
    EXPECT_FALSE(rules.IsValid(true));
    services.player->SetLevelToPlay(5);
    // The snapshot from the check above is renewed only in another second. Without this step the
    // rules could still see the old level.
    TimeUtils::SetDebugTimeOffset(1);
    EXPECT_TRUE(rules.IsValid(true));
}

TEST_F(TargetingInTheGame, CooldownAndGraceOfInterstitialsEndOnTheSecond) {
    InterstitialsSegmentModel segment;
    segment.AdCooldownSeconds = 60;
    segment.WatchAdGracePeriodSeconds = 30;
    std::int64_t now = TimeUtils::GetUtcNow();
    EXPECT_TRUE(segment.IsInCooldown(now - 59));
    EXPECT_FALSE(segment.IsInCooldown(now - 60));
    // Either of the two times is enough to be in the grace period. It ends when both are 30
    // seconds old.
    EXPECT_TRUE(segment.IsInGracePeriod(now - 29, 0));
    EXPECT_TRUE(segment.IsInGracePeriod(0, now - 29));
    EXPECT_FALSE(segment.IsInGracePeriod(now - 30, now - 30));
    // Added to the present time, this cooldown exceeds 32 bits. The time -1 stands for no ad so
    // far: taken as a real time it would still be cooling down.
    segment.AdCooldownSeconds = INT_MAX;
    EXPECT_TRUE(segment.IsInCooldown(now));
    EXPECT_FALSE(segment.IsInCooldown(-1));
}
