/*
 * Flies as many trophies as the HUD reports won, and has it show them once the first has landed.
 */
#include "ProcessEndOfContentTrophyFlow.h"

#include "game/menu/steps/StepWaits.h"

Routine ProcessEndOfContentTrophyFlow::Run() {
    const std::optional<int> trophies = hud ? hud->TryGetWonTrophies() : std::nullopt;
    if (!trophies) co_return;
    co_await FlyUntil(Landing::First,
                      {.type = "Trophy", .start = startPoint, .end = hud->VfxTarget(), .vfxQuantity = *trophies});
    if (hud) hud->ShowWonTrophies();
}
