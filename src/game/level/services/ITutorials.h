#pragma once
#include "game/board/model/GridIndex.h"

// The tutorials, as a level sees them.
class ITutorials : public Tracked {
public:
    virtual bool IsPlaying() const = 0;
    virtual std::string PlayingTutorial() const { return {}; }  // its name
    virtual bool IsTutorialCompleted(const std::string& /*name*/) const { return true; }
    Event<std::string> onPlayTutorial;
    Event<> onTutorialComplete;
    virtual void EnableTutorials() = 0;
    virtual bool BlocksBoard() const { return false; }
    virtual bool IsInGroupA() const { return true; }  // of the two test groups
    std::string CurrentJumpKey;                       // set by features, and tested by jumps
    virtual void TryPlayTutorial(const std::string& /*name*/) {}

    struct LevelSource {
        std::string levelID;         // empty for a level that no library lists
        std::string fileName;        // without folder and extension
        bool isFromOtaPack = false;  // the pack's tutorial for the id comes before the shipped one
    };
    // Resets the tutorials and loads those of a level that has some.  Returns the cells that they highlight.
    virtual std::vector<GridIndex> LoadLevelTutorials(const LevelSource&) { return {}; }
    virtual void MarkCurrentTutorialComplete() {}  // a level was won
    virtual void OnItemUsed(const std::string& /*item*/) {}
};
