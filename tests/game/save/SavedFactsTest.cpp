/*
 * Checks that targeting rules go by the models held at the moment. The first test evaluates one
 * list of rules before and after a sample save is installed, the second changes a model in place
 * and announces the change. Answers are remembered within a second, so each test has to get past
 * that memory.
 */
#include "SampleSave.h"
#include "SaveModelsFixture.h"
#include "game/save/GameDataModelProvider.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/social/clans/ClanCacheDataModel.h"

namespace {
struct SavedFacts : SaveModels {
    static bool Fits(const std::string& members) {
        ValidationCriteria rules;
        // A member that the criteria don't know fails the test. Otherwise a misspelt rule would be
        // read as one without conditions.
        FromJson(ParseJson("{" + members + "}"), rules,
                 {.unknown = [](const std::string& path) { ADD_FAILURE() << path; }});
        Project().PlayerTargeting->Shutdown();  // or it would go by what it has read in this second
        return rules.IsValid(true);
    }
};
}

TEST_F(SavedFacts, TargetingRulesSeeTheModelsOfTheLastLoad) {
    const char* const trueOfTheFullSaveOnly[] = {
        R"("MustBeSpender": true)",
        R"("MaxTimeSinceLastPurchase": 345600)",
        R"("MinDaysSinceInstall": 400, "MaxDaysSinceInstall": 400)",
        R"("LastItemPurchased": "Feast", "RequiredPurchases": ["Starter"])",
        R"("HighestPurchase": {"NumberOfLastPurchases": 2, "MinPurchaseValue": 19, "MaxPurchaseValue": 20})",
        R"("AveragePurchase": {"NumberOfLastPurchases": 2, "MinPurchaseValue": 12, "MaxPurchaseValue": 13})",
        R"("PurchaseCount": {"TimeToLookBack": 345600, "MinCountValue": 1, "MaxCountValue": 1})",
        R"("AdWatchBehaviour": {"StartTime": 1, "MinRewardAdsWatched": 39, "MaxRewardAdsWatched": 41})",
        R"("LevelPlayBehaviour": {"StartTime": 1, "MinLevelsPlayed": 119, "MaxLevelsPlayed": 121})",
        R"("BrowsingBehaviours": {"Behaviours": [{"ProductId": "sale-9", "StartTime": 1, "MinTimesViewed": 2}]})",
        R"("MustBeInAnyClan": true)",
    };
    // Each rule has to fail on the fresh game first, which shows that the save is what makes it
    // true below.
    for (const char* rule : trueOfTheFullSaveOnly) EXPECT_FALSE(Fits(rule)) << rule;
    EXPECT_TRUE(Fits(R"("MaxDaysSinceInstall": 0)"));

    GameDataModelProvider& models = Made<GameDataModelProvider>();
    models.SetDataModels(Read(PrintJson(ParseJson(SampleSave("full-save"))["Data"])));
    for (const char* rule : trueOfTheFullSaveOnly) EXPECT_TRUE(Fits(rule)) << rule;

    // A clan that the player has merely asked to join doesn't count as his.
    models.Get<ClanCacheDataModel>()->LastKnownClanIdIsPendingJoinRequest = true;
    EXPECT_FALSE(Fits(R"("MustBeInAnyClan": true)"));
}

TEST_F(SavedFacts, TargetingRulesForgetTheFormerPlayerAtOnce) {
    const ValidationCriteria rules = {.MinLevelReached = 10};
    // This evaluation is needed for more than its result: it leaves an answer for the current
    // second, which FinishSettingNewDataModels has to make void.
    EXPECT_FALSE(rules.IsValid(true));
    GameDataModelProvider& models = Made<GameDataModelProvider>();
    models.Get<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex = 10;
    models.FinishSettingNewDataModels();  // in the same second
    EXPECT_TRUE(rules.IsValid(true));
}
