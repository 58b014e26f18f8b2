#pragma once
#include "engine/Animator.h"

struct PageStripSettings {
    float scrollActivationDelta = 0.05f;  // the part of a page that a finger travels before the strip follows it
    float borderBounce = 0.7f;            // exponent of the pixels that are dragged beyond the first or last page
    // A release turns the page if the finger has travelled a page divided by these: at once, and after a second.
    float fastSwipeResponsiveness = 8, slowSwipeResponsiveness = 2;
    float autoScrollSpeed = 3;  // pages a second; a longer way takes no longer than one page
    float viewModeSwippingMultiplier = 8;
    Curve autoScrollEasing, autoScrollPan;
    void Describe(Fields& fields);
};

// The motion of a strip of pages: it follows a finger, resists beyond its ends, and slides to a target.  Everything is
// measured in pages, so the window may change its size at any moment.
class PageStrip {
public:
    PageStripSettings settings;
    float position = 0;      // 2: page 2 is centred
    float pageWidth = 1080;  // in pixels of the canvas
    struct Range {
        int first, last;
    };

    // ---- The finger, from 0 at the left edge of the window to 1 at the right ----
    void Touch(float finger);  // stops a slide
    void Drag(float finger, float seconds, Range range);
    int Release(int page, Range range);  // returns the page to go to
    void ResetTouch() { touch.reset(); }
    bool IsTouched() const { return touch.has_value(); }
    bool IsDragging() const { return touch && touch->isDragging; }
    float GlideTarget(Range range) const;  // where the speed of the last drag would carry it

    // ---- Sliding by itself ----
    void SlideTo(float target, float timeScale, bool isPanning);
    float Slide(float seconds);  // returns the part of the way that is done
    void StopSlide() { slide.reset(); }
    bool IsSliding() const { return slide.has_value(); }

private:
    float Bounced(float wanted, Range range) const;

    struct Touched {
        float from, previous, stripFrom;
        float delta = 0, time = 0;
        bool isDragging = false;
    };
    struct Sliding {
        float from, to, duration;
        bool isPanning;
        float tick = 0;
    };
    std::optional<Touched> touch;
    std::optional<Sliding> slide;
    std::deque<float> movements;  // of the finger in the last frames, oldest first
};
