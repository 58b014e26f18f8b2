/*
 * Checks a prize draw from entering to setting tickets: a player can enter once, an address can be
 * used once, and tickets need an entry first. All steps share one draw, so their order matters.
 */
#include "server/features/Giveaways.h"
#include "server/WorldTest.h"

TEST_F(WorldTest, ADrawTakesEachPlayerAndEachAddressOnce) {
    OpenGiveaway(*world, "summer");
    Login cook = NewPlayer(), baker = NewPlayer();
    auto enter = [&](const Login& player, const std::string& email, const std::string& draw = "summer") {
        const Json entry = {{"name", "Ann"}, {"email", email}, {"marketingUsageConsent", true}};
        const Answer answer = Send("POST /giveaways/" + draw + "/registrations", PrintJson(entry), player.bearer);
        // Gives the client code for a 422 and the status otherwise, so that one number tells the
        // outcomes apart: 2002 for a bad address, 2001 for a second entry, 2003 for an address
        // already used.
        return answer.status == 422 ? answer.body["errors"][0]["clientCode"].get<int>() : answer.status;
    };
    auto entryOf = [&](const Login& player) { return Send("GET /giveaways/summer/registrations", "", player.bearer); };
    auto setTickets = [&](const Login& player) {
        return Send("POST /giveaways/summer/tickets", R"({"tickets": 7})", player.bearer).status;
    };
    EXPECT_EQ(entryOf(cook).status, 404);
    EXPECT_EQ(setTickets(cook), 404);
    EXPECT_EQ(enter(cook, "ann@example.com", "winter"), 404);
    EXPECT_EQ(enter(cook, "ann"), 2002);
    EXPECT_EQ(enter(cook, "ann@example.com"), 204);
    EXPECT_EQ(enter(cook, "other@example.com"), 2001);
    // Capitals don't make it another address.
    EXPECT_EQ(enter(baker, "Ann@Example.com"), 2003);
    EXPECT_EQ(setTickets(cook), 204);
    EXPECT_EQ(entryOf(cook).body["tickets"], 7);
}
