/*
 * Turns finger positions and elapsed time into a strip position. Touch starts a gesture, Drag
 * moves the strip, and Release ends the gesture and names a page but moves nothing; the caller
 * passes a target to SlideTo and then calls Slide every frame until it is done.
 */
#include "PageStrip.h"

void PageStripSettings::Describe(Fields& fields) {
    fields("scrollActivationDelta", scrollActivationDelta);
    fields("borderBounce", borderBounce);
    fields("fastSwipeResponsiveness", fastSwipeResponsiveness);
    fields("slowSwipeResponsiveness", slowSwipeResponsiveness);
    fields("autoScrollSpeed", autoScrollSpeed);
    fields("viewModeSwippingMultiplier", viewModeSwippingMultiplier);
    fields("autoScrollEasing", autoScrollEasing);
    fields("autoScrollPan", autoScrollPan);
}

void PageStrip::Touch(float finger) {
    StopSlide();
    movements.clear();
    touch = Touched{.from = finger, .previous = finger, .stripFrom = position};
}

void PageStrip::Drag(float finger, float seconds, Range range) {
    if (!touch || std::isnan(finger)) return;
    // Makes room first, so at most the last four movements are kept.
    if (movements.size() > 3) movements.pop_front();
    movements.push_back(finger - std::exchange(touch->previous, finger));
    if (!touch->isDragging) {
        if (std::abs(finger - touch->from) <= settings.scrollActivationDelta) return;
        touch->isDragging = true;
        touch->from = finger;  // or the strip would jump by the dead zone
    }
    touch->time += seconds;
    touch->delta = finger - touch->from;
    position = Bounced(touch->stripFrom - touch->delta, range);
}

int PageStrip::Release(int page, Range range) {
    std::optional<Touched> ended = std::exchange(touch, std::nullopt);
    if (!ended) return page;
    // The longer the drag, the farther it must go: with 8 and 2 the threshold is 0.125 pages at
    // once, 0.3125 after half a second and 0.5 from one second on.
    float threshold = std::lerp(1 / settings.fastSwipeResponsiveness, 1 / settings.slowSwipeResponsiveness,
                                std::min(ended->time, 1.0f));
    if (ended->delta > threshold) return std::max(range.first, page - 1);
    if (ended->delta < -threshold) return std::min(range.last, page + 1);
    return page;
}

float PageStrip::Bounced(float wanted, Range range) const {
    float inside = std::clamp(wanted, float(range.first), float(range.last));
    // Within the range nothing is added. At a width of 1080 and an exponent of 0.7, a finger 0.1
    // pages beyond the end means 108 pixels, of which about 26 remain.
    float beyond = std::pow(std::abs(wanted - inside) * pageWidth, settings.borderBounce) / pageWidth;
    return inside + std::copysign(beyond, wanted - inside);
}

float PageStrip::GlideTarget(Range range) const {
    float momentum = 0, count = float(movements.size()), weight = 0;
    // Four equal movements of 0.01 weigh 1, 2, 3 and 4 sixteenths and give 0.00625. Without
    // movements the loop never divides by the zero count.
    for (float movement : movements) momentum += movement * ++weight / (count * count);  // later frames count more
    return Bounced(position - momentum * settings.viewModeSwippingMultiplier, range);
}

void PageStrip::SlideTo(float target, float timeScale, bool isPanning) {
    float duration = timeScale * std::min(std::abs(target - position), 1.0f) / settings.autoScrollSpeed;
    slide = Sliding{.from = position, .to = target, .duration = duration, .isPanning = isPanning};
}

float PageStrip::Slide(float seconds) {
    if (!slide) return 1;
    // A slide without length has a duration of 0 and is finished at once instead of dividing by
    // it.
    slide->tick = slide->duration > 0 ? slide->tick + seconds / slide->duration : 1;
    const Curve& curve = slide->isPanning ? settings.autoScrollPan : settings.autoScrollEasing;
    float done = slide->tick >= 1 ? 1 : std::clamp(curve.At(slide->tick, 0), 0.0f, 1.0f);
    position = std::lerp(slide->from, slide->to, done);
    if (slide->tick >= 1) StopSlide();
    return done;
}
