/*
 * Checks which manifest the version routes serve: none until the world has a folder of packs, then
 * the usual one, and the newer one after a tester has asked for it.
 */
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/WorldTest.h"

TEST_F(WorldTest, ServesTheManifestOfTheBuildAndForTestersANewerOne) {
    TemporaryFolder packs;
    // Both files share name and uuid and differ in "updated-at", which therefore tells which one
    // was served.
    for (const char* name : {"Manifest", "NewerManifest"})
        ASSERT_TRUE(UnencryptedFileSystem(packs.path)
                        .SaveFile(name + std::string(".json"),
                                  PrintJson({{"version-name", "v 7"}, {"uuid", "7"}, {"updated-at", name}})));
    const std::string me = NewPlayer().bearer, tester = "Bearer " + world->testerKey;
    auto count = [&](const std::string& version) {
        return Send("GET /dlc/versions?filter[version_name]=" + version, "", me).body["versioned-manifests"].size();
    };
    auto served = [&] { return Send("GET /dlc/versions/7", "", me).body["versioned-manifest"]["updated-at"]; };
    EXPECT_EQ(Send("GET /dlc/versions/7", "", me).status, 404);
    world->packs = packs.path;
    // %20 is a blank, so this filter asks for "v 7".
    EXPECT_EQ(count("v%207"), 1u);
    EXPECT_EQ(count("v8"), 0u);
    EXPECT_EQ(served(), "Manifest");
    EXPECT_EQ(Send("POST /tester/content", R"({"newer": true})", tester).status, 204);
    EXPECT_EQ(served(), "NewerManifest");
}
