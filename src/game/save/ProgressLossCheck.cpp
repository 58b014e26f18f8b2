#include "ProgressLossCheck.h"

namespace LocalSaveData {
using Figure = std::int64_t;

static void CheckFigure(Figure loaded, const Number& reached, const Number& atAttempt, const Number& atCompletion,
                        fmt::format_string<Figure&, Figure, Figure, Figure> complaint) {
    if (loaded < std::max({reached.Get(), atAttempt.Get(), atCompletion.Get()}))
        Log(LogLevel::Error, fmt::format(complaint, loaded, reached.Get(), atAttempt.Get(), atCompletion.Get()));
    reached.Set(loaded);
}

void CheckForProgressLoss(Figure levelIndex, std::optional<Figure> eocTrophies) {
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
}
