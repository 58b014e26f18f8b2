/*
 * Sends the clan calls a game would make and checks who may join, decide, lead, be found and be
 * given company. Data, Status and Found carry nearly all calls: Data unwraps the "data" of a 200,
 * Status keeps just the number for calls that may be refused or answer without data, and Found
 * gives the route of a new clan, to which the tests append the next step. What the routes would
 * reach slowly or not at all here, such as a full clan, a score or the end of a ban, is written
 * straight into world->db.
 */
#include "packages/CommunicationServices/Aes256Encryptor.h"
#include "server/WorldTest.h"

namespace {
struct ClanRoutes : WorldTest {
    Login anna = NewPlayer(), ben = NewPlayer(), cleo = NewPlayer();

    Json Data(const std::string& route, const Login& player, const std::string& body = "") {
        Answer answer = Send(route, body, player.bearer);
        EXPECT_EQ(answer.status, 200) << route << " " << PrintJson(answer.body);
        // On any other status the failure is noted with its route, and the test goes on with an
        // empty object instead of stopping.
        return answer.status == 200 ? answer.body["data"] : Json::object();
    }
    int Status(const std::string& route, const Login& player, const std::string& body = "") {
        return Send(route, body, player.bearer).status;
    }
    std::string Found(const Login& founder, const Json& more = Json::object()) {
        Json clan = {{"name", "Pancake Pals"}, {"locale", "GB"}, {"minimum-level", 1}};
        // What the caller passes wins over the defaults: {"minimum-level", 9} replaces the 1,
        // while the name and the locale stay.
        clan.update(more);
        return "/clans/" + Data("POST /clans", founder, PrintJson(clan))["id"].get<std::string>();
    }
    std::string MembershipOf(const Login& player) { return Data("GET /clans/assignments/" + player.id, player)["id"]; }
    // Asks as cleo, who need not be a member, so the leader can still be read after anna has left
    // or was kicked.
    std::string LeaderOf(const std::string& clan) { return Data("GET " + clan, cleo)["owner"]; }
};
}

TEST_F(ClanRoutes, LetInWhoMayComeIn) {
    // A new player is below level 9, so the second clan refuses ben twice: he may neither join nor
    // ask for approval.
    const std::string clan = Found(anna), other = Found(cleo, {{"require-approval", true}, {"minimum-level", 9}});
    EXPECT_EQ(Status("GET /clans/assignments/" + ben.id, ben), 404);
    EXPECT_EQ(Status("POST " + other + "/join", ben), 403);             // the level
    EXPECT_EQ(Status("POST " + other + "/request-to-join", ben), 403);  // the same
    EXPECT_EQ(Data("POST " + clan + "/join", ben)["is-owner"], false);
    // Joining the same clan again has to answer like the first time. While he is in it, joining
    // another or founding one is a conflict, 409. "/clans/" has 7 characters, so substr(7) leaves
    // the id.
    EXPECT_EQ(Data("POST " + clan + "/join", ben)["clan"], clan.substr(7));  // the first answer was lost
    EXPECT_EQ(Status("POST " + other + "/join", ben), 409);
    EXPECT_EQ(Status("POST /clans", ben, R"({"name": "Mine"})"), 409);
    // Anna and ben make 2: the repeated join was not counted again.
    EXPECT_EQ(Data("GET " + clan, ben)["num-members"], 2);

    // The clan has two members already, so the lowered limit makes it full for the next one.
    world->db.Run("UPDATE clans SET max_members = 2");
    EXPECT_EQ(Status("POST " + clan + "/join", NewPlayer()), 409);
}

TEST_F(ClanRoutes, LetOnlyTheLeaderDecide) {
    const std::string clan = Found(anna, {{"require-approval", true}});
    EXPECT_EQ(Status("POST " + clan + "/join", ben), 403);
    const std::string request = clan + "/requests/" + std::string(Data("POST " + clan + "/request-to-join", ben)["id"]);
    // The one who asks must not accept his own request; that is for the leader.
    EXPECT_EQ(Status("POST " + request + "/accept", ben), 403);
    EXPECT_EQ(Data("GET " + clan + "/requests", anna).size(), 1u);
    EXPECT_EQ(Data("POST " + request + "/accept", anna)["player"], ben.id);
    // Accepting twice gives the same answer, and the request is gone from the list afterwards.
    EXPECT_EQ(Data("POST " + request + "/accept", anna)["player"], ben.id);
    EXPECT_EQ(Data("GET " + clan + "/requests", anna).size(), 0u);

    const std::string annas = clan + "/assignments/" + MembershipOf(anna);
    const std::string bens = clan + "/assignments/" + MembershipOf(ben);
    EXPECT_EQ(Status("PATCH " + clan, ben, R"({"name": "Ben's"})"), 403);
    EXPECT_EQ(Status("PATCH " + bens + "/promote", ben), 403);
    EXPECT_EQ(Status("DELETE " + annas + "/kick?permanent=true", ben), 403);
    EXPECT_EQ(Status("PATCH " + bens + "/promote", anna), 204);
    // By now anna has handed the lead to ben, yet her repeated call succeeds, because what it asks
    // for is already so.
    EXPECT_EQ(Status("PATCH " + bens + "/promote", anna), 204);
    EXPECT_EQ(LeaderOf(clan), ben.id);
    // A kick that isn't permanent still bans for a while: the clan shows anna the end of her ban,
    // and until then even asking to join is refused.
    EXPECT_EQ(Status("DELETE " + annas + "/kick?permanent=false", ben), 204);

    const Json seen = Data("GET " + clan, anna);
    EXPECT_EQ(seen["player-banned"], true);
    EXPECT_GT(seen["player-ban-end-time"], world->Now().ToEpochSeconds());
    EXPECT_EQ(Status("POST " + clan + "/request-to-join", anna), 403);
    // Puts the end of the ban a second into the past without moving the clock, so nothing else
    // changes before the same request is let in.
    world->db.Run("UPDATE clan_bans SET ends = ?", world->Now() - 1s);
    EXPECT_EQ(Status("POST " + clan + "/request-to-join", anna), 200);
}

TEST_F(ClanRoutes, PassAClanOnWhenItsLeaderGoes) {
    const std::string clan = Found(anna);
    for (const Login& player : {ben, cleo}) Data("POST " + clan + "/join", player);
    // Ben joined before cleo, so her level of 40 is what has to make her the next leader.
    world->db.Run("INSERT INTO player_scores VALUES (?, 'game_level', 40, 40, '')", cleo.id);
    EXPECT_EQ(Status("DELETE " + clan + "/leave", anna), 204);
    EXPECT_EQ(Status("DELETE " + clan + "/leave", anna), 204);
    EXPECT_EQ(LeaderOf(clan), cleo.id);
    EXPECT_EQ(Status("DELETE " + clan + "/leave", cleo), 204);
    EXPECT_EQ(Status("DELETE " + clan + "/leave", ben), 204);
    // When the last member has left, the clan itself is gone.
    EXPECT_EQ(Status("GET " + clan, anna), 404);
}

TEST_F(ClanRoutes, PassAClanOnWhenItsLeaderIsForgotten) {
    const std::string clan = Found(anna);
    Data("POST " + clan + "/join", ben);
    const std::string secret = Send("GET /player-summary/" + anna.id + "/secret", "", anna.bearer).body["secret"];
    // The removal token is the player's id as JSON, encrypted with the secret that the server gave
    // to that same player.
    const std::string token = Aes256Encryptor::Encrypt(PrintJson({{"playerId", anna.id}}), secret, "sugar-and-spices");
    EXPECT_EQ(Status("POST /gdpr-service/removal-requests", anna, PrintJson({{"data", {{"removalToken", token}}}})),
              201);
    EXPECT_EQ(LeaderOf(clan), ben.id);
}

TEST_F(ClanRoutes, FindClans) {
    const std::string clan = Found(anna, {{"name", "50% Sugar"}, {"language", "de"}});
    // Joins the names found in their order, each with a semicolon, so a test can compare the whole
    // result or ask whether a clan comes first.
    auto names = [&](const std::string& query) {
        std::string found;
        for (const Json& each : Data("GET /clans" + query, ben)) found += each["data"]["name"].get<std::string>() + ";";
        return found;
    };
    // %25 and %20 stand for a percent sign and a blank. The query differs from the name in the
    // case of one letter and must still find it.
    EXPECT_EQ(names("?name=50%25%20sugar"), "50% Sugar;");
    EXPECT_EQ(names("?locale=GB&language=de&max_members=1"), "50% Sugar;");
    // Anna is alone in her clan, so it passes max_members=1 above and must be missing with
    // min_members=2.
    EXPECT_EQ(names("?name=sugar&min_members=2&size=1").find("50%"), std::string::npos);
    EXPECT_EQ(names("?name=50%25&active=0"), "50% Sugar;") << "nobody has helped anybody there";
    EXPECT_EQ(names("?name=50%25&active=1"), "");
    EXPECT_EQ(Data("GET /clans?size=7", ben).size(), 7u);
    EXPECT_EQ(Data("GET /clans/recommend?language=en&locale=GB", ben).size(), 20u);
    // Position 0 means that the clan with the wanted language and locale is recommended before the
    // others.
    EXPECT_EQ(names("/recommend?size=100&language=de&locale=GB").find("50%"), 0u);
}

TEST_F(ClanRoutes, GiveAPlayerWhoIsAloneSomeCompany) {
    // No player has founded a clan yet, so this one belongs to the world. Level 1 lets a new
    // player ask, and approval makes him wait.
    const Json closed = world->db.Row("SELECT id FROM clan_facts WHERE require_approval AND minimum_level = 1");
    Data("POST /clans/" + std::string(closed["id"]) + "/request-to-join", ben);
    // The request isn't granted at once; a minute later the same question finds him in the clan.
    EXPECT_EQ(Status("GET /clans/assignments/" + ben.id, ben), 404);
    world->AdvanceClock(1min);
    EXPECT_EQ(Data("GET /clans/assignments/" + ben.id, ben)["clan"], closed["id"]);

    const std::string clan = Found(anna), onRequest = Found(cleo, {{"require-approval", true}});
    for (int visit = 0; visit < 3; ++visit) {
        world->AdvanceClock(1min);
        MembershipOf(anna);
    }
    const Json grown = Data("GET " + clan, anna);
    // The founder and one newcomer for each of the three visits: 1 + 3 = 4.
    EXPECT_EQ(grown["num-members"], 4);
    const std::string id = grown["id"];
    EXPECT_EQ(Send("POST /player-scores/clan-ranks/flushing/global/" + id, "", anna.bearer).body["clan-rank"]["score"],
              grown["score"]);
    // Where approval is required, the newcomer waits as a request for the leader.
    EXPECT_EQ(Data("GET " + onRequest + "/requests", cleo).size(), 1u);
}
