/*
 * Drags through a sample slideshow and checks the page it lands on and the look of its dots. The
 * fixture turns a share of the screen width into a touch, and the dots into a line of text with
 * one entry each: the scale in percent, and a star if lit.
 */
#include "game/RunningGame.h"
#include "game/framework/slideshow/SlideshowDots.h"

namespace {
struct Slides : RunningGame {
    Slides() { Wait(0.1f); }
    // A positive share ends left of where it began and leads to the next page; a negative one
    // leads back.
    void Drag(float shareOfScreen) {
        slideshow->TouchBegan({});
        slideshow->TouchEnded({-shareOfScreen * game.engine.Root().Size().x, 0});
    }
    std::string DotSizes() {
        std::string sizes;
        for (auto& dot : screen->GetAll<SlideshowDot>())
            sizes +=
                fmt::format("{:.0f}{} ", dot->Object().scale * 100, dot->Object().Find("lit")->IsActive() ? "*" : "");
        return sizes;
    }
    Ref<SceneObject> screen = LoadObject("Prefabs/Debug/Samples/KitSlideshow");
    Ref<Slideshow> slideshow = screen->GetInChildren<Slideshow>();
};
}

TEST_F(Slides, OnlyALongDragTowardsAnotherPageTurnsOneAndNoneCountsWhileItEases) {
    // The page carries over from case to case: 0, 0, 1, 2, 1. Dragging back from the first page
    // does nothing, and even 0.9 of the screen turns just one page.
    for (auto [drag, page] : {std::pair{0.05f, 0}, {-0.5f, 0}, {0.11f, 1}, {0.9f, 2}, {-0.11f, 1}}) {
        Drag(drag);
        // This drag comes at once and must be ignored. That holds even after 0.05, which turned no
        // page but still has to ease back.
        Drag(0.5f);
        Wait(0.4f);
        EXPECT_EQ(slideshow->CurrentPage(), page) << drag;
        EXPECT_EQ(screen->Find(fmt::format("Page_{}", page + 1))->x, 0);
    }
}

TEST_F(Slides, DotsBeyondTheWindowShrinkAndVanish) {
    EXPECT_EQ(DotSizes(), "100* 100 100 100 81 64 0 0 0 0 ");
    for (int page = 1; page <= 6; ++page) {
        Drag(0.5f);
        Wait(0.6f);
    }
    // On the seventh page the four full dots are the fourth to the seventh, so the window has
    // moved only far enough to hold the lit one.
    EXPECT_EQ(DotSizes(), "0 64 81 100 100 100 100* 81 64 0 ");
    EXPECT_EQ(screen->Find("Dot_2")->x, -screen->Find("Dot_9")->x);
}
