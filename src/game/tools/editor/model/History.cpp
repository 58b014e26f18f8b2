/*
 * Moves an index through a vector of level copies; undo and redo shift it first and then raise the
 * event with the frame it reached.
 */
#include "History.h"

void History::ResetAll(const LevelData& level) {
    frames = {level};
    savePointFrame = currentFrame = 0;
}

void History::RecordFrame(const LevelData& level) {
    DiscardFutureFrames();
    frames.push_back(level);
    ++currentFrame;
}

void History::DiscardFutureFrames() {
    while (CanRedo()) frames.pop_back();
    // Saved at frame 3, undone to 1 and then edited: no remaining frame equals the file, so the
    // level stays dirty until the next save.
    if (savePointFrame > currentFrame) savePointFrame.reset();
}

void History::Undo() {
    if (CanUndo()) HistoryChangedEvent.Raise(frames[--currentFrame]);
}

void History::Redo() {
    if (CanRedo()) HistoryChangedEvent.Raise(frames[++currentFrame]);
}
