/*
 * Chooses where a level's background comes from and loads it under this object, at most once.
 */
#include "MatchGameEnvironmentController.h"

#include "engine/Screen.h"
#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"

void MatchGameEnvironmentController::Initialize(std::unique_ptr<IMatchGameEnvironmentProvider> provider) {
    environmentProvider = std::move(provider);
}

void MatchGameEnvironmentController::LoadEnvironment() {
    // Once a background stands, later calls do nothing, even with a new provider. If none was
    // found, the next call tries again.
    if (environmentInstance) return;
    if (auto path = environmentProvider->LoadEnvironment())
        environmentInstance = LoadScreen<MatchGameEnvironment>(*path, &Object());
}

// Time attack comes first: such a level takes the built-in background even when its progression is
// the side map.
void MatchGameEnvironmentController::LoadEnvironmentOfLevel(int level, bool isTimeAttack,
                                                            GameProgressionMode progression) {
    using enum MatchGameEnvironmentType;
    auto type = isTimeAttack ? TimeAttack : progression == GameProgressionMode::EndOfContent ? EndOfContent : Default;
    if (!isTimeAttack && progression == GameProgressionMode::SideMap)
        Initialize(std::make_unique<SideMapEnvironmentProvider>(LevelServices::Current().sideMap.Get()));
    else
        Initialize(
            std::make_unique<BuiltinEnvironmentProvider>(LevelServices::Current().Content().environments, type, level));
    LoadEnvironment();
}
