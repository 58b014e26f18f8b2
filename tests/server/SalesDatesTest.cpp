/*
 * Walks the clock through two fortnights to count the days of each sale, and checks that a
 * ready-made archive is described and served.
 */
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/WorldTest.h"

TEST_F(WorldTest, RegularSalesComeAgainEachFortnightAndNeverTwoAtOnce) {
    std::map<std::string, int> days;
    // Any 28 days in a row hold two whole fortnights, so the day on which the test begins does not
    // matter: 4 days are 2 in each.
    for (int day = 0; day < 28; ++day, world->AdvanceClock(24h)) {
        const std::string me = NewPlayer().bearer;  // a session does not last that long
        const Json settings =
            Send("GET /contentengine/settings/qj.sales-settings-model.v3", "", me).body["data"]["payload"];
        const std::int64_t now = world->Now().ToEpochSeconds();
        int running = 0;
        // The defaults keep a sale that lacks either time from counting as running. The end itself
        // is outside the sale.
        for (const Json& sale : settings.at("sales"))
            if (sale.value("startTime", INT64_MAX) <= now && now < sale.value("endTime", std::int64_t())) {
                ++running;
                ++days[sale["saleID"]];
            }
        EXPECT_LE(running, 1) << "on day " << day;
    }
    EXPECT_EQ(days, (std::map<std::string, int>{{"CoinShower", 4}, {"FeastDays", 4}}));
}

TEST_F(WorldTest, ArchivesThatTheBuildHasMadeAreServedLikeThoseOfFolders) {
    TemporaryFolder packs;
    ASSERT_TRUE(UnencryptedFileSystem(packs.path).SaveFile("archives/sale-zip.zip", "the pictures"));
    world->packs = packs.path;
    const std::string me = NewPlayer().bearer;
    const Json archive = Send("GET /contentengine/archives/sale-zip", "", me).body["data"];
    // "the pictures" has 12 bytes.
    EXPECT_EQ(archive["size"], 12);
    const std::string link = archive["link"];
    // The link names a host, which is cut off, as Send wants only the path.
    EXPECT_EQ(Send("GET " + link.substr(link.find("/archives")), "", me).bytes, "the pictures");
}
