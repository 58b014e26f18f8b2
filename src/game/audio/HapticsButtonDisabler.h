#pragma once
#include "HapticFeedback.h"
#include "engine/Scene.h"

// Hides its object, a switch for the haptics, on a platform that has none.
class HapticsButtonDisabler : public Component {
public:
    void Created() override {
        if (!HapticServiceIntegrator::IsAllowedOnCurrentPlatform()) Object().SetActive(false);
    }
};
