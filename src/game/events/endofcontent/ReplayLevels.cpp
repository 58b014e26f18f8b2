/*
 * Chooses which level is played again at each stage of a cycle. The constructor gathers the
 * permitted levels and shuffles them by the cycle's start, so the same inputs give the same
 * sequence. At first tries the rhythm of difficulties, if the league has brought one, and
 * otherwise takes the plain order, which it lengthens when needed.
 */
#include "ReplayLevels.h"

#include "game/framework/utilities/ListUtils.h"

// ---- The league's document ----

using LevelList = std::vector<int> EndOfContentEventData::*;
// The position matters twice: LevelsOf finds a list by the difficulty's number less one, and the
// constructor gives a level to the earliest list that names it.
static constexpr LevelList lists[] = {&EndOfContentEventData::easyLevels, &EndOfContentEventData::mediumLevels,
                                      &EndOfContentEventData::mediumWsbLevels, &EndOfContentEventData::hardLevels,
                                      &EndOfContentEventData::hardWsbLevels};

void EndOfContentEventData::Describe(Fields& fields) {
    fields("ShuffleMode", ShuffleMode);
    fields("easyLevels", easyLevels);
    fields("mediumLevels", mediumLevels);
    fields("mediumWsbLevels", mediumWsbLevels);
    fields("hardLevels", hardLevels);
    fields("hardWsbLevels", hardWsbLevels);
    fields("introLevelsDifficulties", introLevelsDifficulties);
    fields("loopingLevelsDifficulties", loopingLevelsDifficulties);
}

const std::vector<int>& EndOfContentEventData::LevelsOf(EocLevelDifficulty difficulty) const {
    return difficulty == EocLevelDifficulty::Unknown ? mediumLevels : this->*lists[int(difficulty) - 1];
}

EocLevelDifficulty EndOfContentEventData::DifficultyAt(int stage) const {
    const int intro = int(introLevelsDifficulties.size()), loop = int(loopingLevelsDifficulties.size());
    // The intro is played once, then the loop repeats: with 3 intro and 4 loop entries, stage 9
    // takes loop entry (9 - 3) % 4 = 2, the third.
    if (stage < intro) return introLevelsDifficulties[stage];
    return loop > 0 ? loopingLevelsDifficulties[(stage - intro) % loop] : EocLevelDifficulty::Medium;
}

// ---- The stages ----

static std::vector<int> LevelsThatMayReturn(const QJEventDefinition& event, int barrier, const LevelLibrary& library) {
    auto isListed = [](const auto& list, const auto& entry) { return std::ranges::find(list, entry) != list.end(); };
    std::vector<int> levels;
    // Runs upwards, because Shuffled takes the last entries for the most recent wins. A minimum of
    // 20 and a barrier at 23 give 21, 22 and 23.
    for (int level = event.eocMinLevel + 1; level <= std::min(barrier, library.GetLevelCount()); ++level)
        if (level > 0 && !isListed(event.eocBlacklistNumbers, level)
            && !isListed(event.eocBlacklistIds, library.GetLevelDescription(level)->id))
            levels.push_back(level);
    return levels;
}

ReplayLevels::ReplayLevels(const QJEventDefinition& event, int barrier, const LevelLibrary& library,
                           std::int64_t cycleStart, const EndOfContentEventData* leagues)
    : keptForLast(std::max(event.ignoreRecentAmountOfLevels, 0)),
      seed(cycleStart) {
    const std::vector<int> levels = LevelsThatMayReturn(event, barrier, library);
    order = Shuffled(levels, RandomNumberProvider(seed));
    if (!leagues) return;
    rhythm = *leagues;
    RandomNumberProvider random(seed);
    std::vector<int> left = levels;
    for (LevelList list : lists) {  // a level counts for the first list that has it
        // Erasing from what is left also drops repeated levels and those that may not return. The
        // sorting then makes the shuffle independent of the order in the document.
        std::erase_if(*rhythm.*list, [&](int level) { return std::erase(left, level) == 0; });
        std::ranges::sort(*rhythm.*list);
        ListUtils::Shuffle(*rhythm.*list, random);
    }
}

// Those that the player has won last come last.
std::vector<int> ReplayLevels::Shuffled(std::vector<int> levels, RandomNumberProvider random) const {
    // With too few levels to hold back there is no order at all, and At finds no stage. Otherwise,
    // of ten levels with three kept, the first seven are shuffled among themselves and the last
    // three follow.
    if (int(levels.size()) < keptForLast) return {};
    const auto recent = levels.end() - keptForLast;
    std::span early(levels.begin(), recent), late(recent, levels.end());
    ListUtils::Shuffle(early, random);
    ListUtils::Shuffle(late, random);
    return levels;
}

std::optional<ReplayLevels::Stage> ReplayLevels::At(int stage) {
    constexpr int stagesOfACycle = 100'000;  // more than anybody can win, and less than a broken save may ask for
    if (order.empty()) return std::nullopt;
    stage = std::max(stage, 0) % stagesOfACycle;
    while (stage >= int(order.size())) {
        // Each round doubles the order: 30 levels grow to 60 and 120 for stage 100. The generator
        // starts from the seed again, so the result doesn't depend on which stages were asked for
        // before.
        const std::vector<int> again = Shuffled(order, RandomNumberProvider(seed));
        order.insert(order.end(), again.begin(), again.end());
    }
    std::optional<Stage> chosen = rhythm ? InRhythm(stage) : std::nullopt;
    return chosen ? chosen : Stage{order[stage]};
}

std::optional<ReplayLevels::Stage> ReplayLevels::InRhythm(int stage) const {
    const EocLevelDifficulty difficulty = rhythm->DifficultyAt(stage);
    const std::vector<int>& levels = rhythm->LevelsOf(difficulty);
    if (levels.empty()) return std::nullopt;
    int count = 0;  // of the stages of that difficulty, with this one
    // Counted from the start each time, so that the stage alone decides. In a list of three, the
    // first stages of a difficulty take the second, third and first level.
    for (int i = 0; i <= stage; ++i) count += rhythm->DifficultyAt(i) == difficulty;
    return Stage{levels[count % levels.size()], difficulty};
}
