/*
 * Turns pages by time, swipe or dot, all of which end in GoTo. That only notes nextPage and plays
 * the clip; ChangePage, an operation offered by name, then makes it the current page and lights
 * its dot. ShowPages calls ChangePage directly, so the first page appears without the clip.
 */
#include "SlideshowPopup.h"

#include "engine/Engine.h"

static constexpr auto pageChange = "Change";

void SlideshowPopup::ShowPages(const Pages& shown) {
    pages = shown;
    // Starts as if the wait after a touch were over, so the first page already counts its time.
    secondsSinceTouch = pages.secondsAfterTouch;
    for (int i = 0; i < pages.count && pages.count <= mostDots; ++i) {
        dots.push_back(dotObject.Create(*dotHolder));
        dots.back()->Setup(i);
        dots.back()->ButtonPressed.Add(this, &SlideshowPopup::GoTo);
    }
    swipeArea->swiped.Add(this, &SlideshowPopup::Swipe);
    nextPage = pages.first < pages.count ? pages.first : 0;
    ChangePage();
}

void SlideshowPopup::Update(float seconds) {
    if (slides->IsPlaying(pageChange) || pages.count < 2) return;
    const auto& touches = Engine::Current().input.touches;
    const bool isTouched = std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0;
    secondsSinceTouch = isTouched ? 0 : secondsSinceTouch + seconds;
    // A touch only pauses secondsShown; after the wait the page gets the rest of its time.
    if (secondsSinceTouch < pages.secondsAfterTouch) return;
    secondsShown += seconds;
    if (secondsShown >= pages.secondsEach) Swipe(1);
}

void SlideshowPopup::Swipe(int direction) {
    // Adding the count keeps the remainder from going negative: back from page 0 of 5 gives 4.
    if (pages.count > 1) GoTo((nextPage + direction + pages.count) % pages.count);
}

void SlideshowPopup::GoTo(int index) {
    // While the clip plays, nextPage must stay as it is until ChangePage has taken it.
    if (slides->IsPlaying(pageChange) || index == currentPage) return;
    nextPage = index;
    secondsShown = 0;
    slides->Play(pageChange);
}

void SlideshowPopup::ChangePage() {
    if (pages.count == 0) return;
    currentPage = nextPage;
    for (int i = 0; i < std::ssize(dots); ++i) dots[std::size_t(i)]->SetActiveImage(i == currentPage);
    ShowPage(currentPage);
}

void SlideshowPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("dotHolder", dotHolder).Required();
    fields("swipeArea", swipeArea).Required();
    fields("slides", slides).Required();
    fields("dotObject", dotObject).Required();
    fields.Operation("ChangePage", &SlideshowPopup::ChangePage).Required();
}
