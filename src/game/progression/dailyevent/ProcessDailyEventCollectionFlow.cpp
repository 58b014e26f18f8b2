#include "ProcessDailyEventCollectionFlow.h"

#include "DailyEventPopup.h"
#include "engine/Screen.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"

Routine ProcessDailyEventCollectionFlow::Run() {
    const int earned = event.GetCollectedQuantityPreviousLevel();
    const DailyEventSettings* today = event.GetCurrentEventSettings();
    if (!hud || !today || !event.IsEventPlayable() || earned <= 0) co_return co_await ceremony.Run();
    event.ResetCollectedQuantityPreviousLevel();
    trace->Add(HomeFlowTraceFlags::DailyEventCollected);
    const bool isSpecial = today->collectibleType < DailyEventCollectibleType::WinLevel;
    co_await FlyUntil(Landing::Last, {.type = isSpecial ? "DailyEventCollectibleBoost" : "DailyEventCollectible",
                                      .start = startPoint,
                                      .end = &hud->VfxTarget(),
                                      .vfxQuantity = earned,
                                      .imagePath = today->collectibleSprite});
    if (hud) co_await hud->FillRing();
    if (ceremony.IsDue()) co_return co_await ceremony.Run("AutoOpenedWonDuringVFXCollection");
    const int seen = DailyEventDish::StageOf(event.GetLastSeenCompletionRatio());
    Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    if (seen >= DailyEventDish::StageOf(event.GetCompletionRatio()) || !home || !home->CanAutoShowPopup()) co_return;
    auto popup = LoadScreen<DailyEventPopup>(DailyEventPopup::PopupPath);
    popup->Setup(event, DailyEventLook::Running, "AutoOpenedOnNextStageReached");
    co_await ShowUntilClosed(popup);
}
