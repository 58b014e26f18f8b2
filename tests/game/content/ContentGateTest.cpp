/*
 * Opens content gates in a running game and checks what the player sees until the needed packs are
 * there. The fixture adds a pack to the manifest that can't be fetched, and each gate's callbacks
 * append a word to one string, so a callback that comes twice shows up as a repeated word. The
 * tests open a gate or start a scene change, then step the game until the gate's screen reaches
 * the awaited state. The last three tests build a Game themselves, because they need their own
 * folders in place before the services start.
 */
#include "game/content/QJContentSystem.h"

#include "game/RunningGame.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"
#include "packages/DLCService/GameContentManifest.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/FileManagement/ZipArchive.h"

// The real game, offline, to which the server has promised one pack more than it has.
struct ContentGates : RunningGame {
    // The range at the end is what requests are matched against: MATCH_LEVELS_#150 finds this pack
    // because 150 lies within 101-200.
    static constexpr auto missingPack = "V1_ALL_ANY_UNI_MATCH_LEVELS_101-200";
    static constexpr auto missingFile = "https://packs.test/V1_ALL_ANY_UNI_MATCH_LEVELS_101-200_1a2b.zip";
    // The RunningGame base is constructed before these members, so its project and services can
    // already be looked up here.
    QJContentSystem& content = *Project().ContentSystem;
    DLCService& files = *ServiceManager::Get<DLCService>();
    UnencryptedFileSystem shipped{game.Initialization().startup.setup.packs},
        device{game.Initialization().startup.setup.player};
    std::string events;

    // Extends the shipped list instead of replacing it, so the packs that really ship stay known
    // and only the added one is missing.
    ContentGates() {
        auto text = shipped.LoadFile("GameContentManifest/GameContentManifest.json").value();
        DLCManifest manifest = GameContentManifest::Read(text, GameContentManifestSource::Embedded).ToDLCManifest();
        // 10 << 20 is 10,485,760 bytes, which the progress text shows as 10.0 MB.
        manifest.files.push_back({missingPack, missingFile, "", 10 << 20, DLCFileType::Zip});
        (void)files.LoadDLCManifest(manifest);
    }
    void TearDown() override { logged.Take(); }  // the failed downloads

    // The result is true both when the gate passes at once and when it stays open behind a screen,
    // and false when another gate is already active. To tell the first two apart, look at events
    // or Screen().
    bool Open(const std::string& request, const std::string& uiParameters = "", bool canCancel = false) {
        VirtualContentDependency need("Need");
        need.AddRequest({request, 1});
        need.AddRequest({"RECIPES_DAILYEVENT_**", 1});  // which is there
        ContentGate gate{request, need, [this] { events += "passed "; }, nullptr, uiParameters};
        // Without this callback the gate offers no close button and the back key leaves it
        // standing.
        if (canCancel) gate.OnCancelled = [this] { events += "cancelled "; };
        return content.ContentGatingSystem.TryOpenGate(gate);
    }
    Ref<QJContentGateUI> Screen() { return game.engine.Root().GetInChildren<QJContentGateUI>(); }
    bool IsShown(const char* part) {
        auto object = Find(part);
        return object && object->IsActive();
    }
};

TEST_F(ContentGates, PassAtOnceWhenAllIsThere) {
    OpenHome();
    EXPECT_TRUE(Open("MATCH_DATA"));
    // Checked without a frame in between: the callback runs inside TryOpenGate when nothing is
    // missing.
    EXPECT_EQ(events, "passed ");
    EXPECT_TRUE(WaitFor([&] { return !Screen() && !content.ContentGatingSystem.GateIsActive(); }));
}

TEST_F(ContentGates, GiveAdviceWhenADownloadFailsAndPassOnceItHasCome) {
    OpenHome();
    ASSERT_TRUE(Open("MATCH_LEVELS_#150"));
    EXPECT_TRUE(WaitFor([&] { return IsShown("ProgressDisplay"); }));
    EXPECT_EQ(TextOf("DataText"), "0.0 of 10.0 MB");
    // The second gate is refused although its own content is there, and the first stays active.
    EXPECT_FALSE(Open("MATCH_DATA"));  // one at a time
    EXPECT_TRUE(logged.Take().contains("Can't set MATCH_DATA as active gate while gate MATCH_LEVELS_#150 is"));
    EXPECT_FALSE(IsShown("closeButton"));
    PressBack();
    EXPECT_TRUE(content.ContentGatingSystem.GateIsActive() && !CurrentPopup());

    EXPECT_TRUE(WaitFor([&] { return IsShown("ErrorDisplay"); }, 300));
    EXPECT_EQ(TextOf("ErrorMessage"), "This hasn't arrived yet. Please check your internet.");
    // The error details open only when the corners are pressed in the order 0, 1, 2, 3 and in
    // quick succession. A pause of 1.1 is too long, and ending with 3, 2 is wrong. The good
    // attempt follows directly on the wrong one, so leftover presses must not spoil it.
    auto pressCorners = [&](std::vector<int> corners, float pause) {
        for (int corner : corners) {
            Find(fmt::format("corner{}", corner))->Get<Button>()->Press();
            Wait(pause);
        }
        return IsShown("ErrorDetailDisplay");
    };
    EXPECT_FALSE(pressCorners({0, 1, 2, 3}, 1.1f));
    EXPECT_FALSE(pressCorners({0, 1, 3, 2}, 0.1f));
    EXPECT_TRUE(pressCorners({0, 1, 2, 3}, 0.1f));
    EXPECT_TRUE(TextOf("ErrorDetailMessage").contains(missingPack));
    Find("closeDetails")->Get<Button>()->Press();
    // The doubled braces are fmt's escape for single ones, so the file reads {"Name":
    // "V1_ALL_..."}.
    std::string pack = MakeZipArchive({{"Info.json", fmt::format(R"({{"Name": "{}"}})", missingPack)}});
    // Puts the archive where a finished download would lie, under the file name from the address,
    // so that the retry can succeed without a server.
    ASSERT_TRUE(device.SaveFile(std::string("DLC/") + missingPack + "_1a2b.zip", pack));
    Press("RetryButton");
    EXPECT_TRUE(WaitFor([&] { return events == "passed " && !Screen(); }, 300));
    EXPECT_TRUE(content.ContentPackManager.GetPack(missingPack));
}

TEST_F(ContentGates, InTheBackgroundShowOnlyALastingFailureAndCanBeCancelled) {
    OpenHome();
    ASSERT_TRUE(Open("MATCH_LEVELS_#150", "NonBlockingBackground", true));
    // Asks the availability manager, since a background gate has no screen yet from which the
    // failure could be read.
    auto hasFailed = [&] {
        return content.ContentAvailabilityManager.GetPackAvailability(missingPack).State
               == AvailabilityState::NotProgressing;
    };
    EXPECT_TRUE(WaitFor(hasFailed, 300));
    // The panel must stay away for 9 seconds after the failure and be there after 11, so a failure
    // that soon passes doesn't disturb the player.
    Wait(9);
    EXPECT_FALSE(IsShown("Panel"));
    Wait(2);
    EXPECT_TRUE(IsShown("Panel"));
    PressBack();
    // The second way of closing, pressed while the panel is still leaving, must not call
    // OnCancelled again.
    Press("CloseButton");  // while it goes
    EXPECT_EQ(events, "cancelled ");
    EXPECT_TRUE(WaitFor([&] { return !Screen(); }));
}

TEST_F(ContentGates, StandBeforeASceneWhoseContentIsMissing) {
    OpenHome();
    content.SceneTransitionHandler.StartTransitionToScene({.target = Project().SceneSettings->matchGameScene});
    EXPECT_FALSE(Project().TransitionService->IsTransitioning());
    EXPECT_TRUE(WaitFor([&] { return IsShown("Panel"); }));
}

TEST(ContentSystem, EndsTheStartUpWhenNoManifestShips) {
    LoggedLines logged;
    TemporaryFolder nothing;
    Game game({.packs = nothing.path});
    EXPECT_THROW(game.StartServices(), DataError);
}

TEST(ContentSystem, FetchesADamagedPackAnew) {
    LoggedLines logged;
    TemporaryFolder device;
    // Runs one whole start and counts the packs. The Game ends with the call, so the next start
    // has to read the device folder afresh.
    auto packsOfAStart = [&](std::size_t awaited) {  // the last ones may still be on their way when it ends
        Game game({.player = device.path + "/player"});
        game.StartServices();
        auto count = [] { return Project().ContentSystem->ContentPackManager.Packs().size(); };
        while (count() < awaited) game.engine.Step();
        return count();
    };
    const std::size_t whole = packsOfAStart(1);
    // An Info.json cut to zero bytes is no longer valid JSON, so the unpacked folder can't be
    // taken as a pack and has to be replaced.
    for (auto& entry : std::filesystem::directory_iterator(device.path + "/player/DLC"))
        if (entry.is_directory()) std::filesystem::resize_file(entry.path() / "Info.json", 0);
    // More than before is fine, because the first start was only awaited until it had one pack.
    EXPECT_GE(packsOfAStart(whole), whole);
}

TEST(ContentSystem, PlaysTheLevelsThatShipWhenAPacksLibraryIsDamaged) {
    LoggedLines logged;
    TemporaryFolder packs;
    UnencryptedFileSystem files(packs.path);
    const std::string name = "V1_ALL_ANY_UNI_MATCH_DATA";
    Json file = {{"asset_id", name}, {"source_url", "https://packs.test/" + name + "_1.zip"}, {"type", 1}};
    Json info = {{"Name", name}};
    // Maps the virtual path Match/Data/LevelLibrary.json to Library.json in the pack's Data
    // folder, whose content is a lone bracket and can't be parsed.
    info["VirtualMap"]["VirtualSubFolders"]["Match"]["VirtualSubFolders"]["Data"]["VirtualResources"] = {
        {"LevelLibrary.json", {{"Name", "LevelLibrary.json"}, {"FileSystemPath", "Library.json"}}}};
    std::string pack = MakeZipArchive({{"Info.json", PrintJson(info)}, {"Data/Library.json", "["}});
    ASSERT_TRUE(files.SaveFile("PrePackedContent/" + name + "_1.zip", pack));
    ASSERT_TRUE(files.SaveFile("GameContentManifest/GameContentManifest.json",
                               PrintJson({{"dlc_manifest_list", {file}}, {"version_name", "1"}})));
    Game game({.packs = packs.path});
    game.StartServices();
    // Proves that the damaged library really is in place, so the levels counted next were loaded
    // in spite of it.
    EXPECT_TRUE(Project().ContentSystem->CAS.Find("Match/Data/LevelLibrary.json"));
    EXPECT_GT(LevelServices::Current().levels.GetLevelCount(), 0);
}
