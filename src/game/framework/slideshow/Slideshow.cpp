/*
 * Lays pages side by side and slides them by dragging or easing. Touches and easings change only
 * position, a fractional page number, and LateUpdate turns it into the pages' x. currentPage is
 * the page being settled on, and changes before its easing starts. pressX is set only while a drag
 * is accepted, which is how later touch calls know whether to act.
 */
#include "Slideshow.h"

#include "engine/Engine.h"
#include "game/framework/utilities/CoroutineUtils.h"

std::vector<Ref<SceneObject>> Slideshow::Setup(const Template<>& page, int pagesCount) {
    easing.Stop();
    for (auto& old : std::exchange(pages, {}))
        if (old) old->Destroy();
    // Names count from 1 but page indices from 0, so "Page_1" is page 0.
    for (int number = 1; number <= pagesCount; ++number)
        pages.emplace_back(page.Create(Object()))->name = fmt::format("Page_{}", number);
    position = float(currentPage = 0);
    return pages;
}

void Slideshow::GoTo(int page) {
    easing.Stop();
    pressX.reset();
    position = float(currentPage = Within(page));
}

Routine Slideshow::EaseTo(int page) { return EaseTo(page, easingTime); }

Routine Slideshow::EaseTo(int page, float seconds) {
    const int target = Within(page);
    // Must be worked out before currentPage is overwritten, or it would come out as None.
    const auto direction = target > currentPage   ? SwipeDirection::Right
                           : target < currentPage ? SwipeDirection::Left
                                                  : SwipeDirection::None;
    pressX.reset();
    currentPage = target;
    return easing = StartRoutine(EaseToCurrentPage(direction, seconds));
}

// A move of (30, 25) counts, but (30, 40) is more vertical and (15, 0) is too short.
bool Slideshow::WantsDrag(Vec2 moved) const { return std::abs(moved.x) > std::max(std::abs(moved.y), 20.0f); }

void Slideshow::TouchBegan(Vec2 point) {
    if (easing.IsEnded()) pressX = point.x;
}

void Slideshow::TouchMoved(Vec2 point) {
    // On page 2 at a width of 400, dragging from 300 to 200 gives 2.25, which puts page 2 at -100
    // and page 3 at 300.
    if (pressX) position = float(currentPage) + (*pressX - point.x) / std::max(Object().Size().x, 1.0f);
}

void Slideshow::TouchEnded(Vec2 point) {
    if (!pressX) return;
    const float dragged = (*std::exchange(pressX, {}) - point.x) / Engine::Current().Root().Size().x;
    auto direction = SwipeDirection::None;
    // The threshold is a share of the root's width. A shorter drag, or one beyond the first or
    // last page, eases back to the current page.
    if (dragged >= percentThreshold && currentPage + 1 < std::ssize(pages))
        ++currentPage, direction = SwipeDirection::Right;
    else if (dragged <= -percentThreshold && currentPage > 0)
        --currentPage, direction = SwipeDirection::Left;
    easing = StartRoutine(EaseToCurrentPage(direction, easingTime));
}

void Slideshow::TouchCancelled() {
    if (std::exchange(pressX, {})) easing = StartRoutine(EaseToCurrentPage(SwipeDirection::None, easingTime));
}

Routine Slideshow::EaseToCurrentPage(SwipeDirection direction, float seconds) {
    // Starting from the present position lets the slide continue from where the finger let go.
    co_await CoroutineUtils::SmoothStepOver(
        seconds, [this, from = position](float t) { position = std::lerp(from, float(currentPage), t); });
    // Easing back to the same page raises no event.
    if (direction != SwipeDirection::None) OnPositionReached.Raise(currentPage, direction);
}

void Slideshow::LateUpdate(float) {
    for (std::size_t index = 0; index < pages.size(); ++index)
        if (pages[index]) pages[index]->x = (float(index) - position) * Object().Size().x;
}

void Slideshow::Describe(Fields& fields) {
    fields("percentThreshold", percentThreshold);
    fields("easingTime", easingTime);
}
