/*
 * Holds effects back until their delay is over and limits how many run at once. QueueHapticEffect
 * keeps the queue sorted by priority, and HandleUpdate takes due effects from its back. Play
 * occupies one slot for a tenth of a second.
 */
#include "HapticFeedbackService.h"

#include "CrossPlatformHaptics.h"

HapticFeedbackService::HapticFeedbackService()
    : HapticFeedbackService(std::make_unique<CrossPlatformHaptics>(), 10, 0) {}

HapticFeedbackService::HapticFeedbackService(std::unique_ptr<IHapticsPluginAdapter> plugin,
                                             int maxNumberConcurrentEffects, int frameBufferLimit)
    : plugin(std::move(plugin)),
      maxNumberConcurrentEffects(maxNumberConcurrentEffects),
      frameBufferLimit(frameBufferLimit) {}

void HapticFeedbackService::QueueHapticEffect(HapticEffectType effect, int priority, float delay) {
    // With a limit of 0 one effect can wait: size 0 passes, size 1 doesn't.
    if (!enabled || !HasCapacity() || int(frameBuffer.size()) > frameBufferLimit) return;
    // Among equal priorities the newest goes last, so HandleUpdate reaches it first.
    auto place = std::ranges::upper_bound(frameBuffer, priority, {}, &HapticPlayback::priority);
    frameBuffer.insert(place, {priority, effect, delay});
}

void HapticFeedbackService::HandleUpdate(float elapsedSeconds) {
    if (!enabled) return;
    for (auto waiting = frameBuffer.end(); waiting != frameBuffer.begin();) {
        --waiting;
        waiting->delay -= elapsedSeconds;
        if (waiting->delay > 0) continue;
        if (!HasCapacity()) return;
        (void)Play(waiting->effect);
        // erase returns the place behind the gap, so the next step back lands on the effect before
        // it.
        waiting = frameBuffer.erase(waiting);
    }
}

Task<> HapticFeedbackService::Play(HapticEffectType effect) {
    ++numCurrentlyPlaying;
    plugin->Play(effect);
    co_await RealSeconds(0.1);
    --numCurrentlyPlaying;
}
