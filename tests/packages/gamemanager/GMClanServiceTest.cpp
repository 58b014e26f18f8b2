/*
 * Checks which addresses the clan client calls and how it reads damaged answers. The fixture logs
 * one phone in and then clears the log, so the first call found there is the one that a test made.
 */
#include "DevicesTest.h"

namespace {
struct ClanClient : DevicesTest {
    Device phone;
    ClanClient() {
        Launch(phone);
        LogIn(phone);
        server->TakeCalls();
    }
    GMClanService& Client() { return phone.game->ClanService; }
};
}

TEST_F(ClanClient, AsksForClansInAFixedOrder) {
    EXPECT_EQ(ClansSearchParameters().BuildQueryString(), "size=25");
    // The query has a fixed order of its own, not that of these members. Note that active goes out
    // as 1, but requires_approval as the word false.
    const ClansSearchParameters all = {.Name = "Hot Pots",
                                       .Language = "de",
                                       .Locale = "DE",
                                       .MinMembers = 2,
                                       .MaxMembers = 49,
                                       .RequiresApproval = false,
                                       .Active = true,
                                       .BatchSize = 10};
    EXPECT_EQ(
        all.BuildQueryString(),
        "locale=DE&language=de&active=1&min_members=2&max_members=49&name=Hot%20Pots&size=10&requires_approval=false");
    EXPECT_EQ(RecommendedClansQuery({.language = "en", .playerLevel = 12}).BuildQueryString(),
              "language=en&player_level=12");
}

TEST_F(ClanClient, LeavesOutWhatItCannotRead) {
    auto answer = [&](const char* type, const std::string& body) {
        server->Add({.route = "GET /clans",
                     .status = 200,
                     .body = body,
                     .headers = {{"Content-Type", fmt::format("application/vnd.vantrel.clans.{}+json", type)}}});
    };
    // A list loses only its unreadable entries: "many" is no number, null and 7 are no objects, so
    // b alone remains. A null in place of the list gives an empty one.
    answer("clan-list.v1",
           R"({"data": [{"data": {"id": "a", "num-members": "many"}}, null, 7, {"data": {"id": "b"}}]})");
    auto clans = Await(Client().SearchClans({}));
    ASSERT_EQ(clans.Data.size(), 1u);
    EXPECT_EQ(clans.Data[0].id, "b");
    answer("clan-assignment-list.v2", R"({"data": [{"player": []}, {"player": "p", "player-profile": null}]})");
    EXPECT_EQ(Await(Client().GetClanAssignmentsForClan("a")).Data.size(), 1u);
    answer("clan-list.v1", R"({"data": null})");
    EXPECT_TRUE(Await(Client().SearchClans({})).Data.empty());
}

TEST_F(ClanClient, KeepsAnIdOnePartOfTheAddress) {
    // Queued more than once, so that a repeated attempt would be refused as well.
    server->Add({.times = 9, .status = 403});
    EXPECT_EQ(Await(Client().KickPlayer("../x", "a?b", true)).StatusCode, 403);
    // The dots are escaped too. Otherwise "../x" could climb out of /clans, and the question mark
    // in "a?b" would begin the query.
    EXPECT_EQ(server->TakeCalls()[0].Url, "/clans/%2E%2E%2Fx/assignments/a%3Fb/kick?permanent=true");
    Launch(phone);  // offline
    server->TakeCalls();
    EXPECT_TRUE(Await(Client().GetMyClanAssignment()).WasError);
    EXPECT_TRUE(server->TakeCalls().empty());
}
