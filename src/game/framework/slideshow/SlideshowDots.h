#pragma once
#include "Slideshow.h"
#include "SlideshowDot.h"

// A row of page markers.  A window of them around the lit one has full size; beyond it they shrink and then vanish, and
// the row slides so that those that show stay in the middle.
class SlideshowDots : public Component {
public:
    void SetupInstance(int dotsCount);
    void SetActiveElement(int activeDotIndex, Slideshow::SwipeDirection direction);  // None: without motion
    void Describe(Fields& fields) override;

private:
    void MoveWindowTo(int index, Slideshow::SwipeDirection direction);
    float ScaleOf(int index) const;

    Template<SlideshowDot> dotTemplate;
    float spacing = 48;
    int fullScaleDotsCount = 4;
    int scaleDownDistanceUnits = 4;          // the more, the more gradually they shrink
    float inactiveDotScaleThreshold = 0.6f;  // a smaller one vanishes

    std::vector<Ref<SlideshowDot>> dots;
    int windowStart = 0, windowSize = 0;
};
