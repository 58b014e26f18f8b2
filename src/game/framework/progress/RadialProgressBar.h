#pragma once
#include "FillTrail.h"
#include "engine/Widgets.h"

// The ring around a medallion (Frames/ProgressRing).  Every MoveTo is answered by one OnFillComplete, also when the
// ring is hidden before or during the fill.
class RadialProgressBar : public Component {
public:
    Event<> OnFillComplete;

    float FillAmount() const;  // 0 to 1
    void SetFillAmount(float progress) { fillImage->fill = RawFill(progress); }
    void MoveTo(float progress, float inDuration);  // a duration of 0 jumps; any other fills at the ring's own speed
    bool Animating() const { return fills > 0; }
    void ToggleParticleEmission(bool isEnabled, bool keepCurrentParticles);

    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    float RawFill(float progress) const;
    Routine FillTo(float raw, float duration);
    void ShowRaw(float raw);

    Ref<Image> fillImage;
    Vec2 fillLimits = {0, 1};  // the image's fill at the progress 0 and 1
    float fillSpeed = 0.33f;
    Ref<FillTrail> fillParticlesRoot;
    float fillParticlesPreBurn = 0, fillParticlesAfterBurn = 0;

    int fills = 0;     // under way
    float target = 0;  // of the latest
};
