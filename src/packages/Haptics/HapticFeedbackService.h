#pragma once
// Short vibrations that go with taps and events.  They wait in a queue until they are due; off, or with too many at
// once, the device stays still.
#include "engine/HapticEffectType.h"
#include "packages/services/ServiceManager.h"

class IHapticsPluginAdapter {
public:
    virtual ~IHapticsPluginAdapter() = default;
    virtual void Play(HapticEffectType effect) = 0;
};

class HapticFeedbackService : public IService {
public:
    HapticFeedbackService();  // for the motor of this device
    HapticFeedbackService(std::unique_ptr<IHapticsPluginAdapter> plugin, int maxNumberConcurrentEffects,
                          int frameBufferLimit);

    void QueueHapticEffect(HapticEffectType effect, int priority, float delay = 0);
    void HandleUpdate(float elapsedSeconds) override;
    bool HasCapacity() const { return numCurrentlyPlaying < maxNumberConcurrentEffects; }

    bool IsEnabled() const { return enabled; }  // off until somebody switches it on
    void SetEnabled(bool value) { enabled = value; }

private:
    struct HapticPlayback {
        int priority;
        HapticEffectType effect;
        float delay;
    };
    Task<> Play(HapticEffectType effect);

    std::unique_ptr<IHapticsPluginAdapter> plugin;
    int maxNumberConcurrentEffects, frameBufferLimit, numCurrentlyPlaying = 0;
    std::vector<HapticPlayback> frameBuffer;  // the most important ones last
    bool enabled = false;
};
