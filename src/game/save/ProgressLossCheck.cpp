/*
 * Compares the progress in a loaded save with figures that are kept outside it. Of reads the
 * figures from the models, the two Note methods store them before and after a write, and
 * CheckForProgressLoss compares them with what was loaded.
 */
#include "ProgressLossCheck.h"

#include "GameDataModelProvider.h"
#include "game/save/models/events/EventProgressModel.h"

ProgressMarks ProgressMarks::Of(const GameDataModelProvider& models) {
    ProgressMarks marks = {.levelIndex = models.GetFurthestUnlockedLevelIndex()};
    auto events = models.TryGet<EventProgressModel>();
    // The count is held within two billion either way before the cast, which drops fractions: 3e9
    // becomes 2000000000, and 12.7 becomes 12.
    if (auto trophies = events ? events->GetProgress(EventProgressModel::EndOfContentEventName) : std::nullopt)
        marks.eocTrophies = std::int64_t(std::fmin(std::fmax(*trophies, -2e9), 2e9));
    return marks;
}

// Missing trophies are stored as 0, which cannot raise the highest mark above a real count of 0 or
// more.
void ProgressMarks::NoteSaveAttempt() const {
    LocalSaveData::ProgressLossCheckCurrentLevelIndexAtSaveAttempt.Set(levelIndex);
    LocalSaveData::ProgressLossCheckCurrentEocTrophiesAtSaveAttempt.Set(eocTrophies.value_or(0));
}

void ProgressMarks::NoteSaveCompleted() const {
    LocalSaveData::ProgressLossCheckCurrentLevelIndexAtSaveCompleted.Set(levelIndex);
    LocalSaveData::ProgressLossCheckCurrentEocTrophiesAtSaveCompleted.Set(eocTrophies.value_or(0));
}

static void CheckFigure(std::int64_t loaded, const LocalSaveData::Number& reached,
                        const LocalSaveData::Number& atAttempt, const LocalSaveData::Number& atCompletion,
                        fmt::format_string<std::int64_t&, std::int64_t, std::int64_t, std::int64_t> complaint) {
    // The highest mark counts: with 40 reached, 42 at the attempt and 41 at completion, a loaded
    // 41 is reported.
    if (loaded < std::max({reached.Get(), atAttempt.Get(), atCompletion.Get()}))
        Log(LogLevel::Error, fmt::format(complaint, loaded, reached.Get(), atAttempt.Get(), atCompletion.Get()));
    // Set even when it is lower, so a later check measures against the new figure and the two save
    // marks.
    reached.Set(loaded);
}

void ProgressMarks::CheckForProgressLoss() const {
    using namespace LocalSaveData;
    CheckFigure(levelIndex, ProgressLossCheckCurrentLevelIndex, ProgressLossCheckCurrentLevelIndexAtSaveAttempt,
                ProgressLossCheckCurrentLevelIndexAtSaveCompleted,
                "Possible save game loss occured. Current progress is {0} while cached local levels were "
                "{1} ** {2} (at save attempt) ** {3} (at save completed)");
    if (!eocTrophies) return;
    CheckFigure(*eocTrophies, ProgressLossCheckCurrentEocTrophies, ProgressLossCheckCurrentEocTrophiesAtSaveAttempt,
                ProgressLossCheckCurrentEocTrophiesAtSaveCompleted,
                "Possible save game loss occured. Current EoC trophy count  is {0} while cached EoC trophy count were "
                "{1} ** {2} (at save attempt) ** {3} (at save completed)");
}
