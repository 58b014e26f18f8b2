#pragma once
#include "LevelData.h"
#include "MatchContent.h"

// Keeps track of which levels use which kinds of pieces and types of goals, so that nothing is built that players
// never meet.  A level uses what stands on its first board, what its spawners yield and what its goals ask for.
class ContentUsage {
public:
    void Add(const std::string& id, const RawLevelData& level);

    // Every kind of piece needs two levels, one to learn it and one to use it, and every type of goal needs one.  Gaps
    // and the volatile kinds, which only the rules make, don't count.
    std::vector<std::string> Shortfalls(const MatchContent& content) const;

private:
    std::map<std::string, std::set<std::string>> levelsOfKind;
    std::set<ObjectiveType> goalTypes;
};
