#pragma once
#include "game/events/sidemap/SideMapEventController.h"
#include "game/framework/Flow.h"

class SideMapHomeTabController;

// Zorbel invites the player to the side map, and takes him there; after a line for which the view comes closer, the
// player stays.  Once for each event.
struct SideMapIntroFlow : Flow {
    explicit SideMapIntroFlow(SideMapEventController& mode) : mode(mode) {}
    static bool IsDue(const SideMapEventController& mode);
    std::string GetFlowName() const override { return "SideMapIntroFlow"; }
    Routine Run() override;
    SideMapEventController& mode;
};

// ---- The steps on the map, in this order ----

// The prize of the level that was just won.
struct SideMapEventLevelRewardFlow : Flow {
    explicit SideMapEventLevelRewardFlow(SideMapEventController& mode) : mode(mode) {}
    std::string GetFlowName() const override { return "SideMapEventLevelRewardFlow"; }
    Routine Run() override;
    SideMapEventController& mode;
};

// The player's pin jumps on.
struct SideMapEventProgressBarFlow : Flow {
    explicit SideMapEventProgressBarFlow(Ref<SideMapHomeTabController> tab) : tab(tab) {}
    std::string GetFlowName() const override { return "SideMapEventProgressBarFlow"; }
    Routine Run() override;
    const Ref<SideMapHomeTabController> tab;
};

// What the mascot says to it.
struct SideMapEventDialogueFlow : Flow {
    explicit SideMapEventDialogueFlow(SideMapEventController& mode) : mode(mode) {}
    std::string GetFlowName() const override { return "SideMapEventDialogueFlow"; }
    Routine Run() override;
    SideMapEventController& mode;
};
