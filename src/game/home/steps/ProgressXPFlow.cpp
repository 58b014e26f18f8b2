#include "ProgressXPFlow.h"

#include "engine/Screen.h"
#include "game/economy/hampers/PlayerLevelHamperPopup.h"
#include "game/economy/rewards/XPManager.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"

Routine ProgressXPFlow::Run() {
    constexpr int firstLevelWithExperience = 5;  // what a new player earns before it is shown together
    const int unclaimed = xpManager.GetUnclaimedXP();
    if (unclaimed == 0 || player.LevelToPlay() < firstLevelWithExperience) co_return;
    if (bar && bar->IsActive())
        co_await FlyUntil(Landing::First,
                          {.type = "XP", .start = startPoint, .end = bar->XpVfxTarget(), .vfxQuantity = unclaimed});
    if (bar)
        co_await UntilCalledBack([this](auto done) { bar->OnStartAwardingExperience([done](bool) { done(); }, true); });
    xpManager.SubstractUnclaimedXP(xpManager.GetUnclaimedXP());

    while (auto rewardId = xpManager.GetLevelUpRewardId()) {
        auto popup = LoadScreen<PlayerLevelHamperPopup>(PlayerLevelHamperPopup::PopupPath);
        popup->SetupReward(*rewardId);
        popup->OnRevealRewards.Add(this, &ProgressXPFlow::ShowRestOfExperience);
        trace->Add(HomeFlowTraceFlags::LevelledUp);
        co_await ShowUntilClosed(popup);
    }
    if (bar) bar->UpdateExpBar();  // a new level need not have a reward
}

void ProgressXPFlow::ShowRestOfExperience() {
    if (bar) bar->OnStartAwardingExperience([](bool) {}, /*audio=*/false);
}
