/*
 * Sends small JSON dictionaries through the reading and writing of save models and compares what
 * comes out. Some tests write the set straight back; others merge it with a second one or install
 * it in a GameDataModelProvider first. Entries that no model takes travel along as raw JSON in the
 * set.
 */
#include "SaveModelsFixture.h"
#include "game/save/GameDataModelProvider.h"
#include "game/save/models/FTUEModel.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"

using SaveDictionaryTest = SaveModels;

static const std::string ftueRecord =
    R"("Vantrel.FTUEModel":{"Version":1,"SeenMiniProfilePopup":true,"KitchenCustomizationIntroPlayed":false,)"
    R"("AfterLevel4":true,"Finished":false})";

TEST_F(SaveDictionaryTest, UnknownEntriesGoBackOutAfterTheModelsAndUnknownMembersDoNot) {
    // Member names are matched without regard to case, and the record's version 7 goes back out as
    // 1.
    ModelSet set = Read(R"({"Vantrel.Future":{"Version":2,"X":5},
                            "Vantrel.FTUEModel":{"Version":7,"seenminiprofilepopup":true,"AfterLevel4":true,"Y":1}})");
    EXPECT_EQ(Write(std::move(set)), "{" + ftueRecord + R"(,"Vantrel.Future":{"Version":2,"X":5}})");
    EXPECT_EQ(logged.Take(), "Invalid SerializableType\n");
}

TEST_F(SaveDictionaryTest, AnUnreadableEntryStaysAsItCameUntilItsModelIsChanged) {
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    registry.SetDataModels(Read(R"({"Vantrel.FTUEModel":{"Finished":"soon"},
                                    "Vantrel.MatchTwoLevelsProgressModel":{"CurrentLevelIndex":9}})"));
    EXPECT_TRUE(logged.Take().starts_with("Failed to deserialize one or more save models"));
    EXPECT_EQ(registry.GetFurthestUnlockedLevelIndex(), 9);
    // As long as nobody touches the model that stands in for the failed entry, the raw JSON is
    // written in its place.
    EXPECT_EQ(ParseJson(Write(registry.Copy()))["Vantrel.FTUEModel"], ParseJson(R"({"Finished":"soon"})"));

    registry.Get<FTUEModel>()->Finished = true;
    EXPECT_EQ(ParseJson(Write(registry.Copy()))["Vantrel.FTUEModel"]["Finished"], true);
}

TEST_F(SaveDictionaryTest, AnEntryOfTheOldFormThatFailsCostsNoOther) {
    // In the old form the entries lie one level deeper, beside the player's ID. They are written
    // back in the flat form.
    ModelSet set = SerializationService::Deserialize(
        R"({"PlayerID":"p","SerializedProgressModels":{"Vantrel.MatchTwoLevelsProgressModel":{"Models":7},"X":3,)"
        + ftueRecord + "}}");
    EXPECT_NE(logged.Take(), "");
    EXPECT_EQ(Write(std::move(set)),
              "{" + ftueRecord + R"(,"Vantrel.MatchTwoLevelsProgressModel":{"Models":7},"X":3})");
}

TEST_F(SaveDictionaryTest, AMergeKeepsWhatOnlyOneCopyHas) {
    ModelSet local = Read("{" + ftueRecord + R"(,"Mine":{"a":1},"Both":{"b":1}})");
    MergeResult result =
        local.Merge(Read(R"({"Vantrel.MatchTwoLevelsProgressModel":{"CurrentLevelIndex":4},"Both":{"b":2}})"));
    logged.Take();
    EXPECT_EQ(result, MergeResult::WithMerge());
    EXPECT_TRUE(local.Find<FTUEModel>()->AfterLevel4);
    EXPECT_EQ(local.Find<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex, 4);
    // Both copies have an entry Both, and the incoming 2 replaces the local 1. Mine is missing
    // from the other copy and stays.
    EXPECT_EQ(local.carried, ParseJson(R"({"Mine":{"a":1},"Both":{"b":2}})"));
}

TEST_F(SaveDictionaryTest, ARefToAReplacedModelReadsAsEmpty) {
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    Ref<FTUEModel> before = registry.Get<FTUEModel>();
    registry.SetDataModels(Read("{" + ftueRecord + "}"));
    // Installing a set replaces the models, so a Ref has to be fetched again after a load instead
    // of being kept.
    EXPECT_FALSE(before);
    EXPECT_TRUE(registry.Get<FTUEModel>()->AfterLevel4);
}

TEST_F(SaveDictionaryTest, LevelEntriesKeepUnknownMembersAndDropIdsOfTheOldForm) {
    // The entry with the ID "Levels/1" is dropped. The other one keeps New, which goes out after
    // the known members.
    EXPECT_EQ(Write(Read(R"({"Vantrel.MatchTwoLevelsProgressModel":{"CurrentLevelIndex":3,"Models":[
                              {"LevelID":"Levels/1"},{"New":[1],"LevelID":"b","numwins":2}]}})")),
              R"({"Vantrel.MatchTwoLevelsProgressModel":{"Version":1,"CurrentLevelIndex":3,"Models":[{"Version":1,)"
              R"("LevelID":"b","NumAttempts":0,"NumWins":2,"NumFails":0,"NumQuits":0,"New":[1]}],)"
              R"("TotalLevelAttempts":0}})");
}
