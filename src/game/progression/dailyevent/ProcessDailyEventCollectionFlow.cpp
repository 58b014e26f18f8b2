#include "ProcessDailyEventCollectionFlow.h"

#include "DailyEventPopup.h"
#include "engine/Screen.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/steps/HomeFlowTypes.h"
#include "game/menu/steps/StepWaits.h"

// The dish tells of its first ingredient and of its third.  If it told of each, a popup would follow every won level.
static bool IsWorthTelling(float seen, float now) {
    return std::ranges::any_of(std::array{1, 3}, [=](int stage) {
        return DailyEventDish::StageOf(seen) < stage && DailyEventDish::StageOf(now) >= stage;
    });
}

Routine ProcessDailyEventCollectionFlow::Run() {
    const int earned = event.GetCollectedQuantityPreviousLevel();
    const DailyEventSettings* today = event.GetCurrentEventSettings();
    if (!hud || !today || !event.IsEventPlayable() || earned <= 0) co_return co_await ceremony.RunByItself();
    event.ResetCollectedQuantityPreviousLevel();
    trace->Add(HomeFlowTraceFlags::DailyEventCollected);
    const bool isSpecial = today->collectibleType < DailyEventCollectibleType::WinLevel;
    co_await FlyUntil(Landing::Last, {.type = isSpecial ? "DailyEventCollectibleBoost" : "DailyEventCollectible",
                                      .start = startPoint,
                                      .end = &hud->VfxTarget(),
                                      .vfxQuantity = earned,
                                      .imagePath = today->collectibleSprite});
    if (hud) co_await hud->FillRing();
    if (ceremony.IsDue()) co_return co_await ceremony.RunByItself("AutoOpenedWonDuringVFXCollection");
    Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    if (!home || home->HasToldEnough()) co_return;
    if (!IsWorthTelling(event.GetLastSeenCompletionRatio(), event.GetCompletionRatio())) co_return;
    co_await Announce([this] {
        auto popup = LoadScreen<DailyEventPopup>(DailyEventPopup::PopupPath);
        popup->Setup(event, DailyEventLook::Running, "AutoOpenedOnNextStageReached");
        return popup;
    });
}
