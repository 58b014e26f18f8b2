/*
 * Queues the effect handed to its operation at priority 255, and does nothing where there is no
 * haptics service.
 */
#include "HapticsDebugPage.h"

void HapticsDebugPage::PlayHapticEffect(HapticEffectType effect) {
    constexpr int highestPriority = 255;
    if (auto service = ServiceManager::Get<HapticFeedbackService>())
        service->QueueHapticEffect(effect, highestPriority);
}

void HapticsDebugPage::Describe(Fields& fields) {
    DebugMenuPage::Describe(fields);
    fields.Operation("PlayHapticEffect", &HapticsDebugPage::PlayHapticEffect);
}
