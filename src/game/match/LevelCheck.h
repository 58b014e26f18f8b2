#pragma once
#include "LevelData.h"
#include "MatchContent.h"

// Complains of a level that reads well and plays badly: spawners that yield nothing, goals that cannot be met, what
// nobody can reach, cells that nothing refills, no first move.  In the end it is played, and somebody has to win.
void CheckLevel(const std::string& file, const RawLevelData& level, std::shared_ptr<const MatchContent> content,
                Complaints& complaints);

// All data of boards, the levels of the library and other level files.  Each complaint names the file and the place.
std::vector<std::string> CheckMatchData(const BoardContent::ReadFile& readFile, std::vector<std::string> levels = {});
