/*
 * Builds a row of markers and lays it out anew for each newly lit one. SetupInstance has to come
 * first, as SetActiveElement does nothing without dots. There the window moves before anything
 * else, because ScaleOf measures from it, and the scales in turn decide which dots the row is
 * centred on.
 */
#include "SlideshowDots.h"

#include "game/framework/utilities/CoroutineUtils.h"

using SwipeDirection = Slideshow::SwipeDirection;

void SlideshowDots::SetupInstance(int dotsCount) {
    // Motions still running would write to dots that are about to be destroyed.
    StopAllRoutines();
    for (auto& old : std::exchange(dots, {}))
        if (old) old->Object().Destroy();
    for (int number = 1; number <= dotsCount; ++number)
        dots.emplace_back(dotTemplate.Create(Object()))->Object().name = fmt::format("Dot_{}", number);
    windowStart = 0;
    // 3 dots with a full-scale count of 4 give a window of 3. The inner max keeps the bounds of
    // clamp in order when there are no dots.
    windowSize = std::clamp(fullScaleDotsCount, 1, std::max(dotsCount, 1));
    SetActiveElement(0, SwipeDirection::None);
}

void SlideshowDots::MoveWindowTo(int index, SwipeDirection direction) {
    if (index >= windowStart && index < windowStart + windowSize) return;
    // Going right, the lit dot becomes the last of the window: index 4 with a size of 4 starts it
    // at 1.
    const int start = direction == SwipeDirection::Right ? index - windowSize + 1 : index;
    windowStart = std::clamp(start, 0, int(dots.size()) - windowSize);
}

float SlideshowDots::ScaleOf(int index) const {
    const int distance = std::max({windowStart - index, index - (windowStart + windowSize - 1), 0});
    if (distance == 0) return 1;
    // With 10 dots, a window of 4 and 4 units the divisor is 10: the scales beyond the window are
    // 0.81, 0.64, then 0.49, which is under 0.6 and becomes 0.
    const float factor = 1 - float(distance) / float(int(dots.size()) - windowSize + scaleDownDistanceUnits);
    return factor * factor < inactiveDotScaleThreshold ? 0 : factor * factor;
}

void SlideshowDots::SetActiveElement(int activeDotIndex, SwipeDirection direction) {
    if (dots.empty()) return;
    const int count = int(dots.size()), active = std::clamp(activeDotIndex, 0, count - 1);
    MoveWindowTo(active, direction);
    // Both loops end at the latest at the window, where the scale is 1.
    int first = 0, last = count - 1;
    while (ScaleOf(first) == 0) ++first;
    while (ScaleOf(last) == 0) --last;

    StopAllRoutines();
    for (int index = 0; index < count; ++index) {
        dots[index]->SetActiveImage(index == active);
        Ref<SceneObject> dot = &dots[index]->Object();
        auto move = [dot, fromX = dot->x, fromScale = dot->scale, scale = ScaleOf(index),
                     x = (float(index) - float(first + last) / 2) * spacing](float t) {
            dot->x = std::lerp(fromX, x, t);
            dot->scale = std::lerp(fromScale, scale, t);
        };
        if (direction == SwipeDirection::None)
            move(1);
        else
            StartRoutine(CoroutineUtils::SmoothStepOver(0.25f, move));
    }
}

void SlideshowDots::Describe(Fields& fields) {
    fields("dotTemplate", dotTemplate).Required();
    fields("spacing", spacing);
    fields("fullScaleDotsCount", fullScaleDotsCount);
    fields("scaleDownDistanceUnits", scaleDownDistanceUnits);
    fields("inactiveDotScaleThreshold", inactiveDotScaleThreshold);
}
