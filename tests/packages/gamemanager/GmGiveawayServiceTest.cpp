/*
 * Tests how answers to giveaway requests become statuses, and that registering sends nothing to an
 * unsuitable address. Answers are planted at the test server one at a time, and each is used up by
 * the next call.
 */
#include "DevicesTest.h"

using Giveaways = DevicesTest;

TEST_F(Giveaways, HaveAStatusForEachAnswer) {
    Device phone;
    Launch(phone);
    GmGiveawayService& draws = phone.game->GiveawayService;
    const std::string url = "https://api." + server->domain + "/giveaways/summer/registrations";
    auto enter = [&] { return Await(draws.Register({"Ann", "ann@example.com", true}, url)); };
    auto state = [&] { return Await(draws.GetRegistrationState(url)).Status; };
    auto send = [&] { return Await(draws.SetTickets(3, url)); };
    // Before the login there is no session, and that is reported like an unreachable server.
    EXPECT_EQ(enter(), GiveawayStatus::ServerNotReachable);
    LogIn(phone);

    // For a 422 the clientCode in the body decides the status. Doubled braces stand for single
    // ones in the format.
    auto refusal = [](int clientCode) {
        return fmt::format(R"({{"errors": [{{"clientCode": {}, "detail": "no", "status": 422}}]}})", clientCode);
    };
    using enum GiveawayStatus;
    const struct {
        int status;
        std::string body;
        GiveawayStatus result;
    } cases[] = {{204, "", Success},
                 {200, "", None},
                 {422, refusal(2001), AlreadyRegistered},
                 {422, refusal(2002), InvalidEmail},
                 {422, refusal(2003), EmailAlreadyRegistered},
                 {422, refusal(2004), None},
                 {422, "", None}};
    // Only 204 counts as success; a 200, an unknown code such as 2004 or an empty refusal gives
    // None.
    for (const auto& [status, body, result] : cases) {
        server->Add({.status = status, .body = body});
        EXPECT_EQ(enter(), result) << status << " " << body;
    }
    server->Add({.status = 200, .body = R"({"tickets": 4})"});
    EXPECT_EQ(Await(draws.GetRegistrationState(url)).Tickets, 4);
    // Nothing is planted here, so the test server answers for itself.
    EXPECT_EQ(state(), GiveawayRegisteredStatus::NotRegistered) << "there is no such draw";
    server->Add({.status = 404});
    EXPECT_EQ(send(), GiveawaySetTicketsStatus::NotRegistered);
    server->Add({.status = 204});
    EXPECT_EQ(send(), GiveawaySetTicketsStatus::Success);
}

TEST_F(Giveaways, TellStrangersNothing) {
    Device phone;
    Launch(phone);
    LogIn(phone);
    server->TakeCalls();
    // A foreign host, the right host without https, and no address: none may cause a call, since
    // it would carry the player's name and email.
    const std::string addresses[] = {"https://evil.example/registrations",
                                     "http://api." + server->domain + "/registrations", ""};
    for (const std::string& url : addresses)
        EXPECT_EQ(Await(phone.game->GiveawayService.Register({"Ann", "ann@example.com"}, url)),
                  GiveawayStatus::ServerNotReachable)
            << url;
    EXPECT_TRUE(server->TakeCalls().empty());
}
