/*
 * Checks that build information written by one provider is read by another, and that a provider
 * keeps what it has once read.
 */
#include "game/content/QJBuildInfoProvider.h"

#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(QJBuildInfoProvider, ReadsWhatTheBuildToolingWrote) {
    TemporaryFolder data;
    QJBuildInfoProvider game(data.path);
    EXPECT_FALSE(game.GetPostBuildInfo());

    QJBuildInfoProvider(data.path).SetPostBuildInfo({.ManifestName = "v7", .UseAsFallbackSetting = true});
    // The earlier look found no file, and that answer must not have been remembered.
    EXPECT_EQ(game.GetPostBuildInfo()->ManifestName, "v7");
    EXPECT_FALSE(game.GetPreBuildInfo());
    game.SetPreBuildInfo({.PrepackFilters = {"KITCHEN_*"}});
    EXPECT_EQ(QJBuildInfoProvider(data.path).GetPreBuildInfo()->PrepackFilters, std::vector<std::string>{"KITCHEN_*"});

    ASSERT_TRUE(UnencryptedFileSystem(data.path).SaveFile("BuildInfo/PostBuildInfo.json", "{"));
    EXPECT_TRUE(game.GetPostBuildInfo()->UseAsFallbackSetting);  // not read again
    // A new provider has nothing kept, so it meets the damaged file and throws.
    EXPECT_THROW(QJBuildInfoProvider(data.path).GetPostBuildInfo(), DataError);
}
