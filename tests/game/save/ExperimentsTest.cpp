/*
 * Checks two things that depend on the player's save: which local experiment is in force, and when
 * a predicted spender is announced. For experiments, the fixture writes a configuration and two
 * data files into a temporary folder, and each start builds new services over it and reads the
 * moves of one level. A second folder lasts through the whole test, so a later start can use what
 * an earlier one has left there. The spender test runs in a game and triggers the announcement by
 * asking for a save.
 */
#include "game/RunningGame.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/experiments/ExperimentCheck.h"
#include "game/save/experiments/LocalExperimentService.h"
#include "game/save/experiments/LocalSegmentationModel.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
struct LocalExperiments : RunningGame {
    // Wraps a level as the override for level "L". The three braces at the end close the objects
    // that the raw string opens.
    static std::string DataFile(const std::string& level) {
        return R"({"SerializedProgressModels": {"Vantrel.RemoteLevelSettingsOverride": {"L": )" + level + "}}}";
    }
    LocalExperiments() {
        // Weights of 1 and 0 make the draw certain: "Drawn" is the only possible outcome, and
        // "ByName" comes up only if the save already names it.
        Ship("LocalSegmentationConfig.json", R"([{"groupName": "G", "experiments": [
            {"experimentName": "Drawn", "weight": 1, "experimentDataFile": "drawn.json"},
            {"experimentName": "ByName", "weight": 0, "experimentDataFile": "byname.json"}]}])");
        Ship("drawn.json", DataFile(R"({"mode": {"type": "MoveCount", "moves": 11}, "starValues": [1, 2, 3]})"));
        Ship("byname.json", DataFile(R"({"mode": {"type": "MoveCount", "moves": 22}, "starValues": [1, 2]})"));
    }
    // A fatal assertion cannot stand in a constructor, hence this void method. Its failure ends
    // Ship but not the caller.
    void Ship(const std::string& file, const std::string& text) { ASSERT_TRUE(shippedFiles.SaveFile(file, text)); }

    // Starts with that experiment in the save, and tells the saved experiment and the moves of the level afterwards.
    std::string StartWith(const std::string& saved) {
        Ref<LocalSegmentationModel> model = Project().Player->Model<LocalSegmentationModel>();
        model->SetExperiment(saved, "G");
        LocalSegmentationService segmentation(shipped, playerFiles);
        segmentation.Initialise();
        // New for each start, so no override from the start before can reach the level.
        GameSettingsDataModelProvider provider;
        LocalExperimentService(*Project().Player, segmentation, provider).Initialise();
        RawLevelData level;
        // Without an override the level keeps its default moves, which then appear in the result.
        if (provider.levelOverrides) provider.levelOverrides->TryApplyOverrides("L", level);
        return fmt::format("{} {}", model->ExperimentName, level.mode.moves);
    }

    // The folders must be declared before the file systems and resources, whose initialisers read
    // their paths.
    TemporaryFolder shippedFolder, playerFolder;
    UnencryptedFileSystem shippedFiles{shippedFolder.path}, playerFiles{playerFolder.path};
    Resources shipped{shippedFolder.path};
};
using PredictedSpender = RunningGame;
}

TEST_F(LocalExperiments, APlayerKeepsTheirExperimentForAsLongAsItExists) {
    EXPECT_EQ(StartWith(""), "Drawn 11");
    EXPECT_EQ(StartWith("ByName"), "ByName 22");
    // A name that the configuration does not have is replaced by a new draw.
    EXPECT_EQ(StartWith("Withdrawn"), "Drawn 11");
}

TEST_F(LocalExperiments, FilesThatCannotBeReadLeaveTheInstalledExperiment) {
    EXPECT_EQ(StartWith("ByName"), "ByName 22");
    ASSERT_TRUE(shippedFiles.DeleteFile("byname.json"));
    // The shipped file is gone, so the 22 moves can only come from what the start before has left.
    // The failure still has to be logged with the file's name.
    EXPECT_EQ(StartWith("ByName"), "ByName 22");
    EXPECT_TRUE(logged.Take().contains("byname.json"));
    Ship("LocalSegmentationConfig.json", "[{");
    EXPECT_EQ(StartWith("ByName"), "ByName 22");
    EXPECT_TRUE(logged.Take().contains("LocalSegmentationConfig"));
}

TEST_F(LocalExperiments, TheCheckWantsThreeStarValuesAndMovesNearTheShippedOnes) {
    LocalSegmentationService segmentation(shipped, playerFiles);
    segmentation.Initialise();
    RawLevelData level;
    level.mode.type = "MoveCount";
    level.mode.moves = 20;
    // Against 20 shipped moves, the 11 of "drawn.json" are 9 away and too far, while the 22 of
    // "byname.json" are near enough. That one fails for its two star values instead.
    EXPECT_EQ(CheckExperiments(segmentation, [&](auto&) { return level; }),
              (std::vector<std::string>{"drawn.json: L is too far from its shipped 20 moves",
                                        "byname.json: L needs three star values"}));
}

TEST_F(PredictedSpender, CountsOnlyCoinsThatAreSpentAndIsAnnouncedOnceOnTheFirstDay) {
    Player& player = *Project().Player;
    Ref<PlayerBehaviour> behaviour = player.Model<PlayerBehaviour>();
    behaviour->FirstBootDate = TimeUtils::GetUtcNow();
    // Coins are added to the block too and later taken out of it. Neither step is spending, so
    // just the 120 taken from the inventory count.
    player.Inventory.Add("Coin", 500, true);
    player.Inventory.TryTake("Coin", 120);
    player.Inventory.SubtractItemFromInventoryBlock("Coin", 500);
    EXPECT_EQ(behaviour->TotalCoinsSpent, 120);

    int signals = 0;
    Project().SignalBus->Subscribe<PredictedSpenderSignal>(this, [&signals] { ++signals; });
    auto signalsAfterSave = [&](int adsWatched, std::chrono::seconds age) {
        behaviour->AdsWatched = adsWatched;
        // The age is set and not added, so the clock can go back from 25 to 23 hours between
        // calls.
        clock.skipped = age;
        Step();
        player.RequestWriteProgressSaveDataToExternal("a test");
        return signals;
    };
    // Nine adverts are too few, and ten are too late after 25 hours. Ten within the first day send
    // the signal, and the eleventh does not repeat it.
    EXPECT_EQ(signalsAfterSave(9, 1h), 0);
    EXPECT_EQ(signalsAfterSave(10, 25h), 0);
    EXPECT_EQ(signalsAfterSave(10, 23h), 1);
    EXPECT_EQ(signalsAfterSave(11, 23h), 1);
}
