#pragma once
#include "base/Easing.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"

// Where a flight starts or ends: at an object for as long as that exists, otherwise at a point of the canvas.
struct FlightPlace {
    Ref<SceneObject> object;
    Vec2 point;
    Vec2 Position() { return point = object ? object->Position() : point; }
};

// One flying item.  It spreads out from its start, curves to its end, reports its arrival and removes itself.
class UICollectionVFX : public Component {
public:
    void ShowPicture(const std::string& imagePath, std::shared_ptr<const Picture> spriteOverride);  // if there is one
    void Hurry(float factor);                                                                       // before Init
    void Init(FlightPlace start, FlightPlace end, std::function<void()> onComplete, bool massingEnabled,
              const std::string& travelAnimOverride = "");
    void Describe(Fields& fields) override;

private:
    Routine Fly(std::function<void()> onComplete, bool massingEnabled);
    void Travel(float time);
    void Play(const std::string& clip, const std::string& sound);

    TweenType easeType = TweenType::Quad_EaseIn;
    Vec2 controlPointOneOffset, controlPointTwoOffset;
    float travelTime = 0.55f, collectionSpread = 100, collectionMassingTime = 0.2f;
    Ref<Animator> animator;
    std::string travelAnimID, arrivalAnimID, appearAndTravelAudioEventName, arrivalAudioEventName;
    Ref<Image> image, glowImage;

    FlightPlace start, end;
    Vec2 startOffset;
};

namespace BezierCurves {
Vec2 GetPointOnCurve(Vec2 start, Vec2 end, Vec2 controlPointOne, Vec2 controlPointTwo, float t);  // t is clamped
}
