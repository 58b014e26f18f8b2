// The leaderboards' page, with the boards of the local server.
#include "game/account/Phone.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/RankView.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/hub/MetaGameHandler.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/leaderboards/ClanLeaderboardService.h"
#include "game/social/leaderboards/PlayerLeaderboardService.h"
#include "game/social/leaderboards/PlayerScoresCache.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "server/features/Players.h"

namespace {
// Each test gets its own folder for the device and its own local server, but the phone exists only
// after Start, so a test can first set up how the server answers. Members are destroyed in reverse
// order, so the phone goes before the server and the folder it was built with.
struct Boards : testing::Test {
    TestServer server;
    TemporaryFolder device;
    std::optional<Phone> phone;

    void Start() {
        phone.emplace(device, server, std::vector<std::string>{"C"});  // which names no country
    }
    // Whatever is still in the log at the end fails the test. Tests that provoke errors on purpose
    // therefore take the log themselves as their last step. A test that never called Start
    // compares two empty strings.
    void TearDown() override { EXPECT_EQ(phone ? phone->logged.Take() : "", ""); }
    template<class T> static T& Get() { return Project().InitializationController->startup.Get<T>(); }
    static Tab& Page() { return *MainMenu().TabMenuScreen->GetTabByType(TabIconType::Leaderboards); }
    void OpenPage() {
        MainMenu().TabMenuScreen->AutoScrollToTab(TabIconType::Leaderboards, true, 1, false);
        // Focus alone is not enough: the scroll must have ended too before a test presses
        // anything.
        phone->Until("the page", [] { return Page().IsFocused() && !MainMenu().TabMenuScreen->ScrollActive(); });
    }
    static ListView::State State() { return Page().Object().Find("board")->Get<ListView>()->CurrentState(); }
    void UntilState(ListView::State state) {
        phone->Until("another state", [=] { return State() == state; });
        // The state may change before the rest of the page has followed, so a little more time
        // passes before the checks.
        phone->Wait(0.1f);
    }
    std::string TextBelow(const std::string& object, const std::string& label) {
        return Page().Object().Find(object)->Find(label)->Get<Label>()->Words();
    }
    // The player's own row, wherever it is held.
    Ref<SceneObject> OwnRow() {
        // The own row is known by the picture of its card, not by an id. The search covers the
        // whole page, so it finds the row among the first three as well as in the list. Without
        // one the result is empty, so check it before dereferencing.
        for (auto& row : Page().Object().GetAll<RankView>())
            if (auto card = row->Object().Find("rankCard"); card && card->Get<Image>()->picture == "card-on")
                return &row->Object();
        return {};
    }
    static std::string TextIn(SceneObject& row, const char* label) { return row.Find(label)->Get<Label>()->Words(); }
    void Press(const char* tab) { Page().Object().Find(tab)->Get<Button>()->Press(); }
};
}

TEST_F(Boards, ShowAHundredPlayersAndTheOwnOne) {
    Start();
    OpenPage();
    UntilState(ListView::State::Rows);
    auto ranks = Page().Object().Find("ranks")->Get<LongList>();
    // Ranks 4 to 100 make 97 rows, and the player's own row, whose rank lies beyond 100, is the
    // 98th.
    EXPECT_EQ(ranks->Count(), 98);  // the first three stand on cakes
    EXPECT_EQ(TextBelow("first", "rankNumber"), "1");
    ASSERT_TRUE(OwnRow());
    EXPECT_EQ(TextIn(*OwnRow(), "rankScore"), "Level 1");
    EXPECT_GT(std::stoi(TextIn(*OwnRow(), "rankNumber")), 100);
    // Markup and brackets in a name must come out on the row as they were typed.
    Get<PlayerProfileManager>().SetPlayerName("<b>Heading[Goals]");
    phone->Wait(0.1f);
    EXPECT_EQ(TextIn(*OwnRow(), "rankName"), "<b>Heading[Goals]");

    // A neighbour's game reports a great level.
    const std::string neighbour = server.With([](World& world) {
        // The player with the lowest score is taken, so that only the new value can bring him to
        // the first place.
        const std::string id = *world.db.Value<std::string>("SELECT player FROM player_scores ORDER BY value LIMIT 1");
        world.db.Run("UPDATE player_scores SET value = 5000 WHERE player = ? AND type = 'game_level'", id);
        // The name is a list instead of a string and the icon names no known face. The row must
        // still appear, with an empty name and the substitute picture.
        world.db.Run("UPDATE profiles SET data = '{\"display-name\": [7], \"icon\": \"../secret\"}' WHERE player = ?",
                     id);
        return id;
    });
    // The offset counts in seconds. It moves the game's time on, so the test need not wait a real
    // minute for fresh boards.
    TimeUtils::SetDebugTimeOffset(61);
    phone->Until("the neighbour", [&] { return TextBelow("first", "rankScore") == "Level 5000"; });
    EXPECT_EQ(TextBelow("first", "rankName"), "");  // his profile cannot be read
    EXPECT_EQ(Page().Object().Find("first")->Find("avatarFace")->Get<Image>()->picture, "face-missing");

    Press("regionTab");
    UntilState(ListView::State::Rows);
    EXPECT_EQ(TextBelow("regionTab", "disabledStateObject"), "Other regions");
    EXPECT_LT(ranks->Count(), 98);
    Press("clansTab");
    UntilState(ListView::State::Rows);
    EXPECT_FALSE(OwnRow());
    // The region was chosen for the players' board, yet the clans' board opens on the world.
    EXPECT_TRUE(Page().Object().Find("worldTab")->Find("activeStateObject")->IsActive());
}

TEST_F(Boards, FillThemselvesWhenTheServerIsBack) {
    // This stands before Start because the game already asks for the boards while starting. The
    // count is high enough to keep every attempt failing until the troubles are cleared below.
    server.Add({.route = "GET /player-scores", .times = 1000, .status = 403});
    Start();
    SteppedClock& clock = phone->clock;  // by the machine's own, the pause might be over before the next frame
    // Brings the stepped clock up to the present in whole seconds. Rounding down keeps it from
    // running ahead: a gap of 12.7 seconds adds 12, and one of -0.3 adds -1.
    clock.skipped += std::chrono::floor<std::chrono::seconds>(DateTime::UtcNow() - clock.UtcNow());
    Project().GameTime.provider = &clock;
    OpenPage();
    UntilState(ListView::State::Failed);
    auto& boards = Get<PlayerLeaderboardService>();
    boards.EndPause();  // that of the attempt at the start, which may end at any time
    // Seeing the attempt both begin and end makes sure that the pause tested next is a fresh one
    // that has only just started.
    phone->Until("a new attempt", [&] { return boards.UpdatingLeaderboards(); });
    phone->Until("its end", [&] { return !boards.UpdatingLeaderboards(); });
    // Drops the calls made so far, so that the loop below sees only those made during the pause.
    server.TakeCalls();
    phone->Wait(3);
    for (const Call& call : server.TakeCalls()) EXPECT_FALSE(call.Url.contains("player-scores")) << call.Url;
    // The server must be well again before the time moves on, or the next attempt would fail and
    // start another pause.
    server.With([](World& world) { world.troubles.clear(); });
    TimeUtils::SetDebugTimeOffset(11);
    UntilState(ListView::State::Rows);
    phone->logged.Take();
}

TEST_F(Boards, SayWhereNobodyIsThatThisIsNoFailure) {
    Start();
    Engine::Current().locales = {"en-AU"};  // no team there
    auto& boards = Get<ClanLeaderboardService>();
    // The request is repeated on each check, since a single one might come to nothing. The wait
    // ends only when the world's board is known and no update is under way.
    phone->Until("the teams of the world", [&] {
        boards.RequestUpdate();
        return boards.GlobalBoard().isKnown && !boards.UpdatingLeaderboards();
    });
    boards.EndPause();
    OpenPage();
    Press("clansTab");
    phone->Wait(0.1f);
    Press("regionTab");
    // An answer without rows must lead to Empty, which is a different state from Failed.
    UntilState(ListView::State::Empty);
}

TEST_F(Boards, OfTeamsNeedAConnectionAlsoWhereTheyAreKnown) {
    Start();
    OpenPage();
    Press("clansTab");
    UntilState(ListView::State::Rows);
    ServiceManager::Get<ConnectivityService>()->ConnectivityOverrideState =
        ConnectivityOverrideStates::OverrideToUnconnected;
    // The clans' rows were already on show, yet they give way to the failure. The players' board
    // below keeps its rows under the same lost connection.
    UntilState(ListView::State::Failed);
    Press("playersTab");
    UntilState(ListView::State::Rows);
    phone->logged.Take();
}

TEST_F(Boards, FollowTheClanIntoItsRegion) {
    Start();
    auto& boards = Get<ClanLeaderboardService>();
    // Asks for the boards and waits until no update is running. If the request starts nothing, the
    // wait ends at once.
    auto update = [&] {
        boards.RequestUpdate();
        phone->Until("the boards of clans", [&] { return !boards.UpdatingLeaderboards(); });
    };
    update();
    OpenPage();
    Press("clansTab");
    Press("regionTab");
    phone->Wait(0.1f);
    auto showsWorld = [] { return Page().Object().Find("worldTab")->Find("activeStateObject")->IsActive(); };
    EXPECT_FALSE(showsWorld());
    const Json clan = server.With([&](World& world) {
        // The clan must belong neither to 'Int' nor to the region the boards show now, or joining
        // it would not change the local board.
        return world.db.Row("SELECT id, name, region FROM clans WHERE region NOT IN ('Int', ?)", boards.RegionCode());
    });
    Get<OwnClan>().Set(OwnClan::Info{.id = clan["id"], .name = clan["name"], .region = clan["region"]});
    update();
    // Exactly one entry on both boards: the own clan may be neither missing nor listed twice.
    for (auto* board : {&boards.LocalBoard(), &boards.GlobalBoard()})
        EXPECT_EQ(std::ranges::count(board->ranks, Get<OwnClan>().Id(), &ClanRankScoreModel::clan), 1);
    EXPECT_TRUE(showsWorld());  // the other board is that of another region now

    // A new season may count only the scores that are uploaded in it.
    server.TakeCalls();
    // Jumps just past the end of the season: with 3600 seconds left, the offset becomes 3661. The
    // calls were emptied before, so an upload found below belongs to the new season.
    TimeUtils::SetDebugTimeOffset(int((boards.GlobalBoard().ends - TimeUtils::GetDateTimeUtcNow()) / 1s) + 61);
    update();
    const auto calls = server.TakeCalls();
    auto isUpload = [](const Call& call) { return call.Method == "PUT" && call.Url.contains("player-scores"); };
    EXPECT_TRUE(std::ranges::any_of(calls, isUpload));
}

TEST_F(Boards, NoScoreIsLost) {
    Start();
    const std::string id = Phone::Id();
    auto& service = Get<PlayerLeaderboardService>();
    auto scoreOf = [&](const char* type) {
        return server.With([&](World& world) {
            // A missing row counts as 0, so a score that never arrived fails the comparison
            // instead of breaking the query.
            return world.db.Value<int>("SELECT value FROM player_scores WHERE player = ? AND type = ?", id, type)
                .value_or(0);
        });
    };
    auto pending = [] { return Project().Player->Model<PlayerScoresCache>()->CachedPlayerScores; };
    // Waits until the task has ended, whether or not the server took the scores.
    auto upload = [&](PlayerLeaderboardService::Scores scores) {
        Task<> task = service.UpdatePlayerScore(std::move(scores));
        phone->Until("the upload", [&] { return task.IsEnded(); });
    };
    server.Add({.route = "PUT /player-scores", .status = 403});
    upload({{"trophies", 7}, {"game_level", 3}});
    // A refused upload keeps all its scores for later.
    EXPECT_EQ(pending(), (PlayerLeaderboardService::Scores{{"trophies", 7}, {"game_level", 3}}));
    // Only the trophies are given here, but the level 3 left from the refused upload must travel
    // along. The newer 10 replaces the waiting 7, and afterwards nothing is pending.
    upload({{"trophies", 10}});
    EXPECT_EQ(scoreOf("trophies"), 10);
    EXPECT_EQ(scoreOf("game_level"), 3);
    EXPECT_TRUE(pending().empty());

    // These three are started without waiting, so they overlap with the fourth. Whatever order
    // they are sent in, the last value must be the one that stays.
    for (int score : {11, 12, 13}) (void)service.UpdatePlayerScore({{"trophies", score}});
    upload({{"trophies", 14}});
    EXPECT_EQ(scoreOf("trophies"), 14);

    // What waits behind an upload is not sent for the next player.
    server.Add({.route = "PUT /player-scores", .seconds = 0.3});
    (void)service.UpdatePlayerScore({{"trophies", 15}});
    // The slow answer to 15 keeps 16 waiting while the player is switched.
    Task<> late = service.UpdatePlayerScore({{"trophies", 16}});
    const std::string other = server.With(SamplePlayers)[0];
    const Json session = server.With([&](World& world) { return NewSession(world, other); });
    (void)Phone::Client().SwitchPlayer(other, session["session-id"], session["session-secret"]);
    // The late task must have ended and the new player must be online. Checked earlier, the query
    // below could pass merely because nothing had been sent yet.
    phone->Until("the upload", [&] { return late.IsEnded() && Phone::Client().AuthenticatedAndOnline(); });
    EXPECT_EQ(Phone::Id(), other);
    EXPECT_FALSE(server.With([&](World& world) {
        return world.db.Has("SELECT 1 FROM player_scores WHERE player = ? AND type = 'trophies' AND value = 16", other);
    }));
    phone->logged.Take();
}

TEST(BoardRows, TakeFromTheServerWhoAPlayerIs) {
    // The id comes from the end of the player's path, p1, and not from the profile, which claims
    // p2.
    EXPECT_EQ(BoardRows::ProfileOf({.player = "/players/p1", .playerProfile = {{"gm-id", "p2"}}}).gmId, "p1");
}
