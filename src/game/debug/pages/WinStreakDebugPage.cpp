// The win streak, and the groups of players that its settings tell apart.
#include "game/framework/Refs.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class WinStreakDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto streak = Project().MetaGameHandler->TryGetFeature<WinStreakEventController>();
        AddLiveLabel([=] {
            const auto& group = streak->GetCurrentWinStreakGroup();
            return fmt::format(
                "Group: {}\nShown from level {}, active from {}\nWins in a row: {}\nNext level begins with: {}",
                group ? group->WinStreakGroupId : "none", streak->VisibleLevel(), streak->UnlockLevel(),
                streak->GetState(), fmt::join(streak->GetListOfActiveBoosts(), ", "));
        });
        AddIntValueEditor("Wins in a row", streak->GetState(), 0, 3, [=](int wins) { streak->ForceState(wins); });
        AddToggle("Switched off", streak->DebugOverrideDisable,
                  [=](bool isOff) { streak->DebugOverrideDisable = isOff; });
        for (const WinStreakGroup& group : streak->WinStreakSettings().WinStreakGroups)
            AddButton("Join group " + group.WinStreakGroupId,
                      [=, id = group.WinStreakGroupId] { streak->DebugSetWinStreakGroup(id); });
    }
};
DEBUG_PAGE(WinStreakDebugPage);
