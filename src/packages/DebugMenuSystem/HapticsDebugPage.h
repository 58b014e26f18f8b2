#pragma once
#include "DebugMenuPage.h"
#include "packages/Haptics/HapticFeedbackService.h"

// Lets a tester feel each effect, where haptics are switched on.
class HapticsDebugPage : public DebugMenuPage {
public:
    void PlayHapticEffect(HapticEffectType effect);
    void Describe(Fields& fields) override;
};
