/*
 * Checks how ReadSettings fills a struct from a JSON file in the resources folder and from
 * environment variables, and how AppSettings finds the player's folder and the key that belongs to
 * it. Each test writes into a TemporaryFolder of its own and sets variables only for its own
 * scope, so the tests do not depend on one another. What cannot be read is logged and leaves the
 * default standing.
 */
#include "packages/BuildManager/Settings.h"

#include "engine/Resources.h"
#include "packages/BuildManager/Build.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {
// Sets an environment variable for as long as the object lives, and afterwards unsets it whatever
// it held before. Only the pointer to the name is kept, so the name has to outlive the object, as
// a literal does.
struct Variable {
    const char* name;
    Variable(const char* name, const std::string& value) : name(name) { setenv(name, value.c_str(), 1); }
    ~Variable() { unsetenv(name); }
};
// The names given in Describe serve both sources: caFile is the key in a file and becomes
// BREVLIN_CA_FILE in the environment.
struct Hosts {
    std::map<std::string, std::string> hosts;
    std::string caFile = "none";
    void Describe(Fields& fields) {
        fields("hosts", hosts);
        fields("caFile", caFile);
    }
};
}

TEST(Settings, ComeFromTheFileAndThenFromTheEnvironment) {
    TemporaryFolder folder;
    Resources resources(folder.path);
    std::ofstream(folder.path + "/Build.json") << R"({"StoreVendor": "Amazon", "ApplicationVersion": "2.1"})";
    // A map is given as JSON text, a string as it is, and an enum by its name, where "staging"
    // also finds Staging.
    Variable environment("BREVLIN_GM_ENVIRONMENT", "staging"), hosts("BREVLIN_HOSTS", R"({"a": "127.0.0.1:1"})"),
        file("BREVLIN_CA_FILE", "ca.pem");
    auto build = ReadSettings<BuildData>(resources, "Build");
    EXPECT_EQ(build.StoreVendor, StoreVendor::Amazon);
    EXPECT_EQ(build.ApplicationVersion, "2.1");
    EXPECT_EQ(build.GMEnvironment, GameManagerEnvironment::Staging);
    // There is no such file, which is no error; the environment alone fills the struct.
    auto network = ReadSettings<Hosts>(resources, "missing");
    EXPECT_EQ(network.hosts.at("a"), "127.0.0.1:1");
    EXPECT_EQ(network.caFile, "ca.pem");
}

TEST(Settings, ThatCannotBeReadAreToldAndKeepTheirDefaults) {
    TemporaryFolder folder;
    // One wrong value, one unknown name and one good value: the good one must still arrive.
    std::ofstream(folder.path + "/Build.json") << R"({"StoreVendor": "Shop", "Colour": 1, "ApplicationVersion": "2"})";
    Variable level("BREVLIN_LOG_LEVEL", "loud"), hosts("BREVLIN_HOSTS", "{");
    std::string log;
    auto before = SetLogSink([&](LogLevel, const std::string& line) { log += line + "\n"; });
    auto build = ReadSettings<BuildData>(Resources(folder.path), "Build");
    EXPECT_EQ(build.StoreVendor, StoreVendor::GooglePlay);
    EXPECT_EQ(build.ApplicationVersion, "2");
    EXPECT_EQ(ReadSettings<AppSettings>(Resources(folder.path), "App").logLevel, AppSettings().logLevel);
    EXPECT_TRUE(ReadSettings<Hosts>(Resources(folder.path), "Hosts").hosts.empty());
    // The sink refers to the local log, so it is taken out before the test ends.
    SetLogSink(before);
    // Complaints about a file start with its name, those about the environment with the variable.
    // The missing App.json and Hosts.json are not mentioned.
    EXPECT_EQ(log, "Build.json: StoreVendor: expected one of Undefined, Apple, GooglePlay, Amazon, BrowserXRB, "
                   "BrowserGeneric, found \"Shop\"\nBuild.json: there is no setting Colour\n"
                   "BREVLIN_LOG_LEVEL: expected one of Verbose, Info, Warn, Error, Fatal, Off, found \"loud\"\n"
                   "BREVLIN_HOSTS: expected {...}, found \"{\"\n");
}

TEST(Settings, NameTheFolderAndThePassPhraseOfTheDevice) {
    TemporaryFolder folder;
    Variable data("BREVLIN_DATA_FOLDER", folder.path + "/player");
    auto settings = ReadSettings<AppSettings>(Resources(folder.path), "App");
    EXPECT_EQ(settings.DataFolder(), folder.path + "/player");
    EXPECT_EQ(settings.PassPhrase().size(), 41u);
    // The second call has to find the key that the first one stored, not make another.
    EXPECT_EQ(settings.PassPhrase(), settings.PassPhrase());
    EXPECT_FALSE(std::filesystem::exists(folder.path + "/player"));  // the key lies beside it
    // A pass phrase that is set goes before the stored key.
    settings.passPhrase = "given";
    EXPECT_EQ(settings.PassPhrase(), "given");
}

TEST(Settings, SayWhenTheKeyOfAStoredPlayerIsMissing) {
    TemporaryFolder folder;
    AppSettings settings{.dataFolder = folder.path + "/player"};
    int errors = 0;
    LogSink before = SetLogSink([&](LogLevel level, const std::string&) { errors += level == LogLevel::Error; });
    // Nothing is stored yet, so making a new key is no error.
    settings.PassPhrase();
    // From here on the folder counts as that of a stored player, whose data needs the old key.
    std::filesystem::create_directories(folder.path + "/player/Datastores");
    settings.PassPhrase();
    EXPECT_EQ(errors, 0);
    std::filesystem::remove(folder.path + "/player.key");
    settings.PassPhrase();  // from its copy
    EXPECT_EQ(errors, 0);
    // With the key and its copy both gone the old key cannot be had again, and this is what the
    // one error reports.
    for (auto name : {"/player.key", "/player.key.copy"}) std::filesystem::remove(folder.path + name);
    settings.PassPhrase();
    EXPECT_EQ(errors, 1);
    SetLogSink(before);
}

TEST(Settings, GiveOneFolderOneKey) {
    TemporaryFolder folder;
    auto keyOf = [&](const char* name) { return AppSettings{.dataFolder = folder.path + name}.PassPhrase(); };
    std::string key = keyOf("/x");
    // The folder does not exist yet, and neither does y, so these spellings have to be brought to
    // one form without the help of the disk.
    for (auto spelling : {"/x/", "/x/.", "//./x", "/y/../x"}) EXPECT_EQ(keyOf(spelling), key) << spelling;
    std::filesystem::create_directory(folder.path + "/x");
    // The target is relative to the link's own folder. The key has to be looked for beside x, not
    // beside the link.
    std::filesystem::create_directory_symlink("x", folder.path + "/link");
    for (auto spelling : {"/x", "/x/", "/link"}) EXPECT_EQ(keyOf(spelling), key) << spelling;
}
