/*
 * Plays its entries in order by a time that the owner passes in: first they are added, then comes
 * Start, then Update with the seconds since then. The lengths of finished entries are summed, so
 * elapsed less that sum is the time within the current entry. An index equal to the number of
 * entries means that all are done.
 */
#include "EntityAnimationQueue.h"

using Entry = EntityAnimationQueue::EntityAnimationEntryData;

Entry& EntityAnimationQueue::Add(Entry entry) {
    totalDuration += entry.Length;
    return animations.emplace_back(std::move(entry));
}

void EntityAnimationQueue::StartEntry(Entry& entry) {
    if (gridEntityView) gridEntityView->PlayAnimationClip(entry.AnimationClip);
    entry.OnAnimationStarted();
}

void EntityAnimationQueue::StopEntry(Entry& entry) {
    if (gridEntityView) gridEntityView->RemoveAnimationClip(entry.AnimationClip);
    entry.OnAnimationEnded();
}

float EntityAnimationQueue::RemainingPlaybackTime() const {
    if (currentAnimation == animations.size()) return 0;
    const Entry& entry = animations[currentAnimation];
    float ofClip = gridEntityView ? gridEntityView->TimeLeftOf(entry.AnimationClip) : 0;
    // With lengths 1, 2 and 3 and the second one playing, 6 - 1 - 2 leaves 3 for what follows; the
    // clip itself tells its own rest.
    return ofClip + totalDuration - previousAnimationsLength - entry.Length;
}

void EntityAnimationQueue::Start() {
    currentAnimation = 0;
    previousAnimationsLength = 0;
    if (!animations.empty()) StartEntry(animations[0]);
}

void EntityAnimationQueue::Update(float elapsed) {
    // One long frame may end several entries, and each still gets its callbacks.
    while (currentAnimation < animations.size()) {
        Entry& entry = animations[currentAnimation];
        if (elapsed - previousAnimationsLength <= entry.Length) return;
        previousAnimationsLength += entry.Length;
        StopEntry(entry);
        if (++currentAnimation == animations.size()) return;
        Entry& next = animations[currentAnimation];
        if (!next.AnimationClip) continue;
        StartEntry(next);
        // It has begun a little before this frame.
        if (gridEntityView) gridEntityView->SetClipTime(next.AnimationClip, elapsed - previousAnimationsLength, false);
    }
}

void EntityAnimationQueue::Stop() {
    if (!animations.empty()) StopEntry(animations[std::min(currentAnimation, animations.size() - 1)]);
}
