/*
 * Provokes errors in a running game and reads the crash reports back from the disk. A report
 * consists of a folder with the message, the stack, metadata and a log of where the player has
 * been, to which the zipped saves may be added. The tests cover what goes into that log, when the
 * saves are attached, and what happens when they can't be read. The log buffer and the archive are
 * also tested on their own, without a game.
 */
#include "engine/Screen.h"
#include "game/RunningGame.h"
#include "game/debug/crashes/CrashLoggingServiceIntegrator.h"
#include "game/debug/crashes/SaveDataZip.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/HomeScreen.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/RemoteSettingsService/ReadModel.h"
#include "packages/gamemanager/GameManagerService.h"

#include <regex>
#include <zip.h>

namespace {
// Reads an archive from memory into a map from file name to contents, and throws if the bytes
// can't be opened as one. The source doesn't take over the buffer, so the string has to outlive
// the archive.
std::map<std::string, std::string> Unzipped(const std::string& bytes) {
    zip_t* archive =
        zip_open_from_source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), ZIP_CHECKCONS, nullptr);
    if (!archive) throw std::runtime_error("no ZIP archive");
    std::map<std::string, std::string> files;
    for (int i = 0; i < zip_get_num_entries(archive, 0); ++i) {
        // One read of at most 100 bytes is made per file, so the samples packed in these tests
        // have to stay that short.
        char contents[100];
        zip_file_t* file = zip_fopen_index(archive, i, 0);
        files[zip_get_name(archive, i, 0)].assign(contents, zip_fread(file, contents, sizeof contents));
        zip_fclose(file);
    }
    // Discarding frees the archive without trying to write anything back.
    zip_discard(archive);
    return files;
}

struct CrashLogging : RunningGame {
    CrashLoggingServiceIntegrator& integrator = *CrashLoggingServiceIntegrator::Instance();

    // Relies on the reporter listing its newest report last. A missing report gives a text of its
    // own, so a failed comparison shows whether the report or just the file was absent.
    std::string InNewestReport(const std::string& file) {
        auto reports = integrator.Reporter().Reports();
        if (reports.empty()) return "(no report)";
        return UnencryptedFileSystem(integrator.Reporter().Folder()).LoadFile(reports.back() + "/" + file).value_or("");
    }
};
}

TEST_F(CrashLogging, ALoggedExceptionIsReportedWithThePlayerAndWhereTheyHaveBeen) {
    ServiceManager::Get<GameManagerService>()->OnIdChanged.Raise("p7");
    Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
    ASSERT_TRUE(ComesTo("MatchGameScene") && WaitFor([] { return bool(CurrentPopup()); }));
    // ObjectiveInfoPopup is still in front, so the log expected below names that one and not this.
    CurrentScene().PopupManager->Open(
        LoadScreen<AbstractPopupController>("Prefabs/UI/Popups/QuitLevelPopup"));  // only queued
    DebugManager::BreadcrumbLeft("Purchase coins success");
    // The same exception comes in three successive frames, yet just one report may result.
    for (int frame = 0; frame < 3; ++frame, Step()) Guard("the shop", [] { throw std::runtime_error("no price"); });
    logged.Take();

    EXPECT_EQ(integrator.Reporter().Reports().size(), 1u);
    EXPECT_EQ(InNewestReport("message.txt"), "the shop: no price\n");
    EXPECT_TRUE(InNewestReport("stack.txt").contains("ALoggedExceptionIsReported"));
    // The time stamps, ten characters of date and eight of time in square brackets, are cut out,
    // since they differ from run to run.
    EXPECT_EQ(std::regex_replace(InNewestReport("CrashLogAttachment"), std::regex(R"(\[[\d/]{10} [\d:]{8}\] )"), ""),
              "Player Id: p7\n\nStart loading MatchGameScene\nShowing MatchGameScene\nStart level "
                  + Match().LevelFileName()
                  + "\nFinished loading MatchGameScene\nPopup opened ObjectiveInfoPopup\nPurchase coins success\n");
    Json metadata = ParseJson(InNewestReport("metadata.json"));
    EXPECT_EQ(metadata["UserId"], "p7");
    EXPECT_EQ(metadata["StoreVendor"], "GooglePlay");
    EXPECT_EQ(metadata["GMEnvironment"], "Development");
    EXPECT_EQ(metadata["Current Level Number"], "1");
}

TEST_F(CrashLogging, AReportNamesThePagesOfTheMainMenuThatWereOpened) {
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return HomeScreen::Current()->BootFlowCompleted(); }));
    Press("ClanTabButton");
    Wait(1);
    Guard("the team", [] { throw std::runtime_error("no members"); });
    Step();
    logged.Take();
    // The line names the page that was opened, not the button that was pressed.
    EXPECT_TRUE(InNewestReport("CrashLogAttachment").contains("Main Menu Tab switched to \"SocialTab\""));
}

TEST_F(CrashLogging, TheSavesGoWithAReportOnlyWhereAllowedAndWanted) {
    struct Case {
        bool isAllowed, isForced;
        ErrorReportData error;
        bool hasSaves;
    };
    // Permission comes first: the last case is forced and names the data store, yet sends no
    // saves. With permission, either the force flag or a mention of DataStoreManager is enough, be
    // it in the message (third case) or in the stack (fourth).
    const Case cases[] = {{true, false, {"no price", "Shop::Buy()"}, false},
                          {true, true, {"no price"}, true},
                          {true, false, {"in DataStoreManager.RegisterStorage"}, true},
                          {true, false, {"no price", "DataStoreManager::Register(Storage)"}, true},
                          {false, true, {"in DataStoreManager.RegisterStorage"}, false}};
    for (const Case& each : cases) {
        integrator.OnRemoteSettingsUpdated(ReadModel<CrashLoggingSettingsModel>({{"allowSaveUpload", each.isAllowed}}));
        integrator.ForceSendSaveGameInAttachment = each.isForced;
        // Saves are attached last, so the last file name settles the case. The pointer difference
        // prints the index of the case that failed.
        EXPECT_EQ(integrator.AttachReportFiles(each.error).back().FileName,
                  each.hasSaves ? "SaveData.zip" : "CrashLogAttachment")
            << &each - cases;
    }
}

TEST_F(CrashLogging, SavesThatCannotBeReadCostOnlyTheirAttachment) {
    TemporaryFolder device;
    std::filesystem::create_symlink("player", device.path + "/player");  // to itself: nobody can read it
    integrator.Integrate(nullptr, EncryptedFileSystem(device.path + "/player", "key"));
    // The message below has nothing to do with stored data, so without this the broken saves would
    // not be asked for.
    integrator.ForceSendSaveGameInAttachment = true;
    integrator.Service().TrackError("no price");
    EXPECT_TRUE(InNewestReport("CrashLogAttachment").contains("Error trying to zip save game"));
    EXPECT_TRUE(logged.Take().contains("Error trying to zip save game"));
}

TEST(CrashLogAttachment, KeepsTheNewestLines) {
    CrashLogAttachment log;
    for (std::size_t line = 0; line <= log.linesKept; ++line) log.AppendLog(fmt::format("<{}>", line));
    EXPECT_FALSE(log.ToString().contains("<0>"));
    EXPECT_TRUE(log.ToString().contains("<1>"));
}

TEST(SaveDataZip, HoldsTheSavesButNeitherDownloadsNorTheLogin) {
    TemporaryFolder device;
    // The base path itself has a folder named OTA in it. What is left out must therefore be judged
    // by the path below the base, or no save would be packed.
    UnencryptedFileSystem files(device.path + "/OTA/player");
    EncryptedFileSystem encrypted(files.GetBasePath(), "key");
    // With nothing saved the result must still open as an archive, as Unzipped would throw
    // otherwise.
    EXPECT_TRUE(Unzipped(ZipSaveData(encrypted)).empty());

    // The damaged store starts with a zero byte, so its length is given; a plain literal would end
    // there. These files are written unencrypted and must arrive byte for byte.
    std::map<std::string, std::string> saves = {
        {"DLCState.json", "{}"}, {"Datastores/damaged.ds", std::string("\0\xff", 2)}, {"empty", ""}};
    for (const auto& [name, contents] : saves) ASSERT_TRUE(files.SaveFile(name, contents));
    // This one is stored encrypted but expected as readable JSON, so packing has to decrypt what
    // it can.
    saves["Datastores/Inventory.ds"] = R"({"Coin": 5})";
    ASSERT_TRUE(encrypted.SaveFile("Datastores/Inventory.ds", R"({"Coin": 5})"));
    std::string login = fmt::format("Datastores/{}", AuthData::fullName);
    std::string nextLogin = fmt::format("Datastores/{}", NextAuthData::fullName);
    // Both logins are left out, also their unreadable copies, and so are download folders at any
    // depth, as the OTA within a shows. DLCState.json above is kept although its name starts like
    // the DLC folder.
    for (std::string name : {login + ".ds",
                             login + ".unreadable.ds",
                             nextLogin + ".ds",
                             {"DLC/pack"},
                             {"a/OTA/b/c"},
                             {"OtaContent/levels"}})
        ASSERT_TRUE(files.SaveFile(name, "left out"));
    EXPECT_EQ(Unzipped(ZipSaveData(encrypted)), saves);
}
