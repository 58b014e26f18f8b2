#include "app/Options.h"
#include "game/debug/DebugBench.h"
#include "packages/BuildManager/Settings.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/gamemanager/GmBaseUrl.h"
#include "packages/serialisation/Serialisation.h"

namespace {
// The shipped data, as a build for that environment has them.
struct DataOfBuild : TemporaryFolder {
    explicit DataOfBuild(const std::string& environment) {
        std::filesystem::copy("data", path, std::filesystem::copy_options::recursive);
        (void)UnencryptedFileSystem(path).SaveFile(
            "BuildData.json", R"({"ApplicationVersion": "1.32.0", "GMEnvironment": ")" + environment + "\"}");
    }
};

struct Variable {
    Variable(const char* name, const char* value) : name(name) { setenv(name, value, true); }
    ~Variable() { unsetenv(name); }
    const char* name;
};

// What a tester's own catalogue and preferences would open.
void PlantTestersFiles(const std::string& player) {
    OTAModel block;
    block.Type = OTAContentResponse::otaJsonTypeKey;
    block.JsonData.type = DebugMenuOTASettings::key;
    block.JsonData.payload = {{"Priority", 9}, {"enabled", true}, {"passwordRequired", false}, {"numClicksToOpen", 7}};
    ContentDataStore catalogue;
    catalogue.ContentCatalogModel.OtaCatalog.Catalog["menu"] = block;
    UnencryptedFileSystem files(player);
    (void)files.SaveFile("MockServerContentEngineData.json", Serialize(catalogue));
    (void)files.SaveFile("preferences.json", R"({"Vantrel_Debug_Player": "True"})");
}

bool IsRefused(std::string option) {
    std::string program = "brevlin", value = "1";
    char* words[] = {program.data(), option.data(), value.data()};
    try {
        Options(words, /*isForPlayers=*/true);
        return false;
    } catch (const std::invalid_argument& error) { return std::string(error.what()).contains("there is no option"); }
}
}

TEST(BuildForPlayers, HasNoWayToTestersToolsThroughVariablesOptionsOrThePlayersFolder) {
    const Variable environment("BREVLIN_GM_ENVIRONMENT", "Staging"), domain("BREVLIN_PRODUCTION_DOMAIN", "own.test"),
        hosts("BREVLIN_HOSTS", R"({"api.own.test": "127.0.0.1:1"})");
    for (const char* built : {"Development", "Production"}) {
        SCOPED_TRACE(built);
        const bool isForTesters = built == std::string("Development");
        const DataOfBuild data(built);
        TemporaryFolder folder;
        PlantTestersFiles(folder.path + "/player");
        DebugSessions::Session session({.data = data.path, .player = folder.path + "/player"});
        session.OpenHome();
        EXPECT_TRUE(session.WaitFor([&] { return session.Service().RemoteSettings().numClicksToOpen == 7; }, 5)
                    == isForTesters);
        EXPECT_EQ(AreTestersToolsAllowed(), isForTesters);
        EXPECT_EQ(bool(ObjectIdentifier::Find("DebugMenuButton")), isForTesters);
        EXPECT_EQ(Build::Data().GMEnvironment,
                  isForTesters ? GameManagerEnvironment::Staging : GameManagerEnvironment::Production);
        EXPECT_EQ(ReadSettings<NetworkSettings>(session.game.engine.resources, "NetworkSettings").hosts.empty(),
                  !isForTesters);
        if (!isForTesters) EXPECT_NE(GmBaseUrl::Domain(), "own.test");
    }
    for (const char* option : {"--level", "--save", "--editor", "--show", "--event", "--capture-popups", "--balance"})
        EXPECT_TRUE(IsRefused(option)) << option;
    EXPECT_FALSE(IsRefused("--language"));
}

TEST(BuildForPlayers, IsNotTakenForOneForTestersWhenItsEnvironmentIsMisspelt) {
    EXPECT_THROW(Game({.data = DataOfBuild("Prodution").path}), DataError);
    const Variable environment("BREVLIN_GM_ENVIRONMENT", "Prodution");
    EXPECT_THROW(Game(), DataError);
}
