/*
 * Adds rows that change the player's level or the season, and one that brings the player level in
 * line with the level reached. Changes of level and season end in TestUtils::ReturnHome, so that
 * the home scene is loaded again with the new state.
 */
#include "ProgressCheats.h"

#include "TestUtils.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/save/Player.h"
#include "packages/DebugMenuSystem/DebugRows.h"

void AddLevelEditor(DebugRows& rows) {
    if (!Project().Player) return;  // in the launcher
    const LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    // The range ends at the last existing level, although SetLevelNumber accepts one more for a
    // player who has won them all. If the jump is refused, for instance during a level, the tester
    // stays where he is.
    rows.AddIntValueEditor("Level", levels.LevelIndex(), 1, levels.GetLevelCount(), [](int level) {
        if (TestUtils::SetLevelNumber(level)) TestUtils::ReturnHome();
    });
}

void AddSyncPlayerLevelButton(DebugRows& rows) {
    rows.AddButton("Sync Player Level", [] {
        if (auto experience = RewardServices::Current().experience)
            experience->SyncPlayerLevel(Project().Player->ReachedLevel());
    });
}

// An empty value stands for no forced season, as the Default button passes it.
static void ForceSeason(std::optional<Season> season) {
    Project().SeasonManager->DebugSeason(std::move(season));
    TestUtils::ReturnHome();
}

void AddSeasonButtons(DebugRows& rows) {
    rows.AddButton("Default", [] { ForceSeason({}); });
    // The season is copied into the handler, which runs long after the loop.
    for (const Season& season : Project().SeasonManager->AvailableSeasons())
        rows.AddButton(season.id, [season] { ForceSeason(season); });
}
