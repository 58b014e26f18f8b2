#pragma once
// What the rules of a board ask of the level that it belongs to, and tell it.  All of it is called on the thread that
// resolves the move.
#include "game/board/model/GridEntity.h"

struct ILevel {
    virtual ~ILevel() = default;

    virtual bool HasHeroModeActivated() const { return false; }
    // Which way a designed level wants the rocket that is made at this cell: true takes the first kind, false the
    // second.
    virtual std::optional<bool> TryGetRocketOrientation(GridIndex) { return {}; }

    virtual void OnSuccessfulMove() {}               // an ordinary one, which costs a move
    virtual void OnBoostUsed(const std::string&) {}  // by a tap, which costs none
    virtual void OnMatchEnded() {}                   // the board has settled after either
    virtual void AddScore(int) {}
    virtual void OnSpecialMatched(Name) {}  // by a tap on a group, for the level's account
    virtual void OnSpecialCreated(Name) {}
    virtual void OnStageClosing(class GridResolutionStage&) {}  // the last moment to file records in it
    virtual void OnStageOpened(class GridResolver&) {}
};
