// What an analyst reads about a real game.
#include "game/account/NewPlayer.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"

#include <fstream>

namespace {
struct PlayersDevice {
    TemporaryFolder folder;

    // Reads one JSON object per line. An empty name selects all events, and a file that cannot be
    // opened gives an empty list.
    std::vector<Json> Events(const std::string& name = "") const {  // of the games that have ended
        std::vector<Json> events;
        std::ifstream file(folder.path + "/player/analytics.jsonl");
        for (std::string line; std::getline(file, line);)
            if (Json event = ParseJson(line); name.empty() || event["event"] == name) events.push_back(event);
        return events;
    }
};
}

TEST(AnalyticsFile, TellsAPlayedLevelAndAtTheNextStartItsSession) {
    PlayersDevice device;
    const GameSetup setup = {.player = device.folder.path + "/player"};
    std::string cubes = "{}";
    {
        // Declared before the bot, which keeps a pointer to its clock and so must be destroyed
        // first.
        GameSurroundings surroundings;
        Bot player({.player = setup.player, .clock = &surroundings.clock});
        player.game.StartLevel("2");
        ASSERT_TRUE(player.WaitFor([&] { return player.IsSettled(); }));
        for (int move = 0; move < 3; ++move) {
            ASSERT_TRUE(player.Tap());
            ASSERT_TRUE(player.WaitFor([&] { return player.Match().IsWaitingForMove(); }));
        }
        // These 30 seconds are most of the time_taken expected below, which is 40 give or take 10;
        // the moves fill the rest.
        player.Wait(30);
        // Wins at once, whatever the board looks like, so the account holds just the three taps as
        // moves_used.
        player.Match().ForceLevelWin(0);
        player.Press("ContinueButton");
        ASSERT_TRUE(player.ComesTo("MainMenuScene"));
        surroundings.logged.Take();
    }
    std::string story;
    for (const Json& event : device.Events())
        if (std::string name = event["event"]; name.starts_with("level_") || name == "first_launch")
            story += name + " ";
    // Compares names and order together: an event that came twice or in another place would change
    // the text.
    EXPECT_EQ(story, "level_started level_win level_account first_launch ");
    ASSERT_EQ(device.Events("level_account").size(), 1);
    const Json account = device.Events("level_account")[0];
    EXPECT_EQ(account["providers"], Json({"Amplitude", "AppsFlyer"}));
    const Json& level = account["properties"];
    for (const auto& [name, value] : Json{
             {"level_id", 2},
             {"outcome", "Won"},
             {"attempts", 1},
             {"moves_used", 3},
             {"mode", "main_progression"},
             {"sampling_rate", 100},
             {"piggy_coins_added",
              nullptr}}.items())
        EXPECT_EQ(level[name], value) << name;
    EXPECT_NEAR(level["time_taken"].get<int>(), 40, 10);
    // Winning level 2 makes 3 the furthest level, so the player's part is read after the win has
    // been counted.
    EXPECT_EQ(account["player"]["furthest_level"], 3);

    GameSurroundings surroundings;
    // After a day away the next start finds the old session over, and it is this start that writes
    // its account.
    surroundings.clock.skipped = 24h;
    { Bot next({.player = setup.player, .clock = &surroundings.clock}); }
    surroundings.logged.Take();
    // One session in two rows: the one for AppsFlyer is sent separately.
    ASSERT_EQ(device.Events("session_account").size(), 2);
    EXPECT_EQ(device.Events("session_account")[1]["providers"], Json({"AppsFlyer"})) << "held back until the consent";
    const Json session = device.Events("session_account")[0];
    EXPECT_EQ(session["properties"]["session_counter"], 1);
    // Longer than the level itself, because the session also holds the way into it and back home.
    EXPECT_NEAR(session["properties"]["session_duration"].get<int>(), 50, 20);
    EXPECT_EQ(session["properties"]["ads_seen"], nullptr);
    EXPECT_EQ(session["device_id"], account["device_id"]);
}

TEST(AnalyticsFile, SaysThatAChildIsUnknownToAdvertisers) {
    // The two sides of the limit: 12 is still a child, 13 no longer.
    for (auto [age, isChild] : {std::pair{12, true}, {13, false}}) {
        PlayersDevice device;
        {
            NewPlayer player(device.folder);
            player.Press("ConfirmButton");
            player.ChooseAge(age);
            ASSERT_TRUE(player.ComesTo("MainMenuScene"));
            // Fired by hand, since only the surroundings of the event matter here and no level has
            // to be played for them.
            Fire(LevelAccountSignal{});
            player.logged.Take();
        }
        const Json event = device.Events("level_account").at(0);
        // For a child AppsFlyer is left out, the address of the device is missing and the age is
        // null; at 13 all three are there.
        EXPECT_EQ(event["providers"], isChild ? Json({"Amplitude"}) : Json({"Amplitude", "AppsFlyer"}));
        EXPECT_EQ(event["device"].contains("IPAddress"), !isChild);
        EXPECT_EQ(event["player"]["age"], isChild ? Json() : Json(13));
    }
}
