#include "ProgressXPFlow.h"

#include "engine/Screen.h"
#include "game/economy/hampers/PlayerLevelHamperPopup.h"
#include "game/economy/rewards/XPManager.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"

Routine ProgressXPFlow::Run() {
    constexpr int firstLevelWithExperience = 5;  // what a new player earns before it is shown together
    if (player.ReachedLevel() < firstLevelWithExperience) co_return;
    if (const int unclaimed = xpManager.GetUnclaimedXP(); unclaimed > 0) co_await FillBar(unclaimed);

    // Without new experience, these are left from a visit that was cut short.
    while (auto rewardId = xpManager.GetLevelUpRewardId()) {
        trace->Add(HomeFlowTraceFlags::LevelledUp);
        co_await Announce([&] {
            auto popup = LoadScreen<PlayerLevelHamperPopup>(PlayerLevelHamperPopup::PopupPath);
            popup->SetupReward(*rewardId);
            popup->OnRevealRewards.Add(this, &ProgressXPFlow::ShowRestOfExperience);
            return popup;
        });
    }
    if (bar) bar->UpdateExpBar();  // a new level need not have a reward
}

Routine ProgressXPFlow::FillBar(int unclaimed) {
    if (bar && bar->IsActive())
        co_await FlyUntil(Landing::First,
                          {.type = "XP", .start = startPoint, .end = bar->XpVfxTarget(), .vfxQuantity = unclaimed});
    if (bar)
        co_await UntilCalledBack([this](auto done) { bar->OnStartAwardingExperience([done](bool) { done(); }, true); });
    xpManager.SubstractUnclaimedXP(xpManager.GetUnclaimedXP());
}

void ProgressXPFlow::ShowRestOfExperience() {
    if (bar) bar->OnStartAwardingExperience([](bool) {}, /*audio=*/false);
}
