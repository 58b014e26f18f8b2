#pragma once
#include "game/tools/editor/content/LevelEditorContent.h"
#include "game/tools/editor/model/History.h"

ENUM(LevelEditorMode, Add, Erase, Pick, Select);

// The palette entry that painting places.
struct PaletteSelectionModel {
    std::optional<GridEntityData> Entity;  // with the properties to paint
    std::string EntityName;
};

// Every operation on the level that is being edited, without a screen: painting, erasing, selecting, the changes of the
// panels, undo and redo.  Each finished change is one frame of the history.
class LevelEditor : public Tracked {
public:
    static constexpr int rightButton = 1;
    struct Pointer {
        int index = 0;   // the mouse button
        GridIndex cell;  // may lie beside the board
        bool isShiftHeld = false;
    };

    explicit LevelEditor(const LevelEditorContent& content);  // with a new level

    const LevelEditorContent& content;
    Event<> OnGridContentChangedDelegate;         // the board has to be drawn anew
    Event<> OnSelectionChangedDelegate;           // on the board
    Event<> OnForceSelectedEntityChangeDelegate;  // in the palette
    Event<> OnLevelDataChangedEvent;              // anything but a stroke of the pointer

    // ---- The level ----
    const LevelData& Level() const { return level; }
    const GridData& Grid() const { return level.CurrentGrid(); }
    void SetUpNewLevel();
    void SetLevel(LevelData loaded);
    void Edit(const std::function<void(LevelData&)>& change);
    void SetLossCondition(LossConditionType type);
    void HandleResetSecondValuePressed();

    void SetCurrentGridIndex(int index);
    void HandleAddGridPressed();
    void HandleDeleteGridPressed();  // the only board is replaced by an empty one

    void HandleUndoHistoryPressed() { history.Undo(); }
    void HandleRedoHistoryPressed() { history.Redo(); }
    bool CanUndo() const { return history.CanUndo(); }
    bool CanRedo() const { return history.CanRedo(); }
    bool HasUnsavedChanges() const { return history.IsDirty() || anyChangesMadeByCurrentInput; }
    void MarkSaved() { history.SetCurrentFrameAsSavePoint(); }

    // ---- The mode and the palette ----
    LevelEditorMode Mode() const { return mode; }
    void SetMode(LevelEditorMode newMode);
    const PaletteSelectionModel& PaletteSelection() const { return paletteSelection; }
    void UpdatePaletteSelection(GridEntityData entity, std::string name);  // and switches to painting
    std::optional<GridEntityData> PieceToPaint() const;  // a spawner gets a token set that this board has

    // ---- The pointer ----
    void HandleTouchBeganEvent(const Pointer& pointer);
    void HandleTouchUpdatedEvent(const Pointer& pointer);
    void HandleTouchEndedEvent(const Pointer& pointer);
    void HandleTouchCancelledEvent() { FinishGesture(); }

    // ---- The selection ----
    const std::vector<NumericID>& Selection() const { return selection; }
    void SetSelection(std::vector<NumericID> entities);
    void HandleClearSelectionPressed() { SetSelection({}); }
    void HandleDeletePressed();
    void HandleToggleVisibilityPressed();
    void ShowAllEntities();
    const std::set<NumericID>& HiddenEntities() const { return hidden; }
    std::vector<GridIndex> SelectedCellsInPlay() const;  // as the game counts them, once it has cropped the board

    // For the selected entities of the first one's kind.  False, and nothing changes: one would stick out of the board.
    bool SetPropertyOfSelection(const GridEntityPropertyData& property);
    void RemovePropertyOfSelection(int type);

private:
    void OnHistoryFrameChanged(const LevelData& frame);
    void ShowOtherBoard();
    void HandleLevelDataChanged();
    void NotifyOfChanges();

    void ActAt(GridIndex cell, bool isShiftHeld);
    void FinishGesture();
    void AddEntityAtIndex(GridIndex cell);
    void MakeRoomFor(PlacedEntity entity);
    void RemoveEntityAtIndex(GridIndex cell);
    void UpdateSelectionAtIndex(GridIndex cell);
    void SelectAllMatchingEntityAtIndex(GridIndex cell);
    const PlacedEntity* TopMostEntityAt(GridIndex cell) const;
    std::vector<NumericID> SelectedOfFirstKind() const;
    void ForgetRemovedEntities();

    LevelData level;
    History history;
    LevelEditorMode mode = LevelEditorMode::Select;
    PaletteSelectionModel paletteSelection;
    std::vector<NumericID> selection;
    std::set<NumericID> hidden;

    // Of the gesture that is under way.
    std::optional<GridIndex> lastCell;
    std::optional<LevelEditorMode> previousEditorMode;  // while the right button erases
    std::optional<bool> shouldAddToSelection;
    bool anyChangesMadeByCurrentInput = false;
};
