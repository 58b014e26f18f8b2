#pragma once
#include "engine/Template.h"
#include "engine/Touches.h"

// Pages side by side, each as large as this object.  They follow the finger, and on release ease to the next page, the
// one before, or back.  Nothing turns them by itself.
class Slideshow : public TouchTarget {
public:
    enum class SwipeDirection { None, Left, Right };  // Right leads to the next page
    Event<int, SwipeDirection> OnPositionReached;     // after a change of page

    std::vector<Ref<SceneObject>> Setup(const Template<>& page, int pagesCount);
    int CurrentPage() const { return currentPage; }
    void GoTo(int page);       // at once
    Routine EaseTo(int page);  // ends when that page is there; touches wait meanwhile
    Routine EaseTo(int page, float seconds);

    bool WantsDrag(Vec2 moved) const override;
    void TouchBegan(Vec2 point) override;
    void TouchMoved(Vec2 point) override;
    void TouchEnded(Vec2 point) override;
    void TouchCancelled() override;
    void Disabled() override { position = float(currentPage), pressX.reset(); }
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    Routine EaseToCurrentPage(SwipeDirection direction, float seconds);
    int Within(int page) const { return std::clamp(page, 0, std::max(int(pages.size()) - 1, 0)); }

    float percentThreshold = 0.1f;  // of the screen's width: a shorter drag turns no page
    float easingTime = 0.25f;

    std::vector<Ref<SceneObject>> pages;
    int currentPage = 0;
    float position = 0;           // in pages
    std::optional<float> pressX;  // of a touch that counts; none does while the pages ease
    Routine easing;
};
