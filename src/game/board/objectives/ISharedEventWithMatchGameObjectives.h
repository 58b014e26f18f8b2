#pragma once
#include "base/Ref.h"

// A live event that counts things which happen on boards.
struct ISharedEventWithMatchGameObjectives : Tracked {
    virtual std::string GetInGameCollectionSprite() const = 0;  // the picture of one that it has counted
    virtual bool HasPriorityOnBoard() const { return false; }   // before other events on the same cell
};
