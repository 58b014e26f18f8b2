/*
 * Sends a score from the debug menu to a local server and reads it back through the leaderboard
 * pages. Answers come later than the clicks, so their texts are awaited. The score must be sent
 * first, as the boards are searched for its 777.
 */
#include "OnlineDebugBench.h"

using LeaderboardPages = OnlineDebugBench;

TEST_F(LeaderboardPages, SendScoresAndFetchAnyBoard) {
    OpenPage("Scores");
    Type("Score, such as game_level", "game_level");
    Type("Its value", "777");
    Click("Add to those to send");
    Click("Send");
    EXPECT_TRUE(ComesToShow("Last scores sent:\ngame_level - 777\n"));

    OpenPage("Leaderboards");
    Click("Players of the world");
    // The tester's own line is the green one: rank 1, with the score sent above.
    EXPECT_TRUE(ComesToShow("\n<color=green>1 - ")) << Texts();
    EXPECT_TRUE(Texts().contains(" - 777</color>\n")) << Texts();
    Type("Address", "https://api.brevlin.test/nowhere");
    Click("Its players");
    EXPECT_TRUE(ComesToShow("Failed: 404"));
    Click("Join");
    EXPECT_TRUE(ComesToShow("Success"));
    Click("The own group");
    EXPECT_TRUE(ComesToShow("/player-scores/leaderboards/group-"));

    OpenPage("Scores");
    EXPECT_TRUE(ComesToShow("game_level - Season of players"));
    Click("Empty the caches");
    // Checked without waiting, since a later answer could fill the list again.
    EXPECT_FALSE(Texts().contains("Season of players"));
    // Both headings stand directly under each other, so neither has an entry left.
    EXPECT_TRUE(ComesToShow("Last scores sent:\nRanks:\n"));
}
