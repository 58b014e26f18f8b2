/*
 * Counts the requests for a sound and later plays them together, replaces them by another sound,
 * or spreads them over time. PlaySound fills newCaughtEvents, and Settle moves these to
 * caughtEvents, where PlayBatch has the first say and PlayOwed handles what no batch replaced. An
 * entry only points to its configuration, which therefore has to outlive it.
 */
#include "AudioEventTriggerManager.h"

void AudioTriggerBatchConfig::Describe(Fields& fields) {
    fields("minQuantity", minQuantity);
    fields("maxQuantity", maxQuantity);
    fields("replacingEventName", replacingEventName).Required();
}

void AudioTriggerConfiguration::Describe(Fields& fields) {
    fields("allowEvent", allowEvent);
    fields("catchEvent", catchEvent);
    fields("staggerTime", staggerTime);
    fields("staggerMaxPerFrame", staggerMaxPerFrame);
    fields("maxTotalStaggerTime", maxTotalStaggerTime);
    fields("batchConfigs", batchConfigs);
}

void AudioEventTriggerManager::PlaySound(const std::string& event, const AudioTriggerConfiguration& config) {
    if (!config.allowEvent) return;
    if (!config.catchEvent) return play(event);
    auto caught = std::ranges::find(newCaughtEvents, event, &CaughtEventInfo::name);
    // The first request decides whose configuration counts for this name until the next Settle;
    // later ones only add to the number.
    if (caught == newCaughtEvents.end()) caught = newCaughtEvents.insert(caught, {.name = event, .config = &config});
    ++caught->numCaught;
}

void AudioEventTriggerManager::Settle(double now) {
    // The list is emptied before anything plays, so a request made from within play waits there
    // and does not disturb the loop below.
    std::ranges::move(std::exchange(newCaughtEvents, {}), std::back_inserter(caughtEvents));
    for (CaughtEventInfo& caught : caughtEvents)
        if (PlayBatch(caught))
            caught.numCaught = 0;
        else
            PlayOwed(caught, now);
    std::erase_if(caughtEvents, [](const CaughtEventInfo& caught) { return caught.numCaught <= 0; });
}

bool AudioEventTriggerManager::PlayBatch(const CaughtEventInfo& caught) {
    bool isReplaced = false;
    for (const AudioTriggerBatchConfig& batch : caught.config->batchConfigs) {
        if (batch.minQuantity < 0 && batch.maxQuantity < 0) continue;
        // Both bounds are inclusive: 3 and 5 fit counts of 3, 4 and 5. Every batch that fits plays
        // its sound, not just the first.
        if (batch.minQuantity >= 0 && caught.numCaught < batch.minQuantity) continue;
        if (batch.maxQuantity >= 0 && caught.numCaught > batch.maxQuantity) continue;
        play(batch.replacingEventName);
        isReplaced = true;
    }
    return isReplaced;
}

void AudioEventTriggerManager::PlayOwed(CaughtEventInfo& caught, double now) {
    const AudioTriggerConfiguration& config = *caught.config;
    int count = caught.numCaught;
    if (config.staggerTime > 0) {
        // Before the first play the time waited counts as 0, so the limit can only drop what
        // remains after it.
        if (config.maxTotalStaggerTime >= 0 && now - caught.firstTriggered.value_or(now) > config.maxTotalStaggerTime) {
            caught.numCaught = 0;
            return;
        }
        // With a staggerTime of 0.25 and one per frame, three owed sounds play at 0, 0.25 and 0.5
        // seconds at the earliest.
        if (caught.lastTriggered && now - *caught.lastTriggered < config.staggerTime) return;
        caught.firstTriggered = caught.firstTriggered.value_or(now);
        caught.lastTriggered = now;
        count = std::min(count, config.staggerMaxPerFrame);
    }
    caught.numCaught -= count;
    for (int i = 0; i < count; ++i) play(caught.name);
}
