#pragma once
// What the popups round a level share.
#include "game/level/LevelServices.h"
#include "game/menu/DifficultyTheme.h"

class Label;
struct GameObjectiveModel;

// "Level 12" by that key, on the side map too, or the stage of the league.  After a win the events have counted on
// already.
void SetLevelTitle(Label& title, const std::string& key, bool isWon = false);

// In the main progression by the level's difficulty; on the side map by its season.
void DressForLevel(SceneObject& popup, IDifficultyThemablePopup& theme);
void DressSignInPanel(Ref<SceneObject> signInPanel);  // which is not for the first levels

const SideMapEventComponentProxy* SideMapLook();  // null: the side map is not played, or has no look of its own
void RefreshClanIfAny();
// What goes wrong on the way is logged: a popup that waits for it must go on.
Task<AdOutcome> WatchAdIfPossible(std::string placement);

// ---- To look at a popup without a level ----
// While it lives, the services have a sample as the next level.  Then the player has back his own, with his boosts.
class SampleLevel {
public:
    SampleLevel();
    ~SampleLevel();
    SampleLevel(const SampleLevel&) = delete;

private:
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    const bool isNeeded = !levels.IsDebugLevel();
    const std::set<std::string> selected = levels.SelectedPreGameBoosts, fromAdverts = levels.AdvertPreGameBoosts,
                                infinite = levels.ActiveInfinitePreGameBoosts;
    const PreGameBoostsContext context = levels.PreGameBoostsContext;
};

GameObjectiveModel SampleObjectives();
