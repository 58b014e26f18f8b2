// The win streak, and the groups of players that its settings tell apart.
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Shows the win streak group that applies now, lets its stage be edited and offers the other
// configured groups for activation. Without a current group there is no stage to edit, and all the
// groups are offered. The rows read and write the feature itself, so a change takes effect there
// at once.
class WinStreakDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto streak = LevelServices::Current().metaGame->TryGetFeature<WinStreakEventController>();
        const std::optional<WinStreakGroup> own = streak->GetCurrentWinStreakGroup();
        AddLabel(own ? "Current Group: " + own->WinStreakGroupId : "No Win Streak Group Active");
        if (own) {
            // The label keeps the copy of the group from when the page was built; only the boosts
            // are asked for again.
            AddLiveLabel([=] {
                return fmt::format("Shown from level {}, active from {}\nThe next level begins with: {}",
                                   own->VisibleLevel, own->UnlockLevel,
                                   fmt::join(streak->GetListOfActiveBoosts(), ", "));
            });
            AddIntValueEditor("Stage", streak->GetState(), 0, own->LongestStreak(),
                              [=](int stage) { streak->ForceState(stage); });
        }
        AddToggle("Switched off", streak->DebugOverrideDisable,
                  [=](bool isOff) { streak->DebugOverrideDisable = isOff; });
        for (const WinStreakGroup& group : streak->WinStreakSettings().WinStreakGroups)
            if (!own || group.WinStreakGroupId != own->WinStreakGroupId)
                AddButton("Activate: " + group.WinStreakGroupId, [=, this, id = group.WinStreakGroupId] {
                    streak->DebugSetWinStreakGroup(id);
                    // The group and the list of the others were fixed when the page was built, so
                    // it has to be built again.
                    Refresh();
                });
    }
};
DEBUG_PAGE(WinStreakDebugPage);
