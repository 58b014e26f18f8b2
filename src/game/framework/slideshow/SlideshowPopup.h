#pragma once
#include "SlideshowDot.h"
#include "SwipeArea.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "game/framework/popups/AbstractPopupController.h"

// A popup that shows one page after another.  It goes on by itself, unless a touch holds it; swipes and dots lead to
// any page.  The clip "Change" of its slide fades a page out and the next one in.
class SlideshowPopup : public AbstractPopupController {
public:
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

protected:
    struct Pages {
        int count = 0, first = 0;
        float secondsEach = 2, secondsAfterTouch = 5;
    };
    void ShowPages(const Pages& pages);
    virtual void ShowPage(int index) = 0;
    int CurrentPage() const { return currentPage; }

private:
    static constexpr int mostDots = 15;
    void GoTo(int index);
    void Swipe(int direction);
    void ChangePage();

    Ref<SceneObject> dotHolder;
    Ref<SwipeArea> swipeArea;
    Ref<::Animator> slides;
    Template<SlideshowDotWithButton> dotObject;

    Pages pages;
    std::vector<Ref<SlideshowDotWithButton>> dots;
    int currentPage = 0, nextPage = 0;
    float secondsShown = 0, secondsSinceTouch = 0;
};
