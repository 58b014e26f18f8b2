/*
 * Plays the follow-up to a level that brought collectibles: the flight, the filling of the ring,
 * then either the ceremony or the popup for a new stage. With nothing to fly it goes straight to
 * the ceremony.
 */
#include "ProcessDailyEventCollectionFlow.h"

#include "DailyEventPopup.h"
#include "engine/Screen.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"

Routine ProcessDailyEventCollectionFlow::Run() {
    const int earned = event.GetCollectedQuantityPreviousLevel();
    const DailyEventSettings* today = event.GetCurrentEventSettings();
    if (!hud || !today || !event.IsEventPlayable() || earned <= 0) co_return co_await ceremony.RunByItself();
    // The amount is already in earned, so clearing it here keeps a second run from flying it
    // again.
    event.ResetCollectedQuantityPreviousLevel();
    trace->Add(HomeFlowTraceFlags::DailyEventCollected);
    const bool isSpecial = today->collectibleType < DailyEventCollectibleType::WinLevel;
    co_await FlyUntil(Landing::Last, {.type = isSpecial ? "DailyEventCollectibleBoost" : "DailyEventCollectible",
                                      .start = startPoint,
                                      .end = &hud->VfxTarget(),
                                      .vfxQuantity = earned,
                                      .imagePath = today->collectibleSprite});
    // The widget may have gone while the flight was awaited.
    if (hud) co_await hud->FillRing();
    if (ceremony.IsDue()) co_return co_await ceremony.RunByItself("AutoOpenedWonDuringVFXCollection");
    // Stages are compared, not ratios: from 0.35 to 0.45 is stage 1 to 2 and opens the popup, from
    // 0.45 to 0.55 stays at 2.
    const int stageSeen = DailyEventDish::StageOf(event.GetLastSeenCompletionRatio());
    if (stageSeen >= DailyEventDish::StageOf(event.GetCompletionRatio())) co_return;
    co_await Announce([this] {
        auto popup = LoadScreen<DailyEventPopup>(DailyEventPopup::PopupPath);
        popup->Setup(event, DailyEventLook::Running, "AutoOpenedOnNextStageReached");
        return popup;
    });
}
