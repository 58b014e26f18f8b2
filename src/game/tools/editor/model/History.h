#pragma once
#include "LevelData.h"

// Undo and redo over whole copies of the level.  It also knows whether the current frame is the one that was saved.
class History {
public:
    explicit History(const LevelData& level) { ResetAll(level); }

    Event<const LevelData&> HistoryChangedEvent;  // by Undo and Redo: the frame that is now current

    void ResetAll(const LevelData& level);     // the only frame, and saved
    void RecordFrame(const LevelData& level);  // discards what could have been redone
    bool CanUndo() const { return currentFrame > 0; }
    bool CanRedo() const { return currentFrame + 1 < frames.size(); }
    void Undo();
    void Redo();

    void SetCurrentFrameAsSavePoint() { savePointFrame = currentFrame; }
    bool IsDirty() const { return savePointFrame != currentFrame; }

private:
    void DiscardFutureFrames();

    std::vector<LevelData> frames;
    std::size_t currentFrame = 0;
    std::optional<std::size_t> savePointFrame;  // none: that frame was discarded
};
