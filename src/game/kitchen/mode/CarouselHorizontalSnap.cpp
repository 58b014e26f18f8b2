/*
 * Brings the row to rest on a whole item after a drag. The end of a drag sets canSnap, Update
 * waits until the list is slow enough, and SnapTo clears the flag, fades the arrows and starts the
 * routine that moves the offset.
 */
#include "CarouselHorizontalSnap.h"

#include "engine/Engine.h"
#include "engine/Layout.h"
#include "game/framework/effects/FadeableUIElement.h"

void CarouselHorizontalSnap::Created() {
    list = Object().Get<ScrollView>();
    list->dragBegan.Add(this, &CarouselHorizontalSnap::StopCurrentSnap);
    list->dragEnded.Add(this, [this] { canSnap = true; });
}

void CarouselHorizontalSnap::Update(float) {
    if (canSnap && !list->IsDragging() && std::abs(list->Speed().x) < maxVelocityToSnap) SnapTo(Index());
}

float CarouselHorizontalSnap::Gap() const { return list->Content()->Get<Row>()->spacing; }

float CarouselHorizontalSnap::Pitch() const {
    auto& items = list->Content()->Children();
    // An empty row gives 1, because Visible and Index divide by this.
    return items.empty() ? 1 : items.front()->Size().x + Gap();
}

// The last card needs no gap after it, so one is added to the width: 620 wide with cards of 200
// and gaps of 10 gives 630 / 210 = 3.
int CarouselHorizontalSnap::Visible() const { return int((Object().Size().x + Gap()) / Pitch()); }

// The next one counts once half of the first card is out of sight.
int CarouselHorizontalSnap::Index() const {
    const float halfACard = (Pitch() - Gap()) / 2;
    // With those cards, an offset of 109 gives 0 and 110 gives 1. A row pulled past its left end
    // has a negative offset and counts as 0.
    return int(std::max((list->Offset().x + halfACard) / Pitch(), 0.0f));
}

int CarouselHorizontalSnap::LastIndex() const {
    return std::max(int(list->Content()->Children().size()) - Visible(), 0);
}

void CarouselHorizontalSnap::SnapTo(int index) {
    // Otherwise Update would soon replace this snap with one of its own.
    canSnap = false;
    index = std::clamp(index, 0, LastIndex());
    FadeableUIElement::Fade(*leftArrow, index > 0);
    FadeableUIElement::Fade(*rightArrow, index < LastIndex());
    StopCurrentSnap();
    snap = StartRoutine(Snap(float(index) * Pitch()));
}

Routine CarouselHorizontalSnap::Snap(float target) {
    constexpr float duration = 0.6f;
    list->SetSpeed({});
    for (float time = 0; time < duration; time += Engine::Current().delta) {
        // The lerp starts from the present offset, not from the first one, so the row slows down
        // as it nears the target. The loop ends short of the full share, hence the exact offset
        // after it.
        list->SetOffset({std::lerp(list->Offset().x, target, time / duration), 0});
        co_await NextFrame();
    }
    list->SetOffset({target, 0});
}

void CarouselHorizontalSnap::Describe(Fields& fields) {
    fields("leftArrow", leftArrow).Required();
    fields("rightArrow", rightArrow).Required();
    fields("maxVelocityToSnap", maxVelocityToSnap);
    fields.Operation("ScrollBack", &CarouselHorizontalSnap::ScrollBack).Required();
    fields.Operation("ScrollOn", &CarouselHorizontalSnap::ScrollOn).Required();
}
