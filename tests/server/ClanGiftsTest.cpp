/*
 * Plays a clan's gifts and chat against the server with three players: a leader, a member and a
 * stranger. A member first helps with a gift request and then sends the life that this help
 * allows, which waits until the receiver takes it. The tests repeat steps, as a client would that
 * lost an answer, and try them as players who are not entitled. The chat goes through the same
 * Send, with SOCKET and TEXT in place of an HTTP method.
 */
#include "WorldTest.h"
#include "server/features/ClanChat.h"

namespace {
// Ann leads a clan, and Ben is in it.
struct ClanGifts : WorldTest {
    // By now the members are ready: the clan is declared after the logins, because founding it
    // needs Ann's.
    ClanGifts() { EXPECT_EQ(Send("POST /clans/" + clan + "/join", "", ben.bearer).status, 200); }
    std::string Found() {
        return Send("POST /clans", R"({"name": "Pancake Pals"})", ann.bearer).body["data"]["id"].get<std::string>();
    }
    Json Ask(int giftId) {
        const std::string body =
            fmt::format(R"({{"data": {{"attributes": {{"max_contributors": 2, "gift_data": {{"n": {}}}}}}}}})", giftId);
        return Send("POST /clans/" + clan + "/gift-requests", body, ann.bearer).body["data"];
    }
    int Help(const Json& request, const Login& helper) {
        const std::string id = request["id"];
        return Send("PUT /clans/" + clan + "/gift-requests/" + id + "/contributors", "", helper.bearer).status;
    }
    std::size_t SendLife(const Json& request, const Login& from) {  // how many the server has taken
        // A life names its request by the time of creation without the last three digits, not by
        // the request's id: 1700000000123 gives 1700000000.
        const std::int64_t id = request["attributes"]["created-at"].get<std::int64_t>() / 1000;
        const Json body = {{"recipients", {ann.id}},
                           {"payload", {{"Type", "Gift"}, {"Payload", {{"rewardType", 8}, {"giftID", id}}}}}};
        return Send("POST /gifts/assignments", PrintJson(body), from.bearer).body["gifts"].size();
    }
    std::size_t Waiting() { return Send("GET /gifts/assignments", "", ann.bearer).body["assigned"].size(); }

    Login ann = NewPlayer(), ben = NewPlayer(), stranger = NewPlayer();
    std::string clan = Found();
};
}

TEST_F(ClanGifts, OneHelpIsOneLifeHoweverOftenItIsSent) {
    const Json request = Ask(1);
    // Asking again for the same gift returns the open request and does not make a second one.
    EXPECT_EQ(Ask(1)["id"], request["id"]);  // its answer was lost
    // Without a help before it, a life is not taken.
    EXPECT_EQ(SendLife(request, ben), 0u);
    // Ann cannot help herself, and a player outside the clan cannot help her either.
    EXPECT_EQ(Help(request, ann), 403);
    EXPECT_EQ(Help(request, stranger), 403);
    // Repeating either step succeeds again, so a client may safely retry, yet only one life waits
    // in the end.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Help(request, ben), 204);
        EXPECT_EQ(SendLife(request, ben), 1u);
    }
    EXPECT_EQ(Waiting(), 1u);
    EXPECT_EQ(SendLife(request, stranger), 0u);

    const Json gift = Send("GET /gifts/assignments", "", ann.bearer).body["assigned"][0];
    EXPECT_EQ(gift["sender"]["id"], ben.id);
    const std::string take = "DELETE /gifts/assignment/" + gift["id"].get<std::string>();
    // Only the receiver can take a gift; to its sender it does not exist.
    EXPECT_EQ(Send(take, "", ben.bearer).status, 404);
    EXPECT_EQ(Send(take, "", ann.bearer).status, 200);
    EXPECT_EQ(Waiting(), 0u);
    // The late repeat is still acknowledged, so the sender can stop trying, but a life that was
    // already taken does not come back.
    EXPECT_EQ(SendLife(request, ben), 1u);
    EXPECT_EQ(Waiting(), 0u);
}

TEST_F(ClanGifts, ListensToMembersOnly) {
    const std::string address = "/?channel=" + clan;
    EXPECT_EQ(Send("SOCKET " + address, "", stranger.bearer).status, 403);
    EXPECT_EQ(Send("SOCKET " + address, "", ben.bearer).status, 204);
    EXPECT_EQ(
        Send("TEXT " + address, R"({"message": "sendmessage", "data": {"message": "Hi"}})", stranger.bearer).status,
        403);
    EXPECT_EQ(Send("TEXT " + address, R"({"message": "sendmessage", "data": {"message": "Hi"}})", ben.bearer).status,
              204);
    EXPECT_EQ(Send("TEXT " + address, R"({"message": "sendmessage", "data": {"message": "  "}})", ben.bearer).status,
              422);
    // The last entry is still the member's message, so the blank one was not only refused but also
    // left out of the history.
    EXPECT_EQ(Send("TEXT " + address, R"({"message": "requesthistory"})", ann.bearer).body.back()["message"], "Hi");
}
