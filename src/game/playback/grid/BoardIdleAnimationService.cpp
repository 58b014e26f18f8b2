/*
 * Adds up the seconds in which the director has no incomplete actions and, once they exceed the
 * delay, starts one routine from each registered builder and counts afresh.
 */
#include "BoardIdleAnimationService.h"

#include "game/playback/timing/GridDirector.h"

int BoardIdleAnimationService::AddIdleAnimationBuilder(IdleAnimationBuilder builder) {
    builders.emplace(++lastId, std::move(builder));
    return lastId;
}

void BoardIdleAnimationService::Update(const GridDirector& director, float seconds) {
    if (!director.HasIncompleteActions()) timer += seconds;
    if (timer <= settings.delayToIdleAnimation) return;
    timer = 0;
    if (!gridView) return;
    for (auto& [id, builder] : builders) gridView->StartRoutine(builder());
}
