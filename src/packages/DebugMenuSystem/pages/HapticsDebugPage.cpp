/*
 * Adds a button for each of four haptic effects, to the page or to any other rows passed in.
 * Pressing one looks up the service at that moment and does nothing if there is none.
 */
#include "HapticsDebugPage.h"

#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/Haptics/HapticFeedbackService.h"

static void PlayHapticEffect(HapticEffectType effect) {
    constexpr int highestPriority = 255;
    if (auto service = ServiceManager::Get<HapticFeedbackService>())
        service->QueueHapticEffect(effect, highestPriority);
}

void AddHapticsDebugControls(DebugRows& rows) {
    using enum HapticEffectType;
    rows.BeginRow();
    for (HapticEffectType effect : {Selection, ImpactLight, ImpactMedium, ImpactHard})
        rows.AddButton(fmt::format("Play haptics {}", effect), [=] { PlayHapticEffect(effect); });
}

class HapticsDebugPage : public DebugMenuPage {
    void OnPageOpened() override { AddHapticsDebugControls(*this); }
};
DEBUG_PAGE(HapticsDebugPage);
