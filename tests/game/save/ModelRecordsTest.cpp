// What the models read and write, and what becomes of them in a merge.  The sample saves must stay readable for ever.
#include "SampleSave.h"
#include "SaveModelsFixture.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/GameDataModelProvider.h"
#include "game/save/SaveModels.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
// Each test reads stored records into model sets, in some tests merges two of them, and compares
// the JSON written back with a literal. A row names its model by the last part of the stored name
// and gives only the members that matter to it; the helpers below bridge the gap to whole
// dictionaries.
struct ModelRecords : SaveModels {
    // The version shows in a default: an empty SaveGameDataModel record comes out with a
    // HighestSaveAppVersion whose Minor is 35, so another version here would upset that row.
    ModelRecords() { *Project().CurrentAppVersion = AppVersion("1.35.0"); }  // which wrote the full sample

    // Must stay above the member full, which is initialised from it; members are initialised in
    // the order of their declaration.
    const std::string fullSave = SampleSave("full-save");
    // Only the dictionary under Data, parsed and printed again, so that it can be compared as text
    // with what Write returns.
    const std::string full = PrintJson(ParseJson(fullSave)["Data"]);

    // Turns the short name used in the rows into the dotted key of the dictionary. The first type
    // whose last part is equal wins, so the short names have to be unique among the models.
    static std::string StoredName(const std::string& model) {
        for (const SaveModelType& row : SaveModelType::All())
            if (Split(row.name, ".").back() == model) return row.name;
        // A misspelt model in a row stops the test here and is named, before it can become a key
        // that no model owns.
        throw std::logic_error("there is no model " + model);
    }
    // The record is pasted into the dictionary as text, so it must be valid JSON by itself. No
    // other model has an entry in what is read.
    static ModelSet ReadOne(const std::string& model, const std::string& record) {
        return Read("{\"" + StoredName(model) + "\":" + record + "}");
    }

    // The parts of `found` that `wanted` names, so that a row need not repeat a whole record.
    static Json PartsNamedBy(const Json& wanted, const Json& found) {
        // Whatever is not a pair of objects or a pair of arrays comes back as found, and so is
        // compared whole. That includes an empty object in wanted: a row that wants Overrides to
        // be {} passes only if no override is left.
        Json parts = found;
        if (wanted.is_object() && found.is_object() && !wanted.empty()) {
            // Built up from nothing in the order of wanted, so members that the row does not
            // mention drop out and the order of the rest cannot make the printed texts differ.
            parts = Json::object();
            // A member that is missing from found is left out, not set to null. A row that wants
            // adReward to be null therefore fails if the record has no adReward at all.
            for (const auto& [name, value] : wanted.items())
                if (found.contains(name)) parts[name] = PartsNamedBy(value, found[name]);
        } else if (wanted.is_array() && found.is_array())
            for (std::size_t i = 0; i < std::min(wanted.size(), found.size()); ++i)
                parts[i] = PartsNamedBy(wanted[i], found[i]);
        // An array keeps the length of found. If wanted has one element and found has two, the
        // second stays in whole and the texts differ, so a row always fixes the number of
        // elements, and an empty array in it matches only an empty one.
        return parts;
    }
    // Compares one model of a written dictionary with the members that wantedText names, at every
    // depth. A dictionary without that model ends the test with an exception from at.
    static void ExpectRecord(const Json& dictionary, const std::string& model, const std::string& wantedText) {
        // NOW is replaced before parsing and by bare digits, so a row writes it without quotes, as
        // a number. It is the time of this check, not of the reading.
        const Json wanted = ParseJson(Replaced(wantedText, "NOW", std::to_string(TimeUtils::GetUtcNow())));
        // Both sides are compared as printed text, so the spelling of a number counts: a row has
        // to say 9.0 for a value held as a floating point number.
        EXPECT_EQ(PrintJson(PartsNamedBy(wanted, dictionary.at(StoredName(model)))), PrintJson(wanted)) << model;
    }

    // Every model has a record here, but one without members. That is not the same as a new model:
    // read from an empty record, the Cash of KitchenCustomizationModel is 0, while a new model has
    // -1.
    static ModelSet EmptyRecords() {
        Json dictionary;
        for (const SaveModelType& row : SaveModelType::All()) dictionary[row.name] = Json::object();
        return Read(PrintJson(dictionary));
    }
    // A line for each model that is not as in the full sample, with the members that differ.
    std::string DifferencesFromFull(ModelSet set) const {
        // The set is taken by value and moved into Write, so the caller gives it up. Both sides
        // are parsed again in order to compare member by member.
        const Json written = ParseJson(Write(std::move(set))), sample = ParseJson(full);
        std::string lines;
        // The sample leads: the lines follow its order, and a member that only the written record
        // has goes unnoticed. Each model and member of the sample must also have been written,
        // because a lookup in a const Json cannot add what is absent.
        for (const auto& [name, record] : sample.items()) {
            std::string members;
            // Only the outermost member is named, however deep the difference lies. One changed
            // counter within a session gives the line "SessionDataModel: session".
            for (const auto& [member, value] : record.items())
                if (written[name][member] != value) members += " " + member;
            // Models without a difference leave no line, so an empty result means that nothing in
            // the sample was lost or altered.
            if (!members.empty()) lines += Split(name, ".").back() + ":" + members + "\n";
        }
        return lines;
    }
};
}

// Runs the sample through the registry as well as through Read and Write, so a model that the
// registry dropped, or a member that changed its place or spelling, would show in the text.
TEST_F(ModelRecords, TheFullSaveIsWrittenBackToTheLetter) {
    Wait(0.5f);  // the time of this run is part of the play time that was read
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    // The stored models go into a registry that already holds the default ones, and Copy then has
    // to give back the stored values, not the defaults.
    registry.SetDataModels(Read(full));
    // The literal is the frame around the dictionary: m_data is empty and Data holds the models.
    // Because the whole text is compared, even a space would count.
    EXPECT_EQ(R"({"internalData":{"EventsPlayerState":{}},"m_data":"","Data":)" + Write(registry.Copy()) + "}",
              fullSave);
}

// In the old form the models lie within m_data instead of Data. They are read from there and
// written in the present form, so the rows can look them up under the same stored names as
// everywhere else.
TEST_F(ModelRecords, TheOldFormIsRead) {
    const Json old =
        ParseJson(Write(SerializationService::Deserialize(ParseJson(SampleSave("old-form-save"))["m_data"])));
    // Reading the old sample logs exactly this one complaint, and the models below are read all
    // the same.
    EXPECT_EQ(logged.Take(), "Invalid SerializableType\n");
    // NOW appears for ClanChatActiveTimeStamp and in ClanJoinDates: both come out of the reading
    // with the present time. The nulls are checked as well, since a member that is absent would
    // not match them.
    const std::pair<const char*, const char*> records[] = {
        {"MatchTwoLevelsProgressModel", R"({"CurrentLevelIndex":57,"Models":[{"LevelID":"l-57","NumFails":4}]})"},
        {"PlayerBehaviour", R"({"FirstBootAppVersion":"1.0.0","TotalPlayTime":7200.0,"RatingType":2,"PreferredUnit":1,
            "FTUEStepNumber":0,"FTUEBehaviour":[{"Item1":"PlayScreen"},{"Item1":"LevelStart1"}],
            "ClanChatActive":true,"ClanChatActiveTimeStamp":NOW})"},
        {"PurchaseHistoryModel",
         R"({"PurchaseHistory":[{"productID":"store.starter","receipt":"","transactionID":"t-1"}]})"},
        {"RewardDepotModel",
         R"({"Rewards":[{"set":4,"items":[{"quantity":25}],"type":6,"adReward":null}],"NextId":5})"},
        {"TutorialProgressModel", R"({"Tutorials":[{"Identifier":"RecipeUnlock","State":1}]})"},
        {"ClanCacheDataModel", R"({"LastKnownClanId":"c-3","ClanJoinDates":[NOW]})"},
        {"SalesDataModel", R"({"Version":2,"CachedSaleID":"sale-1","CachedCountdownEnd":null,"SeenSales":{}})"},
        {"KitchenCustomizationModel",
         R"({"Version":2,"AllCustomizationOptions":[{"OptionState":1}],"AllTasks":null,"Cash":3})"},
        {"EventProgressModel", R"({"EventLeaderboards":[{"Players":[{"Profile":{"gm-id":"123"}}]}]})"},
    };
    for (auto [model, wanted] : records) ExpectRecord(old, model, wanted);
}

// Keeps two sets of defaults apart: those of a model that was just created, and those of a stored
// record that lacks the member. Changing one to match the other would change what an existing save
// means.
TEST_F(ModelRecords, ANewModelAndAnEmptyRecordHaveDefaultsOfTheirOwn) {
    // The same members may be listed on both sides with different values. ClanJoinDates is empty
    // in a new model but holds the present time after an empty record is read, and
    // MinimumSupportedAppVersion is 1.32.0 in the one and has no RawVersion in the other.
    const struct {
        const char *model, *ofNewModel, *ofEmptyRecord;
    } rows[] = {
        {"PlayerBehaviour", R"({"SamplingRate":-1.0,"FirstBootAppVersion":"","ClanChatActive":true})",
         R"({"SamplingRate":0.0})"},
        {"KitchenCustomizationModel", R"({"Cash":-1,"LastUpdated":-1})", R"({"Cash":0,"LastUpdated":0})"},
        {"FirstPurchaseBonusDataModel", R"({"FirstTimePurchaseExpiresAt":-1})", R"({"FirstTimePurchaseExpiresAt":0})"},
        {"AdsInterstitialDataModel", R"({"lastSawAdAt":-1})", R"({"lastSawAdAt":0})"},
        {"PlayerLivesStatusModel", R"({"TimeOfLastDeduction":1,"TimeOfLastRegenerationCheck":NOW,"TimeStamp":0})",
         R"({"TimeOfLastDeduction":0,"TimeOfLastRegenerationCheck":0})"},
        {"ClanCacheDataModel", R"({"ClanJoinDates":[]})", R"({"ClanJoinDates":[NOW]})"},
        {"SaveGameDataModel", R"({"MinimumSupportedAppVersion":{"RawVersion":"1.32.0"}})",
         R"({"MinimumSupportedAppVersion":{"RawVersion":null,"IsValid":false},"HighestSaveAppVersion":{"Minor":35}})"},
        {"WelcomeBackGiftsSaveData", R"({"LastSceneMainMenuDate":"0001-01-01T00:00:00+00:00"})",
         R"({"UnlockDate":"0001-01-01T00:00:00"})"},
    };
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    // Both dictionaries are written once, before the loop, and hold all the models that the rows
    // look up.
    const Json ofNewModels = ParseJson(Write(registry.Copy())), ofEmptyRecords = ParseJson(Write(EmptyRecords()));
    for (const auto& row : rows) {
        ExpectRecord(ofNewModels, row.model, row.ofNewModel);
        ExpectRecord(ofEmptyRecords, row.model, row.ofEmptyRecord);
    }
}

// Each record goes through Read and Write once, with no merge, so what changes is the work of
// reading and writing alone.
TEST_F(ModelRecords, OddValuesAreReadSoundly) {
    // Extreme times are held within 315569520000 on either side of zero, and a time with an offset
    // is turned into UTC: 12:00 at +02:00 becomes 10:00. Of two options with the same OptionID the
    // first stays, and a gift listed in ClaimedGifts leaves Models. ClanJoinDates shows that null
    // and an empty list differ: null becomes a list with the present time, while the empty list
    // stays empty.
    const struct {
        const char *model, *stored, *written, *complaint = "";
    } rows[] = {
        {"PlayerBehaviour", R"({"FirstBootAppVersion":"beta"})", R"({"FirstBootAppVersion":"1.0.0"})"},
        {"PlayerBehaviour", R"({"LastVisitDate":-9223372036854775808,"AdsWatchedAdvancedData":[9223372036854775807]})",
         R"({"LastVisitDate":-315569520000,"AdsWatchedAdvancedData":[315569520000]})"},
        {"ClanCacheDataModel", R"({"ClanJoinDates":null})", R"({"ClanJoinDates":[NOW]})"},
        {"ClanCacheDataModel", R"({"ClanJoinDates":[]})", R"({"ClanJoinDates":[]})"},
        {"GiftsInventoryModel", R"({"Models":[{"GiftID":"a"},{"GiftID":"b"}],"ClaimedGifts":{"a":5}})",
         R"({"Models":[{"GiftID":"b"}]})"},
        {"KitchenCustomizationModel",
         R"({"AllCustomizationOptions":[{"OptionID":"a","OptionState":1},{"OptionID":"a"}]})",
         R"({"AllCustomizationOptions":[{"OptionState":1}]})"},
        {"SessionDataModel", R"({"session":{"StartTime":"2030-01-01T12:00:00+02:00","Duration":"long"}})",
         R"({"session":{"StartTime":"2030-01-01T10:00:00+00:00","Duration":-2147483648}})"},
        {"PurchaseHistoryModel", R"({"PurchaseHistory":[{"receipt":"{}"}]})",
         R"({"PurchaseHistory":[{"receipt":"","transactionID":""}]})", "Can't find TransactionID in receipt\n"},
        {"PurchaseHistoryModel", R"({"PurchaseHistory":[{"receipt":"7"}]})", R"({"PurchaseHistory":[{"receipt":""}]})",
         "Failed to extract TransactionID out of receipt: expected {...}\n"},
    };
    for (const auto& row : rows) {
        // Several rows share a model, so the stored text is what tells them apart when one fails.
        SCOPED_TRACE(row.stored);
        ExpectRecord(ParseJson(Write(ReadOne(row.model, row.stored))), row.model, row.written);
        // Rows without a complaint expect the empty string, so they also check that nothing was
        // logged. The log is taken in each round, after the reading that fills it, to keep one
        // row's complaint out of the next.
        EXPECT_EQ(logged.Take(), row.complaint);
    }
}

// A device often meets its own copy on the server. If such a merge counted anything twice or moved
// an id, the save would grow or drift each time.
TEST_F(ModelRecords, MergingAnyModelWithItselfChangesNothingAndAsksForNoReload) {
    // A model that is added or removed fails here first. The number may change only together with
    // the full sample, in which the loop looks up every model.
    ASSERT_EQ(SaveModelType::All().size(), 30u);
    for (const SaveModelType& row : SaveModelType::All()) {
        // The nested braces make an object with one member, not an array, because the inner pair
        // begins with a string.
        const std::string entry = PrintJson({{row.name, ParseJson(full).at(row.name)}});
        ModelSet local = Read(entry);
        // The entry is read a second time, so the two sets are equal but share no reading. All
        // stamps are ties in this merge.
        EXPECT_FALSE(local.Merge(Read(entry)).RequiresMainMenuReload) << row.name;
        // The text has to match whole, so this also shows that a set read from one entry writes no
        // other.
        EXPECT_EQ(Write(std::move(local)), entry);
    }
}

// The device's side comes from empty records, not from new models, so the members of each model
// stand at the defaults of reading when the merge begins.
TEST_F(ModelRecords, AnEmptySaveLearnsAllThatTheServerHasButWhatBelongsToTheDevice) {
    ModelSet local = EmptyRecords();
    // The sample brings enough with it to ask for a reload. Among the single rules tested below,
    // only a later end of unlimited lives does so.
    EXPECT_TRUE(local.Merge(Read(full)).RequiresMainMenuReload);
    // The list is exact in both directions: a member that stops being taken over adds a name, and
    // one that is newly taken over removes one. A change to a merge rule has to be weighed here
    // before the text is adapted.
    EXPECT_EQ(DifferencesFromFull(std::move(local)),
              "PlayerBehaviour: FirstBootAppVersion SamplingRate RatingCooldown ShouldShowRating "
              "UnclaimedLevelMultiplierCoinReward LevelMultiplierReceipt\n"
              "RecipeEventProgressModel: PreviousDishIdStamped TutorialTimer TutorialComplete\n"
              "SessionDataModel: session\n"
              "GiftsInventoryModel: GiftsFulfilled\n"
              "PlayerLivesStatusModel: TimeStamp\n"
              "SalesDataModel: CachedSalesLastAutoPopupTime ShownLastChances\n"
              "PlayerScoresCache: TimeStamp\n"
              "PiggyBankDataModel: CurrentTier CurrentCoinTotal HasInitialisedTier LastUpdated CachedPiggyBankId "
              "CachedPiggyBankEndTime CompletedPiggyBanks CanShowUpgradePopup\n"
              "WinStreakProgressModel: DeductionPromise\n");
}

// The reverse of the test above: the device has everything and the server's records have no
// members. Defaults from the server must not pass for newer or better values.
TEST_F(ModelRecords, AnEmptyCopyOnTheServerCostsNoProgress) {
    ModelSet local = Read(full);
    local.Merge(EmptyRecords());
    // These four members do change. For FirstBootAppVersion this agrees with the rule that the
    // lower first version wins, which the table below tests by itself.
    EXPECT_EQ(DifferencesFromFull(std::move(local)), "PlayerBehaviour: FirstBootAppVersion RatingType PreferredUnit\n"
                                                     "PlayerLivesStatusModel: TimeOfLifeDeductionPromise\n");
}

// Some rows hang on a boundary. The seconds 86399 and 86400 fall on two days, so the counts of the
// later day win although they are smaller. Cycles in sta are compared as numbers: "10" is later
// than "7", though as text it would come first. A cycle that starts at 99999999999 has not begun
// and is passed over, so event b keeps its progress of 9. In the kitchen, the device's 9 cash less
// the 3 spent on the server leaves 6.
TEST_F(ModelRecords, EachModelMergesByItsOwnRule) {
    // In RewardDepotModel an id below NextId that is missing from Rewards counts as redeemed. With
    // NextId 4 and only id 3 on the server, the device's id 2 goes, while its id 4 stays because
    // the server has never given it out. If both hold a different reward under id 4, the device's
    // moves to its NextId of 5, its setReference follows, and NextId becomes 6. Rewards with a
    // uniqueId are not judged by NextId but by the ids in Redeemed.
    const struct {
        const char *model, *rule, *local, *server, *merged;
        bool reloads = false;
    } rows[] = {
        {"AdsDataModel", "watches of both devices count", R"({"WatchedTimestampsPerPlacements":{"a":[1,2]}})",
         R"({"WatchedTimestampsPerPlacements":{"a":[2,3]}})", R"({"WatchedTimestampsPerPlacements":{"a":[1,2,3]}})"},
        {"AdsInterstitialDataModel", "the counts of the later day",
         R"({"lastSawInterstitialAdAt":86399,"triggerCountTodayLevelUp":5})",
         R"({"lastSawInterstitialAdAt":86400,"triggerCountTodayLevelUp":1})",
         R"({"lastSawInterstitialAdAt":86400,"triggerCountTodayLevelUp":1})"},
        {"AdsInterstitialDataModel", "of one day, the larger counts",
         R"({"lastSawInterstitialAdAt":1,"triggerCountTodayLevelUp":5})",
         R"({"lastSawInterstitialAdAt":2,"triggerCountTodayWinLevel":1})",
         R"({"triggerCountTodayWinLevel":1,"triggerCountTodayLevelUp":5})"},
        {"ClanCacheDataModel", "a tie goes to the device", R"({"LastUpdated":5,"LastKnownClanId":"a"})",
         R"({"LastUpdated":5,"LastKnownClanId":"b"})", R"({"LastKnownClanId":"a"})"},
        {"DailyEventProgressModel", "of one day, the further progress and the earlier end",
         R"({"Day":7,"UtcEndTime":1000,"QuantityCollected":5})",
         R"({"Day":7,"UtcEndTime":900,"QuantityCollected":3,"CompletedEvent":true})",
         R"({"UtcEndTime":900,"QuantityCollected":5,"CompletedEvent":true})"},
        {"DailyEventProgressModel", "the later day, and the dialogues of both",
         R"({"Day":7,"QuantityCollected":5,"EventWonDialogueIdsPlayed":["a"]})",
         R"({"Day":8,"EventWonDialogueIdsPlayed":["b","a"]})",
         R"({"Day":8,"QuantityCollected":0,"EventWonDialogueIdsPlayed":["a","b"]})"},
        {"DailyEventProgressModel", "but no day that only a wrong clock can have told",
         R"({"Day":7,"QuantityCollected":5})", R"({"Day":99999,"QuantityCollected":9})",
         R"({"Day":7,"QuantityCollected":5})"},
        {"DailyRewardModel", "a tie goes to the device", R"({"LastClaimedUtcMidnight":5,"LocalMidnightOffset":1})",
         R"({"LastClaimedUtcMidnight":5,"LocalMidnightOffset":2})", R"({"LocalMidnightOffset":1})"},
        {"EventProgressModel", "in one cycle the further progress, also of an older copy",
         R"({"LastUpdated":2,"Progress":{"a":1},"Overrides":{"a":{"sta":"7","vis":"False"}}})",
         R"({"LastUpdated":1,"Progress":{"a":9},"Overrides":{"a":{"sta":"7","vis":"True"}}})",
         R"({"LastUpdated":2,"Progress":{"a":9.0},"Overrides":{"a":{"sta":"7","vis":"True"}}})"},
        {"EventProgressModel", "and its place in an event that it has entered without progress",
         R"({"LastUpdated":2,"Progress":{"a":0},"Overrides":{"a":{"sta":"7","vis":"False"}}})",
         R"({"LastUpdated":1,"Progress":{"a":0},"Overrides":{"a":{"sta":"7","vis":"True"}}})",
         R"({"Overrides":{"a":{"sta":"7","vis":"True"}}})"},
        {"EventProgressModel", "the later cycle, also of an older copy, if it has begun",
         R"({"LastUpdated":2,"Progress":{"a":9,"b":9},"Overrides":{"a":{"sta":"7"},"b":{"sta":"7"}}})",
         R"({"LastUpdated":1,"Progress":{"a":1,"b":1},"Overrides":{"a":{"sta":"10"},"b":{"sta":"99999999999"}}})",
         R"({"Progress":{"a":1.0,"b":9.0},"Overrides":{"a":{"sta":"10"},"b":{"sta":"7"}}})"},
        {"EventProgressModel", "a newer copy wins, but for progress that it lacks",
         R"({"LastUpdated":1,"Progress":{"a":9,"b":9},"Overrides":{"a":{"x":"1"}}})",
         R"({"LastUpdated":2,"Progress":{"a":1}})", R"({"LastUpdated":2,"Progress":{"a":1.0,"b":9.0},"Overrides":{}})"},
        {"FirstPurchaseBonusDataModel", "the earlier end",
         R"({"HasSeenFirstTimePurchaseOffer":true,"FirstTimePurchaseExpiresAt":9})",
         R"({"HasSeenFirstTimePurchaseOffer":true,"FirstTimePurchaseExpiresAt":5})",
         R"({"FirstTimePurchaseExpiresAt":5})"},
        {"GiftsInventoryModel", "a gift that either has claimed is gone",
         R"({"Models":[{"GiftID":"a"},{"GiftID":"c"}],"ClaimedGifts":{"b":1}})",
         R"({"Models":[{"GiftID":"b"},{"GiftID":"d"}],"ClaimedGifts":{"a":2}})",
         R"({"Models":[{"GiftID":"c"},{"GiftID":"d"}],"ClaimedGifts":{"a":2,"b":1}})"},
        {"GiftsInventoryModel", "of what both devices have drawn for one gift, the server's",
         R"({"Models":[{"GiftID":"a","GiftedItemID":"Heart","IsNew":false}]})",
         R"({"Models":[{"GiftID":"a","GiftedItemID":"Coin","IsNew":true}]})",
         R"({"Models":[{"GiftID":"a","GiftedItemID":"Coin","IsNew":false}]})"},
        {"PaymentsModel", "of two payments under one receipt, the one that reached the server first",
         R"({"Payments":{"a":{"Id":"ours","Number":1},"b":{"Id":"ours","Number":2}}})",
         R"({"Payments":{"a":{"Id":"theirs","Number":4}}})",
         R"({"Payments":{"a":{"Id":"theirs","Number":4},"b":{"Id":"ours","Number":2}}})"},
        {"PaymentsModel", "what the inventory held at the versions that either knows, by the server if they differ",
         R"({"Copies":[{"Version":1},{"Version":2,"Items":[{"DefinitionID":"Coin"}]}]})",
         R"({"Copies":[{"Version":2},{"Version":3}]})", R"({"Copies":[{"Version":1},{"Version":2},{"Version":3}]})"},
        {"KitchenCustomizationModel", "the tasks of both, and the cash that is left after them",
         R"({"LastUpdated":1,"Cash":9,"CompletedTasksIds":["a"],"FirstSetupComplete":true})",
         R"({"LastUpdated":2,"Cash":5,"CashSpent":3,"CompletedTasksIds":["b"]})",
         R"({"Cash":6,"CashSpent":3,"CompletedTasksIds":["b","a"],"FirstSetupComplete":true})"},
        {"KitchenCustomizationModel", "the looks of both, but shown are those of the newer copy",
         R"({"LastUpdated":2,"AllCustomizationOptions":[{"OptionID":"a","OptionState":1},{"OptionID":"b","OptionState":4},
             {"OptionID":"c","OptionState":3},{"OptionID":"d","OptionState":4}]})",
         R"({"LastUpdated":1,"AllCustomizationOptions":[{"OptionID":"a","OptionState":2},{"OptionID":"b","OptionState":1},
             {"OptionID":"c","OptionState":2},{"OptionID":"e","OptionState":3}]})",
         R"({"AllCustomizationOptions":[{"OptionID":"a","OptionState":1},{"OptionID":"b","OptionState":2},
             {"OptionID":"c","OptionState":2},{"OptionID":"d","OptionState":4},{"OptionID":"e","OptionState":3}]})"},
        {"KitchenCustomizationModel", "what was taken back since stays away",
         R"({"LastUpdated":5,"TakenBackAt":5,"Cash":1})", R"({"LastUpdated":4,"Cash":9,"CompletedTasksIds":["a"]})",
         R"({"Cash":1,"CompletedTasksIds":[]})"},
        {"KitchenCustomizationModel", "the reveal of a kitchen for who learns that the one before it is complete",
         R"({"LastUpdated":2})",
         R"({"LastUpdated":1,"CompletedTaskSetIds":["a"],"SetsToShowUnlockCeremonyFor":["b"],"CanShowNewSetCeremony":true})",
         R"({"CompletedTaskSetIds":["a"],"SetsToShowUnlockCeremonyFor":["b"],"CanShowNewSetCeremony":true})"},
        {"KitchenCustomizationModel", "no reveal that either has seen",
         R"({"LastUpdated":2,"CompletedTaskSetIds":["a"],"SetsToShowUnlockCeremonyFor":["b"],"CanShowNewSetCeremony":true})",
         R"({"LastUpdated":1,"CompletedTaskSetIds":["a"]})",
         R"({"SetsToShowUnlockCeremonyFor":[],"CanShowNewSetCeremony":false})"},
        {"LocalSegmentationModel", "the later choice", R"({"LastSet":1,"ExperimentName":"a"})",
         R"({"LastSet":2,"ExperimentName":"b"})", R"({"ExperimentName":"b"})"},
        {"MetaProgressModel", "the avatars of both, and what this build does not know",
         R"({"Profile":{"avatars":["a","b"],"x":1}})", R"({"Profile":{"avatars":["c","a"],"y":2}})",
         R"({"Profile":{"avatars":["a","b","c"],"x":1,"y":2}})"},
        {"MiniGamesProgressModel", "the further status, the larger counts",
         R"({"Models":[{"LevelId":"a","CompletionStatus":4}]})",
         R"({"Models":[{"LevelId":"a","CompletionStatus":5,"NumTotalAttempts":2}]})",
         R"({"Models":[{"CompletionStatus":5,"NumTotalAttempts":2}]})"},
        {"PiggyBankDataModel", "of one bank the larger sum",
         R"({"CachedPiggyBankId":"a","CurrentTier":1,"CurrentCoinTotal":5})",
         R"({"CachedPiggyBankId":"a","CurrentTier":1,"CurrentCoinTotal":9})", R"({"CurrentCoinTotal":9})"},
        {"PiggyBankDataModel", "but not that of one that was bought since",
         R"({"CachedPiggyBankId":"a","CurrentTier":1,"CurrentCoinTotal":5})",
         R"({"CachedPiggyBankId":"a","CurrentCoinTotal":9})", R"({"CurrentTier":1,"CurrentCoinTotal":5})"},
        {"PiggyBankDataModel", "on either device", R"({"CachedPiggyBankId":"a","CurrentCoinTotal":9})",
         R"({"CachedPiggyBankId":"a","CurrentTier":1,"CurrentCoinTotal":5})",
         R"({"CurrentTier":1,"CurrentCoinTotal":5})"},
        {"PlayerAgeGateModel", "the lower age", R"({"PlayerAge":17,"PlayerAgeGateStatus":1})",
         R"({"PlayerAge":15,"PlayerAgeGateStatus":1,"ShouldUnlinkSocials":true})",
         R"({"PlayerAge":15,"ShouldUnlinkSocials":true})"},
        {"PlayerAgeGateModel", "the server may override it", R"({"PlayerAge":12,"PlayerAgeGateStatus":1})",
         R"({"PlayerAge":30,"PlayerAgeGateStatus":2})", R"({"PlayerAge":30,"PlayerAgeGateStatus":1})"},
        {"PlayerBehaviour", "the later first start, the lower first version, the later chat switch",
         R"({"FirstBootDate":1,"FirstBootAppVersion":"1.3.0","ClanChatActive":true,"ClanChatActiveTimeStamp":1})",
         R"({"FirstBootDate":2,"FirstBootAppVersion":"1.2.0","ClanChatActive":false,"ClanChatActiveTimeStamp":2})",
         R"({"FirstBootDate":2,"FirstBootAppVersion":"1.2.0","ClanChatActive":false})"},
        {"PlayerBehaviour", "the histories of both", R"({"SalesBrowsingAdvancedData":[{"Item1":"a","Item2":1}]})",
         R"({"SalesBrowsingAdvancedData":[{"Item1":"a","Item2":2},{"Item1":"a","Item2":1}]})",
         R"({"SalesBrowsingAdvancedData":[{"Item2":1},{"Item2":2}]})"},
        {"PlayerLivesStatusModel", "a promise that the device has settled does not come back",
         R"({"TimeOfLastDeduction":9})", R"({"TimeOfLastDeduction":5,"TimeOfLifeDeductionPromise":7})",
         R"({"TimeOfLastDeduction":9,"TimeOfLifeDeductionPromise":0})"},
        {"PlayerLivesStatusModel", "the later end of unlimited lives", R"({"UnlimitedLivesEnd":5})",
         R"({"UnlimitedLivesEnd":9})", R"({"UnlimitedLivesEnd":9,"TimeStamp":0})", true},
        {"PlayerScoresCache", "the higher scores of a newer copy",
         R"({"TimeStamp":1,"CachedPlayerScores":{"a":5,"b":5}})",
         R"({"TimeStamp":2,"CachedPlayerScores":{"a":1,"b":9}})", R"({"CachedPlayerScores":{"a":5,"b":9}})"},
        {"PlayerScoresCache", "none of a copy that is not newer", R"({"TimeStamp":2})",
         R"({"TimeStamp":2,"CachedPlayerScores":{"a":1}})", R"({"CachedPlayerScores":{}})"},
        {"PurchaseHistoryModel", "each purchase once, by time", R"({"PurchaseHistory":[{"time":1},{"time":3}]})",
         R"({"PurchaseHistory":[{"time":1},{"time":2}]})", R"({"PurchaseHistory":[{"time":1},{"time":2},{"time":3}]})"},
        {"PurchaseHistoryModel", "which was granted again when the save had lost it",
         R"({"PurchaseHistory":[{"time":9,"transactionID":"t"}]})",
         R"({"PurchaseHistory":[{"time":1,"transactionID":"t"},{"time":2,"transactionID":"u"}]})",
         R"({"PurchaseHistory":[{"time":2,"transactionID":"u"},{"time":9,"transactionID":"t"}]})"},
        {"RecipeEventProgressModel", "the stored stamp decides whose list it is, and the higher stars stay",
         R"({"LastUpdated":1,"TutorialComplete":true,"RecipeEventProgressData":[{"DishId":"a","StarsCount":3},{"DishId":"b"}]})",
         R"({"LastUpdated":2,"RecipeEventProgressData":[{"DishId":"c"},{"DishId":"a","StarsCount":1}]})",
         R"({"LastUpdated":2,"RecipeEventProgressData":[{"DishId":"c"},{"DishId":"a","StarsCount":3},{"DishId":"b"}]})"},
        {"RecipeEventProgressModel", "also the higher stars of an older copy",
         R"({"LastUpdated":2,"RecipeEventProgressData":[{"DishId":"a","StarsCount":1}]})",
         R"({"LastUpdated":1,"RecipeEventProgressData":[{"DishId":"a","StarsCount":3},{"DishId":"b"}]})",
         R"({"RecipeEventProgressData":[{"StarsCount":3},{"DishId":"b"}]})"},
        {"RecipeModel", "the higher medal",
         R"({"m_unlockedRecipeNumbers":[{"m_recipeNumber":4,"m_masteryLevel":1},{"m_recipeNumber":5,"m_masteryLevel":3}]})",
         R"({"m_unlockedRecipeNumbers":[{"m_recipeNumber":5,"m_masteryLevel":1},{"m_recipeNumber":4,"m_masteryLevel":2}]})",
         R"({"m_unlockedRecipeNumbers":[{"m_masteryLevel":2},{"m_masteryLevel":3}]})"},
        {"RewardDepotModel", "what the server has redeemed goes, what it has never seen stays",
         R"({"NextId":5,"Rewards":[{"set":2},{"set":3},{"set":4}]})", R"({"NextId":4,"Rewards":[{"set":3}]})",
         R"({"NextId":5,"Rewards":[{"set":3},{"set":4}]})"},
        {"RewardDepotModel", "what the device has redeemed does not come back", R"({"NextId":5})",
         R"({"NextId":7,"Rewards":[{"set":4},{"setReference":4},{"set":6}]})", R"({"NextId":7,"Rewards":[{"set":6}]})"},
        {"RewardDepotModel", "of two rewards with one id the device's moves, with its ad reward",
         R"({"NextId":5,"Rewards":[{"set":4,"type":1},{"setReference":4,"type":1}]})",
         R"({"NextId":5,"Rewards":[{"set":4,"type":2}]})",
         R"({"NextId":6,"Rewards":[{"set":5,"type":1},{"set":0,"setReference":5},{"set":4,"type":2}]})"},
        {"RewardDepotModel", "after which the other device has each once",
         R"({"NextId":5,"Rewards":[{"set":4,"type":2}]})",
         R"({"NextId":6,"Rewards":[{"set":5,"type":1},{"set":4,"type":2}]})",
         R"({"NextId":6,"Rewards":[{"set":4,"type":2},{"set":5,"type":1}]})"},
        {"RewardDepotModel", "unique ids: what neither has redeemed stays, whichever ids the other has passed",
         R"({"NextId":3,"Rewards":[{"set":1,"uniqueId":"a"},{"set":2,"uniqueId":"b"}],"Redeemed":{"c":3}})",
         R"({"NextId":9,"Rewards":[{"set":2,"uniqueId":"d"},{"set":7,"uniqueId":"c"}],"Redeemed":{"b":9}})",
         R"({"Rewards":[{"set":1,"uniqueId":"a"},{"set":2,"uniqueId":"d"}],"Redeemed":{"b":9,"c":3}})"},
        {"RewardDepotModel", "unique ids: equal payouts are two rewards, and one that has moved is one",
         R"({"NextId":3,"Rewards":[{"set":1,"uniqueId":"a"},{"set":2,"uniqueId":"b"}]})",
         R"({"NextId":4,"Rewards":[{"set":1,"uniqueId":"c"},{"set":3,"uniqueId":"b"}]})",
         R"({"Rewards":[{"set":4,"uniqueId":"a"},{"set":1,"uniqueId":"c"},{"set":3,"uniqueId":"b"}]})"},
        {"SalesDataModel", "the newer list of sales, the larger counts and flags",
         R"({"CachedActiveSales":{"a":1},"SalePurchaseHistory":{"a":2,"b":2},"SeenSales":{"a":false,"b":true}})",
         R"({"LastCachedActiveSalesUpdate":1,"SalePurchaseHistory":{"a":3,"b":1},"SeenSales":{"a":true,"b":false}})",
         R"({"CachedActiveSales":{},"SalePurchaseHistory":{"a":3,"b":2},"SeenSales":{"a":true,"b":true}})"},
        {"SessionDataModel", "the larger numbers, the device's counters",
         R"({"session":{"SessionNumber":5,"ActiveDays":3,"ClanGiftsSent":1}})",
         R"({"session":{"SessionNumber":7,"ActiveDays":2,"ClanGiftsSent":9}})",
         R"({"session":{"SessionNumber":7,"ActiveDays":3,"ClanGiftsSent":1}})"},
        {"TutorialProgressModel", "complete on either is complete",
         R"({"Tutorials":[{"Identifier":"a","State":1},{"Identifier":"b"}]})",
         R"({"Tutorials":[{"Identifier":"b","State":1},{"Identifier":"a"}]})",
         R"({"Tutorials":[{"State":1},{"State":1}]})"},
        {"WelcomeBackGiftsSaveData", "the later claim, the larger count",
         R"({"ClaimedGifts":{"a":{"ClaimedAt":"2030-01-01","Count":3}}})",
         R"({"ClaimedGifts":{"a":{"ClaimedAt":"2030-01-02","Count":1}}})",
         R"({"ClaimedGifts":{"a":{"ClaimedAt":"2030-01-02T00:00:00+00:00","Count":3}}})"},
        {"WinStreakProgressModel", "a newer copy wins with a shorter streak", R"({"Streak":9,"LastUpdated":1})",
         R"({"Streak":0,"LastUpdated":2})", R"({"Streak":0,"LastUpdated":2})"},
        {"WinStreakProgressModel", "and over one that a clock far ahead has stamped",
         R"({"Streak":9,"LastUpdated":99999999999})", R"({"Streak":2,"LastUpdated":1})", R"({"Streak":2})"},
        {"WinStreakProgressModel", "a tie goes to the device", R"({"Streak":1,"LastUpdated":2})",
         R"({"Streak":9,"LastUpdated":2})", R"({"Streak":1})"},
    };
    // The order within a row matters: local is always the set that Merge is called on, and server
    // is the one passed to it. Ties and the moving of ids depend on that side, so swapping them
    // would change the expected result.
    for (const auto& row : rows) {
        SCOPED_TRACE(row.rule);
        ModelSet local = ReadOne(row.model, row.local);
        // Every row checks the reload, also where it is false, so a rule that begins to ask for
        // one without need is noticed.
        EXPECT_EQ(local.Merge(ReadOne(row.model, row.server)).RequiresMainMenuReload, row.reloads);
        // The merge above has already changed local, so this has to come after it. Only the
        // members that merged names are compared; the rest of the record may differ.
        ExpectRecord(ParseJson(Write(std::move(local))), row.model, row.merged);
    }
}

// The coins are a reward that must not be paid twice. A set read from empty records does not
// receive them, as the list in AnEmptySaveLearnsAllThatTheServerHasButWhatBelongsToTheDevice
// shows, whereas the new models used here do.
TEST_F(ModelRecords, UnclaimedCoinsComeFromTheServerOnlyOnceAndOnlyToADeviceWithoutASave) {
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    registry.Get<PlayerBehaviour>()->AdsWatched = 1;  // an untouched model would be replaced whole
    // Taken after AdsWatched was set, so that the copy holds a PlayerBehaviour that is no longer
    // untouched.
    ModelSet local = registry.Copy();
    local.Merge(Read(full));
    // A reference into the set, not a copy. It is read again after the second merge and so relies
    // on that merge changing this PlayerBehaviour in place.
    int& coins = local.Find<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward;
    // Reads the 30 coins and sets them to 0 in one step, as a claim by the player would.
    EXPECT_EQ(std::exchange(coins, 0), 30);
    local.Merge(Read(full));
    // The server still offered 30 in the second merge, so a rule that took the larger number would
    // give 30 here.
    EXPECT_EQ(coins, 0);
}
