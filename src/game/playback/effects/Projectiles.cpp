/*
 * Flies rockets and beams, each as a component on a view spawned for it. The Launch of a type
 * fills a Flight and hands it to Projectile::Launch, which stores it and calls Begin and then
 * MoveTo(0). From then on Animate advances the clock and gives MoveTo the part of the way that is
 * done; at the end it calls Arrive and the callback once, and destroys the object after the
 * waiting time. The types add the shape of the path, and rely on view, start and flight being set
 * before Begin.
 */
#include "Projectiles.h"

#include "engine/Engine.h"
#include "game/playback/templates/ViewRecords.h"

#include <numbers>

// Degrees in one radian, about 57.3.
static constexpr float radian = 180 / std::numbers::pi_v<float>;

static float DegreesOf(Vec2 way) { return std::atan2(way.y, way.x) * radian; }
static Vec2 Turned(Vec2 way, float degrees) { return Transform::Of({}, degrees) * way; }
// A vector of almost no length becomes zero, which avoids a division by zero.
static Vec2 Unit(Vec2 way) { return way.Length() < 1e-5f ? Vec2() : way * (1 / way.Length()); }
static float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

template<class T>
void Projectile::Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, Flight flight) {
    GridEntityView& view = SpawnView(gridView, look, start);
    Projectile& projectile = view.Object().Add<T>();
    projectile.gridView = &gridView;
    projectile.view = &view;
    projectile.start = start;
    projectile.flight = std::move(flight);
    projectile.Begin();
    // Puts the view in its first place before a frame passes. It has to follow Begin, where the
    // arc gets its control points.
    projectile.MoveTo(0);
}

void Projectile::Animate(float seconds) {
    // Follows the speed of the board, or runs at normal speed once the board is gone.
    elapsed += seconds * (gridView ? gridView->playbackSpeed : 1);
    // A duration of 0 never gets into this branch, so nothing is divided by it and the flight
    // arrives on the first call.
    if (elapsed < flight.duration) return MoveTo(EasingUtil::tweenTo(elapsed / flight.duration, flight.easingFunction));
    // The object may outlive its arrival, and the flag keeps Arrive and the callback from running
    // again. With a duration of 2 and a wait of 0.5 it arrives at 2 and is destroyed at 2.5.
    if (!std::exchange(hasArrived, true)) {
        MoveTo(1);
        Arrive();
        if (flight.onDestinationReached) flight.onDestinationReached();
    }
    if (elapsed >= flight.duration + flight.waitTimeForDestruction) Object().Destroy();
}

// ---- Straight ----

void AnimatedRocket::Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, float degrees,
                            float speed) {
    static constexpr float farAway = 50;
    // A speed of 10 gives 50 / 10 = 5 seconds; a speed of 0 or less gives a duration of 0.
    Projectile::Launch<AnimatedRocket>(
        gridView, look, start,
        {.target = start + Turned({farAway, 0}, degrees), .duration = speed > 0 ? farAway / speed : 0});
}

void AnimatedRocket::Begin() { view->SetRotation(DegreesOf(flight.target - start)); }

void AnimatedRocket::MoveTo(float part) {
    view->SetTokenLocalPosition(start + (flight.target - start) * part);
    static constexpr float tail = 3 * GridEntityView::cellPixels;
    // Measured from the middle of the screen, so one comparison with half the size serves both
    // opposite edges. The margin of three cells lets the tail leave too.
    Vec2 half = Engine::Current().Root().Size() * 0.5f, place = view->Object().Position() - half;
    if (std::abs(place.x) > half.x + tail || std::abs(place.y) > half.y + tail) Object().Destroy();
}

// ---- In an arc ----

void AnimatedRocketCurve::Settings::Describe(Fields& fields) {
    fields("theta", theta);
    fields("triangleOffset", triangleOffset);
    fields("hypotenuseLength", hypotenuseLength);
    fields("minimumCPDistance", minimumCPDistance);
    fields("easingFunction", easingFunction);
    fields("endExplosionParticle", endExplosionParticle);
    fields("targetEffectPrefab", targetEffectPrefab);
}

void AnimatedRocketCurve::Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, Vec2 target,
                                 float duration, std::function<void()> onDestinationReached) {
    auto* settings = look.Get<Settings>();
    Projectile::Launch<AnimatedRocketCurve>(gridView, look, start,
                                            {target, duration, settings ? settings->easingFunction : TweenType::Linear,
                                             0, std::move(onDestinationReached)});
}

// It swings out to one side, and comes in as it went out.
void AnimatedRocketCurve::Begin() {
    static const Settings plain;
    auto* own = view->Record<Settings>();
    const Settings& settings = own ? *own : plain;
    if (settings.targetEffectPrefab) targetEffect = &SpawnView(*gridView, *settings.targetEffectPrefab, flight.target);

    Vec2 way = flight.target - start, middle = start + way * 0.5f;
    Vec2 outwards = Unit(Turned(way, 90 - settings.theta)), across = Unit(Turned(way, 90));
    // With the default settings and a random value of 0.5 the first point lies 1.5 * 0.5 + 1.5 =
    // 2.25 from the start.
    controlPoint1 =
        start + outwards * (settings.hypotenuseLength * gridView->random.NextSingle() + settings.triangleOffset);
    Vec2 opposite = middle + (middle - controlPoint1);
    // Mirrors the first point across the line that halves the way. From (0, 0) to (4, 0), a first
    // point 1.59 along and 1.59 aside gives a second 2.41 along and as far aside on the same side.
    controlPoint2 = opposite - across * (2 * Dot(middle - controlPoint1, across));
    Vec2 between = controlPoint2 - controlPoint1;
    // Points that are too close are pushed apart equally: 0.82 between them and a minimum of 1
    // moves each by 0.09. Points that coincide stay, as Unit gives zero.
    if (float missing = settings.minimumCPDistance - between.Length(); missing > 0) {
        controlPoint1 = controlPoint1 - Unit(between) * (missing / 2);
        controlPoint2 = controlPoint2 + Unit(between) * (missing / 2);
    }
}

void AnimatedRocketCurve::MoveTo(float part) {
    auto at = [&](float part) {
        auto along = [&](float Vec2::* axis) {
            return EasingUtil::BezierLocation(start.*axis, controlPoint1.*axis, controlPoint2.*axis,
                                              flight.target.*axis, part);
        };
        return Vec2(along(&Vec2::x), along(&Vec2::y));
    };
    view->SetTokenLocalPosition(at(part));
    // The heading comes from two points of the curve just before and after this one, held within 0
    // and 1 at the ends.
    view->SetRotation(DegreesOf(at(std::min(1.0f, part + 0.01f)) - at(std::max(0.0f, part - 0.01f))));
}

void AnimatedRocketCurve::Arrive() {
    if (auto* settings = view->Record<Settings>()) view->Emit(settings->endExplosionParticle.name);
    if (targetEffect) targetEffect->Object().Destroy();
}

// ---- Beams ----

void ScalingBeam::Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, Flight flight) {
    Projectile::Launch<ScalingBeam>(gridView, look, start, std::move(flight));
}

void ScalingBeam::Begin() {
    view->SetRotation(DegreesOf(flight.target - start));
    view->Object().SetSiblingIndex(0);  // below what sends it out
}

// The scale is the length covered so far: 3 cells to the target and half the way give 1.5.
void ScalingBeam::MoveTo(float part) { view->Object().scaleX = (flight.target - start).Length() * part; }
