#pragma once
#include "game/level/LevelPlayback.h"
#include "game/tools/editor/content/LevelEditorSettings.h"

class GridInputListener;
class MatchGameEnvironmentController;
struct LevelContent;

// Plays a level inside the editor, with its lesson and the game's own match controller, playback and interface, but
// without popups, lives or rewards.  A won level goes straight into hero mode; a lost one may go on, and then counts
// the extra moves.  One runner makes one run, which ends when its object is destroyed.
class MatchThreeTestRunner : public Component {
public:
    Event<> OnStopRequested;  // by the interface's own button

    // Throws DataError, with a message for the designer, when the level cannot be played.
    void LoadLevel(RawLevelData level, const std::string& levelName, const LevelEditorSettings& settings,
                   int winStreakLevel);

    MatchGameController& GetMatchGameController() { return *controller; }
    std::string Summary() const;  // how the run stands

    void Update(float seconds) override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void ListenToLevel();
    void OnGameCanBeStarted();
    void OnPlayerMoveEvent();
    void OnLevelWon();
    void OnLevelLost();
    void RefreshMovesUI();

    Ref<Match3UIController> match3UI;
    Ref<GridInputListener> boardArea;
    Ref<MatchGameEnvironmentController> environment;

    const LevelEditorSettings* settings = nullptr;
    std::unique_ptr<LevelPlayback> playback;
    std::unique_ptr<MatchGameController> controller;  // ends before it
    std::string outcome = "Playing";
    int numExtraMovesUsed = 0;
    bool countAdditionalMoves = false, isHeroModeDue = false;
};
