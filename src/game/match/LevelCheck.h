#pragma once
#include "LevelData.h"
#include "MatchContent.h"

// Complains of a level that reads well and plays badly: spawners that yield nothing, goals that cannot be met, what
// nobody can reach, cells that nothing refills, no first move.  In the end it is played, and somebody has to win.
void CheckLevel(const std::string& file, const RawLevelData& level, std::shared_ptr<const MatchContent> content,
                Complaints& complaints);

// Reads a level file that may still be in the making.  Throws a DataError with every complaint, each with file and
// place.
RawLevelData ReadCheckedLevel(const std::string& file, const std::string& text,
                              std::shared_ptr<const MatchContent> content);

// All data of boards, the levels of the library and other level files.  Each complaint names the file and the place.
// When all is sound, it names the pieces and goals that the library's levels leave unused.
std::vector<std::string> CheckMatchData(const BoardContent::ReadFile& readFile, std::vector<std::string> levels = {});
