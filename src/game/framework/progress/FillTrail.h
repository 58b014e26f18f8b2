#pragma once
#include "engine/Particles.h"

// The sparks that ride on the edge of a ring's fill.  Its object turns about the middle of the ring.
class FillTrail : public Component {
public:
    void PlaceAt(float fill) { Object().rotation = -360 * std::clamp(fill, 0.0f, 1.0f); }
    void ToggleParticleEmission(bool isEnabled, bool keepCurrentParticles);

private:
    std::vector<std::pair<Ref<Particles>, float>> rates;  // as the screen gave them
};
