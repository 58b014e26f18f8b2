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
    explicit EntityAnimationQueue(Ref<GridEntityView> view = {}) : m_gridEntityView(std::move(view)) {}

    // One that lasts longer than its clip holds the last pose, or loops if the clip does.  One without a clip takes no
    // time, but its events come all the same.
    EntityAnimationEntryData& AddAnimation(const ViewClip* clip) { return Add({clip, clip ? clip->length : 0}); }
    EntityAnimationEntryData& AddAnimation(const ViewClip* clip, float duration) { return Add({clip, duration}); }
    EntityAnimationEntryData& AddGap(float duration) { return Add({nullptr, duration}); }

    float TotalLength() const { return m_totalDuration; }
    void Start();
    void Update(float elapsed);  // since the start
    void Stop();

private:
    EntityAnimationEntryData& Add(EntityAnimationEntryData entry);
    void StartCurrent();
    void StopCurrent();
    Ref<GridEntityView> m_gridEntityView;
    std::deque<EntityAnimationEntryData> m_animations;  // whoever listens holds on to them
    float m_totalDuration = 0, m_previousAnimationsLength = 0;
    std::size_t m_currentAnimation = 0;
};
