#pragma once
#include "engine/Engine.h"
#include "game/playback/BoardPlayback.h"

// A level with its board on a screen that nobody sees.
class PlayedLevel {
public:
    PlayedLevel(const std::filesystem::path& data, std::shared_ptr<const MatchContent> content, LevelSetup setup,
                Match3UI& match3UI = noInterface);
    explicit PlayedLevel(LevelSetup setup);
    explicit PlayedLevel(std::string_view board, std::int64_t seed = 1);  // see DrawLevel
    PlayedLevel(std::string_view board, Match3UI& match3UI);
    ~PlayedLevel();

    // The view actions of the move, a line each: kind, cell, start, length.  Then they are played to their end.
    std::vector<std::string> Tap(GridIndex cell);
    bool BeginTap(GridIndex cell);  // shows nothing of it yet
    void Step(float seconds = 1 / 60.0f);
    void Settle();
    std::string Board() const;               // as it is shown, in the letters of DrawLevel
    std::string DifferencesFromANewBoard();  // which is shown afterwards

    std::string complaints;  // what the log has said, a line each
    Engine engine;
    BoardPlayback playback;
    MatchGameController controller;

private:
    static inline Match3UI noInterface;
    LogSink outerLog;
};

// Those of a move that begin with `kind`.
std::string Lines(const std::vector<std::string>& lines, std::string_view kind = "");

// Rows from the top, a letter for each cell: R G B Y O P tokens, - | * c specials, r g b y o p chillies of a colour, X
// a crate, # no cell.  New tokens are of all colours.  Before them there may be parts of a level file, further letters
// and goals, as in tests/game/board/cases; with blanks between its cells a row is written like there too.
// "boosts LineBomb AreaBomb" stand on the board from the beginning, "advert boosts" are served there.
LevelSetup DrawLevel(std::string_view board, std::int64_t seed);
