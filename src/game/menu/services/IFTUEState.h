#pragma once
#include "base/Base.h"

ENUM(FTUEState, eFirstStart, eSequentialLevels, eFinishedSequentialLevels, eSeenProfilePopup,
     eKitchenCustomizationIntroPlayed, eAfterLevel3, eFTUEFinished, eFTUEKitchenMigration);

// How far a new player has come in the first-time user experience.
class IFTUEState {
public:
    virtual ~IFTUEState() = default;
    virtual FTUEState RefreshFTUEState() = 0;
    bool ForcePlayerKitchen = false;  // he is already shown his own, though the state still says otherwise
};
