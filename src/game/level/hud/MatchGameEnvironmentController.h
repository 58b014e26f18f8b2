#pragma once
#include "MatchGameEnvironmentProviders.h"
#include "engine/Scene.h"
#include "game/records/GameProgressionMode.h"

// Marks the root of a background.
struct MatchGameEnvironment : Component {};

// The place where a level is played, behind its board.  Where the provider has none, the level goes without.
class MatchGameEnvironmentController : public Component {
public:
    void Initialize(std::unique_ptr<IMatchGameEnvironmentProvider> provider);
    void LoadEnvironment();  // once
    // Both, with the provider that fits the level.
    void LoadEnvironmentOfLevel(int level, bool isTimeAttack, GameProgressionMode progression);

    void Destroyed() override { environmentProvider.reset(); }

private:
    std::unique_ptr<IMatchGameEnvironmentProvider> environmentProvider;
    Ref<MatchGameEnvironment> environmentInstance;
};
