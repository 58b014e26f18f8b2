#pragma once
// Plays clips and pauses on a view, one after another, by the clock of the view action that owns it:
//     queue.AddAnimation(info.spawnAnimation).OnAnimationEnded = [this] { isTravelling = true; };
#include "GridEntityView.h"

class EntityAnimationQueue {
public:
    struct EntityAnimationEntryData {
        const ViewClip* AnimationClip = nullptr;  // null: a pause
        float Length = 0;
        std::function<void()> OnAnimationStarted = [] {}, OnAnimationEnded = [] {};
    };
    explicit EntityAnimationQueue(Ref<GridEntityView> view = {}) : gridEntityView(std::move(view)) {}

    // One that lasts longer than its clip holds the last pose, or loops if the clip does.  A missing clip is a pause:
    // it ends like any other entry, but is started only as the first one.
    EntityAnimationEntryData& AddAnimation(const ViewClip* clip) { return Add({clip, clip ? clip->length : 0}); }
    EntityAnimationEntryData& AddAnimation(const ViewClip* clip, float duration) { return Add({clip, duration}); }
    EntityAnimationEntryData& AddGap(float duration) { return Add({nullptr, duration}); }

    float TotalLength() const { return totalDuration; }
    float RemainingPlaybackTime() const;
    void Start();
    void Update(float elapsed);  // since the start
    void Stop();                 // the current entry, or the last one once more

private:
    EntityAnimationEntryData& Add(EntityAnimationEntryData entry);
    void StartEntry(EntityAnimationEntryData& entry);
    void StopEntry(EntityAnimationEntryData& entry);
    Ref<GridEntityView> gridEntityView;
    std::deque<EntityAnimationEntryData> animations;  // whoever listens holds on to them
    float totalDuration = 0, previousAnimationsLength = 0;
    std::size_t currentAnimation = 0;
};
