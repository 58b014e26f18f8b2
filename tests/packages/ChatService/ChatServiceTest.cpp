/*
 * Lets three players talk through a test server and checks what each of them hears, may send and
 * is refused. Ann founds a clan, Ben joins it, and the spy stays outside. Each Talker has a
 * device, a server connection and a ChatService of its own, while the filter, the settings and the
 * socket provider are shared. Messages arrive only as frames run, so after an action the tests
 * wait for its effect before they compare.
 */
#include "packages/ChatService/ChatService.h"

#include "packages/gamemanager/DevicesTest.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"
#include "server/features/ClanChat.h"

namespace {
struct ClanMates : DevicesTest {
    // The order of the members matters: chat points to server, and server to parts of device.game,
    // so they have to be destroyed in reverse.
    struct Talker {
        Device device;
        std::optional<GMChatService> server;
        std::optional<ChatService> chat;

        // Joins the filtered texts of the players with a bar after each, as in "Hello|you
        // ******|". Messages of other types are left out. The chat must have been set up.
        std::string Heard() const {
            std::string heard;
            for (const ChatMessage& message : chat->CachedMessages())
                if (message.MessageType == ChatMessageType::Player)
                    heard += message.FilteredMessage + (message.Hidden ? " (hidden)|" : "|");
            return heard;
        }
    };

    ClanMates() {
        Await(filter.InitialiseAsync("en"));
        for (Talker* talker : {&ann, &ben, &spy}) {
            Launch(talker->device);
            LogIn(talker->device);
            GameManagerService& game = *talker->device.game;
            talker->server.emplace(&game.gmAuth, game.routeList.WebSocketDomain(), &*sockets);
            // The settings are asked for through a function, so a test can still change them after
            // this.
            talker->chat.emplace(ChatService::Surroundings{.server = &*talker->server,
                                                           .filter = &filter,
                                                           .time = this,
                                                           .playerId = [&game] { return game.Id(); },
                                                           .settings = [this] { return settings; }});
        }
        ClanPostModel founded;
        founded.name = "Pancake Pals";
        clan = Await(ann.device.game->ClanService.CreateClan(founded)).Data.id;
        EXPECT_FALSE(Await(ben.device.game->ClanService.JoinClan(clan)).WasError);
    }
    // A successful ConnectAsync does not yet mean that the server lets the player in, as the spy
    // shows below. Only the history proves it.
    void Connect(Talker& talker) {
        EXPECT_TRUE(Await(talker.chat->ConnectAsync(clan)));
        WaitFor([&] { return talker.chat->HasHistory(); });
    }
    // The limit on frames turns an event that never comes into a failure that shows the warnings.
    // The ASSERT leaves only this function, and the test goes on after it.
    void WaitFor(const std::function<bool()>& condition) {
        for (int i = 0; i < 20000 && !condition(); ++i) Frame();
        ASSERT_TRUE(condition()) << fmt::format("{}", fmt::join(warnings, "\n"));
    }

    // Declared before the talkers, who hold pointers to it, and so destroyed after them.
    std::optional<DovrinWebSocketProvider> sockets{server->settings};
    ProfanityFilterService filter{{.badWords = {{"English", "en", {"turnip"}}}}, {}};
    ChatSettingsData settings{.ConnectTimeoutMilliSeconds = 10'000'000};  // the fixture's time runs fast
    Talker ann, ben, spy;
    std::string clan;
};
}

TEST_F(ClanMates, TalkAndReadFilteredWhatWasSaidBefore) {
    Connect(ann);
    EXPECT_EQ(ann.chat->SendMessage("Hello"), SentMessageResult::Success);
    EXPECT_EQ(ann.chat->SendMessage("you turnip"), SentMessageResult::Success);
    WaitFor([&] { return ann.Heard() == "Hello|you ******|"; });
    // Ben was not connected when these words were said, so he has them from the server's history,
    // and his own chat filters them.
    Connect(ben);
    EXPECT_EQ(ben.Heard(), "Hello|you ******|");
    EXPECT_EQ(ben.chat->CachedMessages().back().Message, "you turnip");  // reports need it

    EXPECT_EQ(ben.chat->SendMessage("Hi Ann 🥞"), SentMessageResult::Success);
    WaitFor([&] { return ann.Heard() == "Hello|you ******|Hi Ann 🥞|"; });
    EXPECT_FALSE(ann.chat->GetPlayerProfile(ben.device.game->Id()).is_object());  // he has none yet
}

TEST_F(ClanMates, OnlyMembersListenAndOnlyAsLongAsTheyAreOnes) {
    // The connection opens even for a stranger, and the server then closes it without sending any
    // history.
    EXPECT_TRUE(Await(spy.chat->ConnectAsync(clan)));
    WaitFor([&] { return !spy.chat->IsConnected(); });
    EXPECT_FALSE(spy.chat->HasHistory());

    Connect(ben);
    bool isTold = false;
    ben.chat->OnMessageCacheChanged.Add(&*ben.chat, [&isTold] { isTold = true; });
    EXPECT_FALSE(Await(ben.device.game->ClanService.LeaveClan(clan)).WasError);
    WaitFor([&] { return !ben.chat->IsConnected(); });
    EXPECT_EQ(ben.chat->SendMessage("still here?"), SentMessageResult::NotConnected);
    // The result does not matter here. By now at the latest the chat has to tell its listeners.
    Await(ben.chat->ConnectAsync(clan));
    EXPECT_TRUE(isTold) << "that he is out";
}

TEST_F(ClanMates, CatchUpAfterTheConnectionWasLost) {
    // Puts the text straight into the server's world, so Ann needs no connection to say it.
    auto say = [&](const char* text) {
        server->With([&](World& world) { AddChatMessage(world, clan, ann.device.game->Id(), text); });
    };
    say("before");
    Connect(ben);
    server->CutSockets();
    WaitFor([&] { return !ben.chat->IsConnected(); });
    say("meanwhile");
    EXPECT_EQ(ben.Heard(), "before|");  // it stays on the screen
    Connect(ben);
    // The history brings "before" a second time, but it must not be shown twice.
    EXPECT_EQ(ben.Heard(), "before|meanwhile|");
}

TEST_F(ClanMates, SayOnceWhatWasLostWithTheConnection) {
    // Replaces the provider in place, so the pointers that the talkers hold stay good. The short
    // silence lets a dead connection be noticed soon.
    sockets.emplace(server->settings, /*secondsOfSilence=*/2);
    Connect(ann);
    ann.chat->SendMessage("Hello");
    WaitFor([&] { return ann.Heard() == "Hello|"; });
    // The next socket is accepted but carries nothing, so both messages sent over it are lost.
    server->Add({.route = "SOCKET", .dead = true});
    EXPECT_TRUE(Await(ann.chat->ConnectAsync(clan)));
    // The same text as the one that did arrive. The chat must not take the old message for this
    // one when it decides what to send again.
    ann.chat->SendMessage("Hello");
    ann.chat->SendMessage("Anybody there?");
    WaitFor([&] { return !ann.chat->IsConnected(); });
    Connect(ann);
    WaitFor([&] { return ann.Heard() == "Hello|Hello|Anybody there?|"; });
    // Connecting once more shows that what was delivered is not sent yet again.
    Connect(ann);
    EXPECT_EQ(ann.Heard(), "Hello|Hello|Anybody there?|");
}

TEST_F(ClanMates, CannotFloodTheChat) {
    settings.MaxMessagesPerMinute = 3;
    settings.MaxSameMessagesPerHour = 2;
    Connect(ann);
    auto send = [&](const char* text) { return fmt::format("{}", ann.chat->SendMessage(text)); };
    EXPECT_EQ(send("Lives, please"), "Success");
    // Case, outer spaces and closing dots make no difference, so this is the second of the two
    // equal messages allowed.
    EXPECT_EQ(send(" lives, PLEASE..."), "Success");
    EXPECT_EQ(send("Lives, please"), "LimitPerHourFailure");
    // The refused message did not count, so this is only the third in the minute.
    EXPECT_EQ(send("Thank you"), "Success");
    EXPECT_EQ(send("Bye"), "LimitPerMinuteFailure");
    // The server has to know the three messages before the history is fetched anew.
    WaitFor([&] { return ann.chat->CachedMessages().size() >= 3; });

    Connect(ann);  // the server's history counts, whichever device the texts came from
    EXPECT_EQ(send("Bye"), "LimitPerMinuteFailure");
    // Two minutes free the limit per minute but not the one per hour.
    server->AdvanceClock(2min);
    EXPECT_EQ(send("lives, please"), "LimitPerHourFailure");
    EXPECT_EQ(send("Bye"), "Success");
}

TEST_F(ClanMates, FollowTheModeratorsAndSurviveWhatIsNoMessage) {
    Connect(ann);
    ann.chat->SendMessage("A secret");
    WaitFor([&] { return ann.Heard() == "A secret|"; });
    const std::string id = ann.chat->CachedMessages().back().MessageId;
    const Json body = {{"message_id", id}};
    // Each of these breaks off at a different step, from text that is no JSON to an inner message
    // that is null. None may end the connection, which the proper message after them proves.
    for (const char* nonsense :
         {"null", "[null, 3, {\"message_id\": 7}]", "{", "\"text\"", "{\"message_type\": \"PLAYER\"}",
          "{\"message_type\": \"ADMIN:MESSAGE_HIDDEN\", \"message\": \"null\"}"})
        server->SendToSockets(nonsense);
    // The field "message" is itself JSON printed as text, so the body is printed twice.
    server->SendToSockets(
        PrintJson({{"message_id", "s1"}, {"message_type", "ADMIN:MESSAGE_HIDDEN"}, {"message", PrintJson(body)}}));
    WaitFor([&] { return ann.Heard() == "A secret (hidden)|"; });
}
