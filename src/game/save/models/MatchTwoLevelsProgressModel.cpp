/*
 * Counts attempts per level, finds or makes a level's entry, and merges the progress of two saves.
 * Entries are found by level id; the overloads that take an index translate it through the library
 * first. GetOrCreate is what trims the list to two entries, so after a merge or a read it can be
 * longer until the next call.
 */
#include "MatchTwoLevelsProgressModel.h"

#include "game/match/LevelLibrary.h"

void MatchTwoLevelProgressModel::Describe(Fields& fields) {
    fields("Version", version);
    fields("LevelID", LevelID).NullWhenEmpty();
    fields("NumAttempts", numAttempts);
    fields("NumWins", numWins);
    fields("NumFails", numFails);
    fields("NumQuits", numQuits);
}

// Takes the larger of each counter, so 3 and 5 attempts give 5. A sum of 8 would count twice what
// both copies share, and would grow with each repeated merge.
void MatchTwoLevelProgressModel::Merge(const MatchTwoLevelProgressModel& other) {
    numAttempts = std::max(numAttempts, other.numAttempts);
    numWins = std::max(numWins, other.numWins);
    numFails = std::max(numFails, other.numFails);
    numQuits = std::max(numQuits, other.numQuits);
    // If both have an unknown member, theirs wins.
    if (!other.UnknownDataFields.empty()) UnknownDataFields.update(other.UnknownDataFields);
}

MatchTwoLevelProgressModel* MatchTwoLevelsProgressModel::Find(const std::string& levelID) {
    auto found = std::ranges::find(Models, levelID, &MatchTwoLevelProgressModel::LevelID);
    return found == Models.end() ? nullptr : &*found;
}

MatchTwoLevelProgressModel& MatchTwoLevelsProgressModel::GetOrCreate(const std::string& levelID) {
    MatchTwoLevelProgressModel* entry = Find(levelID);
    if (!entry) entry = &Models.emplace_back(levelID);
    if (Models.size() <= 2) return *entry;
    // Picks the last entry that isn't the wanted one. With A, B and a new C that is B, leaving B,
    // C; with A, B, C and B wanted it is C, leaving C, B.
    const auto& latestOther = entry == &Models.back() ? Models.end()[-2] : Models.back();
    // Both entries are copied into the list before the old ones are replaced. After that `entry`
    // and `latestOther` no longer hold, hence the return of the last element.
    Models = {latestOther, *entry};
    return Models.back();
}

MatchTwoLevelProgressModel* MatchTwoLevelsProgressModel::GetOrCreate(const LevelLibrary& library, int levelIndex) {
    const LevelDescription* level = library.GetLevelDescription(levelIndex);
    return level ? &GetOrCreate(level->id) : nullptr;
}

// Only looks, so unlike GetOrCreate it neither adds an entry nor trims the list.
MatchTwoLevelProgressModel* MatchTwoLevelsProgressModel::GetLevelProgressModelForLevelIndex(const LevelLibrary& library,
                                                                                            int levelIndex) {
    const LevelDescription* level = library.GetLevelDescription(levelIndex);
    return level ? Find(level->id) : nullptr;
}

void MatchTwoLevelsProgressModel::Describe(Fields& fields) {
    // The stored name differs from the member's, and saves are read by it, so it must stay.
    fields("CurrentLevelIndex", FurthestUnlockedLevelIndex);
    fields("Models", Models);
    fields("TotalLevelAttempts", TotalLevelAttempts);
}

void MatchTwoLevelsProgressModel::AfterReading() {
    std::erase_if(Models,
                  [](const auto& level) { return level.LevelID.starts_with("Levels/"); });  // ids of an old form
    for (auto& level : Models) level.version = 1;
}

MergeResult MatchTwoLevelsProgressModel::Merge(const MatchTwoLevelsProgressModel& other) {
    // Decided before anything changes, as the index is overwritten at the end. With ours at 10 and
    // theirs at 12, their entries for levels we lack are added and the index becomes 12. With ours
    // at 12 and theirs at 10, those entries are dropped, but shared levels still merge.
    const bool isOtherFurther = other.FurthestUnlockedLevelIndex > FurthestUnlockedLevelIndex;
    for (const auto& theirs : other.Models)
        if (auto* ours = Find(theirs.LevelID))
            ours->Merge(theirs);
        else if (isOtherFurther)
            Models.push_back(theirs);
    TotalLevelAttempts = std::max(TotalLevelAttempts, other.TotalLevelAttempts);
    if (!isOtherFurther) return MergeResult::WithMerge();
    FurthestUnlockedLevelIndex = other.FurthestUnlockedLevelIndex;
    return MergeResult::WithMerge().AndRequiresMainMenuReload();
}
