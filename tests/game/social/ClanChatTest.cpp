/*
 * Tests the clan chat from two sides: asking for and giving lives against a local server, and the
 * chat's list and text popup in a running game. The tests of InClan put the player and a mate into
 * one clan through the server's database, add troubles to the server, and then fetch until client
 * and server agree again. What counts there is that coins and lives arrive once, even if an answer
 * is lost between the two. The tests of ChatLog need no clan: they open the screens directly and
 * look at the lines shown or at the text handed back on closing.
 */
#include "game/social/chat/ChatController.h"

#include "engine/Screen.h"
#include "game/OnlineSession.h"
#include "game/RunningGame.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/SocialServices.h"
#include "game/social/chat/ChatPreview.h"
#include "game/social/chat/ClanChatListView.h"
#include "game/social/chat/ClanChatSample.h"
#include "game/social/chat/ClanLifeRequests.h"
#include "server/features/ClanChat.h"
#include "server/features/ClanGifts.h"
#include "server/features/Clans.h"

namespace {
// A player in a clan of the server's made-up members.
struct InClan : testing::Test {
    InClan() {
        game.Connect();
        clan = server.With([&](World& world) {
            const std::string id = world.db.Value<std::string>("SELECT clan FROM clan_members ORDER BY id").value();
            // Takes the clan of the first member by id, so each run meets the same clan, and below
            // the same mate.
            AddClanMember(world, id, OnlineSession::Id());
            mate = world.db
                       .Value<std::string>("SELECT player FROM clan_members WHERE clan = ? AND player != ? ORDER BY id",
                                           id, OnlineSession::Id())
                       .value();
            return id;
        });
        // The player was entered on the server behind the client's back, so the client has to
        // fetch until it knows of its clan.
        Repeat([] { return SocialServices::Current().clans->RefreshCurrentClan(); },
               [] { return SocialServices::Current().clans->CurrentClan().has_value(); });
    }
    // On a busy machine an answer may come too late.
    void Repeat(std::function<AnyTask()> call, std::function<bool()> isDone) {
        AnyTask task;
        game.StepUntil([&] {
            if (isDone()) return true;
            // A task that was not yet started counts as ended, which is what makes the first call.
            // Later calls wait for the one before, so two of them don't overlap.
            if (task.IsEnded()) task = call();
            return false;
        });
    }
    void End(AnyTask task) {
        game.StepUntil([&] { return task.IsEnded(); });
    }
    int Coins() { return Project().Player->Inventory.GetQuantity("Coin"); }

    TemporaryFolder device;
    TestServer server;
    // Needs the folder and the server's settings, so it comes after both, and it is also destroyed
    // before them.
    OnlineSession game{device.path, server.settings};
    std::string clan, mate;
};
}

// Helping takes two calls, one for the help itself and one that sends the life. Each is broken in
// turn, and the fetches that follow have to finish what is still open without paying or sending
// twice.
TEST_F(InClan, AHelpIsPaidOnceWhateverAnswerIsLost) {
    ClanLifeRequests& lives = *ServiceManager::Get<ClanLifeRequests>();
    server.With([&](World& world) { AskForLives(world, clan, mate); });
    auto fetch = [&] { return lives.GetListOfGiftRequest(); };
    auto find = [&] {
        return std::ranges::find(lives.Requests(), mate,
                                 [](const ClanGiftRequestModel& each) { return each.attributes.playerId; });
    };
    Repeat(fetch, [&] { return find() != lives.Requests().end(); });
    // A copy, because the list changes with the fetches below while the same request is answered
    // once more at the end.
    const ClanGiftRequestModel asked = *find();
    const int coins = Coins();
    auto livesSent = [&] {
        return server.With([&](World& world) {
            return world.db.Value<int>("SELECT count(*) FROM gifts WHERE recipient = ?", mate).value();
        });
    };

    // The number is high enough that repeated tries fail as well, so the help ends without a coin.
    server.Add(
        {.route = "PUT /clans", .times = 100000, .status = 503, .loseAnswer = true});  // it counts, and nobody hears
    End(lives.PutFulfilGiftRequest(asked));
    EXPECT_EQ(Coins(), coins);
    server.With([](World& world) { world.troubles.clear(); });
    // Now the help can be confirmed, but the life can't be sent. The coin must come without
    // waiting for the life.
    server.Add({.route = "POST /gifts", .times = 100000, .status = 503});
    Repeat(fetch, [&] { return Coins() == coins + 1; });
    EXPECT_EQ(livesSent(), 0);
    server.With([](World& world) { world.troubles.clear(); });
    Repeat(fetch, [&] { return livesSent() == 1; });
    // Helping again with the old request and fetching again must change neither the coins nor the
    // number of lives sent.
    End(lives.PutFulfilGiftRequest(asked));
    End(lives.GetListOfGiftRequest());
    EXPECT_EQ(Coins(), coins + 1);
    EXPECT_EQ(livesSent(), 1);
}

// The player's line appears before the answer and has to vanish again on a refusal. Once the
// request is accepted, the waiting time starts, and a mate's help, entered on the server, reaches
// the inbox with the next fetch.
TEST_F(InClan, WhoAsksGetsLivesIntoHisInbox) {
    ClanLifeRequests& lives = *ServiceManager::Get<ClanLifeRequests>();
    EXPECT_EQ(lives.SecondsUntilAsking(), 0);
    auto hasAsked = [&] {
        return std::ranges::any_of(lives.Requests(), [](const ClanGiftRequestModel& each) {
            return each.attributes.playerId == OnlineSession::Id();
        });
    };
    server.Add({.route = "POST /clans", .status = 403});
    Task<ClanOutcome> refused = lives.PostGiftRequest();
    EXPECT_TRUE(hasAsked()) << "his line is there before the answer";
    End(refused);
    EXPECT_FALSE(hasAsked());
    Repeat([&] { return lives.PostGiftRequest(); }, [&] { return lives.SecondsUntilAsking() > 0; });
    server.With([&](World& world) {
        const auto id =
            world.db.Value<std::string>("SELECT id FROM gift_requests WHERE player = ?", OnlineSession::Id());
        HelpWithLives(world, *id, mate);
        SendLifeOf(world, *id, mate);
    });
    // Counted beforehand, as the inbox may already hold other gifts.
    const int gifts = Made<GiftController>().GiftCount();
    Repeat([&] { return lives.GetListOfGiftRequest(); }, [&] { return Made<GiftController>().GiftCount() > gifts; });
    EXPECT_EQ(Made<GiftController>().GetFirstGiftedLife()->senderID, mate);
}

// The server has taken the request, but the client can't know it and would let him ask again. The
// next fetch has to bring the waiting time.
TEST_F(InClan, WhoseAnswerWasLostHasAskedForLivesAllTheSame) {
    ClanLifeRequests& lives = *ServiceManager::Get<ClanLifeRequests>();
    server.Add({.route = "POST /clans", .times = 100000, .status = 503, .loseAnswer = true});
    End(lives.PostGiftRequest());
    EXPECT_EQ(lives.SecondsUntilAsking(), 0);
    server.With([](World& world) { world.troubles.clear(); });
    Repeat([&] { return lives.GetListOfGiftRequest(); }, [&] { return lives.SecondsUntilAsking() > 0; });
}

using ChatLog = RunningGame;

TEST_F(ChatLog, ATapBesideTheFieldKeepsWhatWasWritten) {
    OpenHome();
    std::string kept;
    Ref<ChatPreview> popup = CurrentScene().PopupManager->Open<ChatPreview>("Hello");
    popup->TextKept.Add(this, [&](const std::string& text) { kept = text; });
    Wait(1);
    TouchAt(Find("inputMessage")->Bounds().Center());
    Wait(0.5f);
    // The tap into the field must leave the popup open. The reference turns empty once the popup
    // is gone, so it is tested before it is used.
    ASSERT_TRUE(popup && !popup->IsClosing());
    // A point near the corner of the popup's own area, beside the text field.
    TouchAt(popup->Object().Bounds().Min() + Vec2{60, 60});
    EXPECT_TRUE(WaitFor([&] { return !popup; }, 2));
    EXPECT_EQ(kept, "Hello");
}

TEST_F(ChatLog, KeepsThePlacesOfItsLines) {
    OpenHome();
    auto sample = LoadScreen<ClanChatSample>("Prefabs/Debug/Samples/ClanChatSample");
    Step();
    auto list = sample->Object().GetInChildren<ClanChatListView>();
    std::vector<ChatEntry> log = ClanChatSample::MakeLog(7);
    auto shown = [&] {
        std::string ids;
        for (auto& line : list->Object().GetAll<ClanChatEntry>()) ids += line->Entry().id + " ";
        return ids;
    };
    ASSERT_EQ(shown(), "0 1 2 3 4 5 ");

    // The member of line 3 asks once more, and somebody writes.
    list->PopulateList({log[0], log[1], log[2], log[4], log[5], log[3], log[6]});
    Step();
    EXPECT_EQ(shown(), "0 1 2 3 4 5 6 ");
}

// The popup is closed by code and at once, with no tap and no closing animation, and must still
// hand over the unsent text.
TEST_F(ChatLog, KeepsWhatAPlayerIsWritingWhenALinkTakesThePopupAway) {
    OpenHome();
    auto popup = LoadScreen<ChatPreview>(ChatPreview::PopupPath);
    popup->Setup("");
    struct : Tracked {
        std::string text;
        void Keep(const std::string& unsent) { text = unsent; }
    } kept;
    popup->TextKept.Add(&kept, &decltype(kept)::Keep);
    CurrentScene().PopupManager->Open(popup);
    popup->Object().GetInChildren<TextEntry>()->SetText("Hello, cooks");
    popup->Close(/*instant=*/true);
    EXPECT_EQ(kept.text, "Hello, cooks");
}
