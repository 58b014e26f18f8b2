#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/WorldTest.h"

TEST_F(WorldTest, OneRegularSaleIsOnWheneverTheGameAsks) {
    std::set<std::string> seen;
    for (int day = 0; day < 9; ++day, world->AdvanceClock(23h)) {
        const std::string me = NewPlayer().bearer;  // a session does not last that long
        const Json settings =
            Send("GET /contentengine/settings/qj.sales-settings-model.v3", "", me).body["data"]["payload"];
        const std::int64_t now = world->Now().ToEpochSeconds();
        int running = 0;
        for (const Json& sale : settings.at("sales"))
            if (sale.value("startTime", INT64_MAX) <= now && now < sale.value("endTime", std::int64_t())) {
                ++running;
                seen.insert(sale["saleID"]);
            }
        EXPECT_EQ(running, 1) << "on day " << day;
    }
    EXPECT_EQ(seen.size(), 2u);
}

TEST_F(WorldTest, ArchivesThatTheBuildHasMadeAreServedLikeThoseOfFolders) {
    TemporaryFolder packs;
    ASSERT_TRUE(UnencryptedFileSystem(packs.path).SaveFile("archives/sale-zip.zip", "the pictures"));
    world->packs = packs.path;
    const std::string me = NewPlayer().bearer;
    const Json archive = Send("GET /contentengine/archives/sale-zip", "", me).body["data"];
    EXPECT_EQ(archive["size"], 12);
    const std::string link = archive["link"];
    EXPECT_EQ(Send("GET " + link.substr(link.find("/archives")), "", me).bytes, "the pictures");
}
