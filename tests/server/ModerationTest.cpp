/*
 * Checks what follows when a tester bans a player from reporting and renames her and her clan.
 * Anna is the one decided about, and ben is the onlooker to compare with: both read the same
 * profile and send the same report, so each difference comes from who is asking.
 */
#include "server/WorldTest.h"

using Moderation = WorldTest;

TEST_F(Moderation, TellsOnlyThePlayerHimselfWhatWasDecidedAndEnforcesIt) {
    const Login anna = NewPlayer(), ben = NewPlayer();
    const std::string profile = "/player-profiles/profiles/" + anna.id;
    auto profileSeenBy = [&](const Login& reader) { return Send("GET " + profile, "", reader.bearer).body; };
    // Sends a decision with the tester's key, as no player's token stands for a tester.
    auto decide = [&](const std::string& command, Json about, int status = 204) {
        EXPECT_EQ(Send("POST /tester/" + command, PrintJson(about), "Bearer " + world->testerKey).status, status);
    };
    auto reportBy = [&](const Login& reporter) {
        return Send("POST /moderation/reports", R"({"resource_id": "x", "resource_type": "player"})", reporter.bearer)
            .status;
    };
    Send("PUT " + profile, R"({"data": {"display-name": "Anna"}})", anna.bearer);
    const std::string clan = Send("POST /clans", R"({"name": "Pals"})", anna.bearer).body["data"]["id"];

    decide("ban", {{"player", anna.id}, {"from", "report"}, {"hours", 1}});
    decide("rename-player", {{"player", anna.id}, {"name", "A cook"}});
    decide("rename-clan", {{"clan", clan}, {"name", "Nice Cooks"}});
    // A decision about an unknown player or clan is answered with 404.
    decide("ban", {{"player", "nobody"}, {"from", "chat"}}, 404);
    decide("rename-clan", {{"clan", "none"}, {"name", "Nice Cooks"}}, 404);
    // Ben sees the new name, but not that a ban exists.
    EXPECT_EQ(profileSeenBy(ben)["data"]["display-name"], "A cook");
    EXPECT_FALSE(profileSeenBy(ben).contains("report-ban"));
    EXPECT_EQ(profileSeenBy(anna)["clan-name-changed"]["clan-id"], clan);
    EXPECT_TRUE(profileSeenBy(anna).contains("player-name-changed"));
    // The same report is refused from anna during her hour and accepted from ben.
    EXPECT_EQ(reportBy(anna), 403);
    EXPECT_EQ(reportBy(ben), 201);
}
