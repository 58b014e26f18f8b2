// Plays the levels drawn in cases/*.txt.  They are written like the boards in tests/game/board/cases, and:
//   {"mode":{"moves":1}}            before the board: any part of a level file
//   now LevelWon, 0 moves, 2/2      after a command: the state, the moves that are left, how far the goals are
//   play on 5, hero mode, boost X   further commands
#include "../board/Cases.h"
#include "../board/Drawing.h"
#include "LevelRunner.h"

namespace {
// Reads one case line by line. Rows gather until something ends the board: the first board then
// starts the game, and each later one is what the game must look like at that point. Letters,
// goals and settings therefore belong before the first board ends.
class Case {
public:
    // The default of 25 moves stands unless a line in braces changes it.
    explicit Case(std::string title) : title(std::move(title)) { data.mode = {.type = "MoveCount", .moves = 25}; }

    // The order of the tests matters: a line that fits none of them is taken for a row of the
    // board, so a mistyped command ends up there as well.
    void Read(const std::string& line) {
        if (line.empty())
            EndBoard();
        else if (line.starts_with("{"))
            FromJson(Json::parse(line), data);
        else if (line.contains(" = "))
            letters.Define(line);
        else if (line.starts_with("goal "))
            data.objectives.push_back(letters.Goal(line));
        else if (line.starts_with("spawn "))
            spawned = Words(line.substr(6));
        else if (line.starts_with("now ")) {
            // A board right above this line is finished first, as it may be the one that starts
            // the game whose state is read next.
            EndBoard();
            Compare(line + "\n", Now());
        } else if (line.starts_with("tap ") || line.starts_with("play on ") || line.starts_with("boost ")
                   || line == "hero mode")
            Run(line);
        else
            rows.push_back(Words(line));
    }
    bool IsInBoard() const { return !rows.empty(); }
    void EndBoard() {
        if (rows.empty()) return;
        if (!game) {
            data.gameplay.data.grids = {letters.ToGrid(rows, spawned)};
            static auto content = ReadMatchContent();
            // The fixed seed makes each run draw the same tokens, on which the drawn boards rely.
            game = std::make_unique<LevelRunner>(content, LevelSetup{.data = data, .seed = 42'000'001});
            lastCommand = "at the start";
        } else
            Compare(Letters::Join(rows), letters.Print(*game->controller.level.resolver));
        // With the rows gone, a second call does nothing, so several places may end the board
        // without care.
        rows.clear();
    }

private:
    // A board above the command shows the state before it, so it is compared before the command
    // runs. The first command needs a board ahead of it, since that creates the game.
    void Run(const std::string& command) {
        EndBoard();
        lastCommand = command;
        MatchGameController& controller = game->controller;
        // Both numbers must be read for a tap; otherwise the next forms are tried. What is left is
        // a boost: "boost DamageRow" selects InGameBoostDamageRow, and a later tap may use it.
        if (GridIndex cell; std::sscanf(command.c_str(), "tap %d,%d", &cell.x, &cell.y) == 2)
            controller.OnTapped(cell);
        else if (int moves; std::sscanf(command.c_str(), "play on %d", &moves) == 1)
            controller.ContinueGameWithMoves(moves, {});
        else if (command == "hero mode") {
            // The end of the level is checked before hero mode is asked for, so that a win is
            // known by then.
            controller.CheckLevelEnd();
            controller.RequestHeroMode();
        } else
            controller.selectedInGameBoost = "InGameBoost" + command.substr(6);
        game->Resolve();
    }

    std::string Now() const {
        Level& level = game->controller.level;
        std::string text = "now " + level.states.CurrentStateID();
        // A level that does not count moves leaves this part out, so its expected line must do the
        // same.
        if (auto moves = level.lossCondition.MovesRemaining()) text += fmt::format(", {} moves", *moves);
        for (auto& goal : level.resolver->CurrentResolutionStage().objectives.Objectives)
            text += fmt::format(", {}/{}", goal.Progress, goal.Quota);
        return text + "\n";
    }

    // A difference is reported with the last command but does not stop the case, so later boards
    // are compared too.
    void Compare(const std::string& expected, const std::string& came) const {
        if (came != expected)
            ADD_FAILURE() << title << ", " << lastCommand << ": expected\n" << expected << "but there came\n" << came;
    }

    std::string title, lastCommand;
    Letters letters;
    std::vector<std::string> spawned;
    Letters::Rows rows;
    RawLevelData data;
    std::unique_ptr<LevelRunner> game;
};
}

TEST(Level, PlaysAsDrawn) { PlayAllCases<Case>("tests/game/match/cases"); }
