/*
 * Moves one item from its start to its end and makes the target swell when it lands. Init fixes
 * the places and random offsets, then starts Fly, which runs the optional massing phase, the
 * curved travel and the arrival in turn. Both places are read again at each step of the movement,
 * so the flight follows objects that move. Hurry must come before Init, as Fly uses the times that
 * it shortens.
 */
#include "UICollectionVFX.h"

#include "base/RandomNumberProvider.h"
#include "engine/Engine.h"
#include "game/framework/utilities/CoroutineUtils.h"

namespace {
// Makes the object that an item lands on swell for a moment.  It leaves `scale` to the object's own clips.
class LandingBump : public Component {
public:
    // Reuses the bump that the target already has, so quick landings restart one swelling instead
    // of stacking several.
    static void On(SceneObject& target) {
        Ref<LandingBump> bump = target.Get<LandingBump>();
        (bump ? *bump : target.Add<LandingBump>()).time = 0;
    }
    void Update(float seconds) override {
        if (time >= length) return;
        time = std::min(time + seconds, length);
        // Starts near 1.15 and falls back to exactly 1 when the time is up.
        Swell(1 + 0.15f * (1 - EasingUtil::quadEaseIn(time / length)));
    }
    // Keeps a target that is switched off during a bump from staying enlarged.
    void Disabled() override { Swell(1); }

private:
    void Swell(float newFactor) {
        // Takes out the previous factor before applying the new one, so whatever else has changed
        // the scale is kept.
        Object().scaleX = Object().scaleX / factor * newFactor;
        Object().scaleY = Object().scaleY / factor * newFactor;
        factor = newFactor;
    }
    static constexpr float length = 0.16f;
    float time = 0, factor = 1;
};
}

// Takes both ends first, whereas BezierLocation wants the four points in their order along the
// curve.
Vec2 BezierCurves::GetPointOnCurve(Vec2 start, Vec2 end, Vec2 controlPointOne, Vec2 controlPointTwo, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    return {EasingUtil::BezierLocation(start.x, controlPointOne.x, controlPointTwo.x, end.x, t),
            EasingUtil::BezierLocation(start.y, controlPointOne.y, controlPointTwo.y, end.y, t)};
}

void UICollectionVFX::ShowPicture(const std::string& imagePath, std::shared_ptr<const Picture> spriteOverride) {
    for (const Ref<Image>& each : {image, glowImage}) {
        if (!each) continue;
        // An unknown name leaves the present picture, so a caller can show a default first and
        // then try a special one.
        if (Engine::Current().pictures.TryFind(imagePath)) each->picture = imagePath;
        each->sprite = spriteOverride;
    }
}

// A factor of 1.7 cuts a travel time of 0.55 seconds to about 0.32. Repeated calls multiply.
void UICollectionVFX::Hurry(float factor) {
    travelTime /= factor;
    collectionMassingTime /= factor;
    if (animator) animator->speed = factor;
}

void UICollectionVFX::Init(FlightPlace from, FlightPlace to, std::function<void()> onComplete, bool massingEnabled,
                           const std::string& travelAnimOverride) {
    start = from;
    end = to;
    Object().SetPosition(start.Position());
    end.Position();  // remembered, in case the object goes before the travel begins
    if (!travelAnimOverride.empty()) travelAnimID = travelAnimOverride;
    if (massingEnabled) {
        RandomNumberProvider random;
        // Adds up to `collectionSpread` either way on both axes, so items with the same start and
        // end take different paths.
        for (Vec2* offset : {&startOffset, &controlPointOneOffset, &controlPointTwoOffset})
            *offset += Vec2{random.NextSingle(-1, 1), random.NextSingle(-1, 1)} * collectionSpread;
    }
    StartRoutine(Fly(std::move(onComplete), massingEnabled));
}

Routine UICollectionVFX::Fly(std::function<void()> onComplete, bool massingEnabled) {
    Play(travelAnimID, appearAndTravelAudioEventName);
    if (massingEnabled)
        co_await CoroutineUtils::NormalisedTimeFunction(collectionMassingTime, [this](float time) {
            // Ends at the start plus `startOffset`, exactly where Travel begins, so there is no
            // jump between the phases.
            Object().SetPosition(start.Position() + startOffset * EasingUtil::quintEaseOut(time));
        });
    co_await CoroutineUtils::NormalisedTimeFunction(travelTime, [this](float time) { Travel(time); });
    if (end.object) LandingBump::On(*end.object);
    Play(arrivalAnimID, arrivalAudioEventName);
    // Reported before the wait below, which only leaves the arrival clip time to play.
    if (onComplete) onComplete();
    if (animator) co_await Seconds(2);
    Object().Destroy();
}

void UICollectionVFX::Travel(float time) {
    Vec2 from = start.Position() + startOffset, to = end.Position();
    // The control points are relative to the ends, so the arc moves with them. From (0, 0) to
    // (300, 0) with both offsets at (0, 100), the eased midpoint is (150, 75).
    Object().SetPosition(BezierCurves::GetPointOnCurve(
        from, to, from + controlPointOneOffset, to + controlPointTwoOffset, EasingUtil::tweenTo(time, easeType)));
}

void UICollectionVFX::Play(const std::string& clip, const std::string& sound) {
    // Without an animator the sound is left out too.
    if (!animator) return;
    animator->Play(clip);
    if (!sound.empty()) Engine::Current().sounds.Play(sound);
}

void UICollectionVFX::Describe(Fields& fields) {
    fields("easeType", easeType);
    fields("controlPointOneOffset", controlPointOneOffset);
    fields("controlPointTwoOffset", controlPointTwoOffset);
    fields("travelTime", travelTime);
    fields("collectionSpread", collectionSpread);
    fields("collectionMassingTime", collectionMassingTime);
    fields("animator", animator);
    fields("travelAnimID", travelAnimID);
    fields("arrivalAnimID", arrivalAnimID);
    fields("appearAndTravelAudioEventName", appearAndTravelAudioEventName);
    fields("arrivalAudioEventName", arrivalAudioEventName);
    fields("image", image);
    fields("glowImage", glowImage);
}
