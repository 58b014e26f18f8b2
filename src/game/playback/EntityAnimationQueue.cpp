/*
 * Runs the entries one after another by comparing the elapsed time with the summed lengths of
 * those already finished. Start begins the first, Update moves on as far as the time has come, and
 * Stop ends the running one and puts the index past the end, so that later updates do nothing.
 */
#include "EntityAnimationQueue.h"

using Entry = EntityAnimationQueue::EntityAnimationEntryData;

Entry& EntityAnimationQueue::Add(Entry entry) {
    m_totalDuration += entry.Length;
    return m_animations.emplace_back(std::move(entry));
}

void EntityAnimationQueue::StartCurrent() {
    Entry& entry = m_animations[m_currentAnimation];
    if (m_gridEntityView) m_gridEntityView->PlayAnimationClip(entry.AnimationClip);
    entry.OnAnimationStarted();
}

void EntityAnimationQueue::StopCurrent() {
    Entry& entry = m_animations[m_currentAnimation];
    if (m_gridEntityView) m_gridEntityView->RemoveAnimationClip(entry.AnimationClip);
    entry.OnAnimationEnded();
}

void EntityAnimationQueue::Start() {
    m_currentAnimation = 0;
    m_previousAnimationsLength = 0;
    if (!m_animations.empty()) StartCurrent();
}

void EntityAnimationQueue::Update(float elapsed) {
    while (m_currentAnimation < m_animations.size()) {
        float local = elapsed - m_previousAnimationsLength;
        const Entry& entry = m_animations[m_currentAnimation];
        // With lengths 0.2 and 0.5, an update at 0.3 ends the first entry and starts the second at
        // 0.1. A late frame can pass several entries, and their events still come in order.
        if (local <= entry.Length) return;
        m_previousAnimationsLength += entry.Length;
        StopCurrent();
        if (++m_currentAnimation == m_animations.size()) return;
        StartCurrent();
        // It has begun a little before this frame.
        if (m_gridEntityView)
            m_gridEntityView->SetClipTime(m_animations[m_currentAnimation].AnimationClip, local - entry.Length, false);
    }
}

void EntityAnimationQueue::Stop() {
    if (m_currentAnimation < m_animations.size()) StopCurrent();
    m_currentAnimation = m_animations.size();
}
