#include "game/content/QJBuildInfoProvider.h"

#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(QJBuildInfoProvider, ReadsWhatTheBuildToolingWrote) {
    TemporaryFolder data;
    QJBuildInfoProvider game(data.path);
    EXPECT_FALSE(game.GetPostBuildInfo());

    auto write = [&](const std::string& text) {
        ASSERT_TRUE(UnencryptedFileSystem(data.path).SaveFile("BuildInfo/PostBuildInfo.json", text));
    };
    write(R"({"ManifestName": "v7", "UseAsFallbackSetting": true})");
    EXPECT_EQ(game.GetPostBuildInfo()->ManifestName, "v7");
    write("{");
    EXPECT_TRUE(game.GetPostBuildInfo()->UseAsFallbackSetting);  // not read again
    EXPECT_THROW(QJBuildInfoProvider(data.path).GetPostBuildInfo(), DataError);
}
