/*
 * Moves the launcher under the engine's root, so that it doesn't go with its scene, and leaves it
 * there until Disappear is called. Update then fades and destroys it.
 */
#include "LauncherCanvasHandover.h"

#include "engine/Engine.h"

void LauncherCanvasHandover::Created() { Object().SetParent(Engine::Current().Root()); }

void LauncherCanvasHandover::Disappear(bool animated) {
    if (!animated) return Object().Destroy();
    if (fadeDuration <= 0) fadeDuration = 0.2f;
    timer = fadeDuration;
    Object().fadesAsOne = true;
    shouldDisappear = true;
}

void LauncherCanvasHandover::Update(float seconds) {
    if (!shouldDisappear) return;
    timer -= seconds;
    if (timer <= 0) return Object().Destroy();
    // With a duration of 0.2 seconds, 0.05 seconds left give an alpha of 0.25.
    Object().alpha = std::min(1.0f, timer / fadeDuration);
}
