#pragma once
#include "game/match/LevelData.h"

class AbstractPopupController;

// An extra life for watching an ad.
class IExtraLifeAd : public Tracked {
public:
    virtual bool RequestIfAvailable() = 0;  // whether one is on offer; it is then loaded
    virtual Task<bool> Watch() = 0;         // whether it was watched to its end, and paid for
};

// What the lives popups need from later rooms.  The start-up fills the slots; only the first two are required.
struct LivesServices : Tracked {
    std::function<int()> levelIndex;  // of the level that is being played, or the next one
    std::function<LevelSelectionUI()> levelDifficulty;

    Ref<IExtraLifeAd> extraLifeAd;
    std::function<void()> goToClanChat;  // without it nobody is asked for lives
    // The next ad for another game, set up but not launched.  Empty when there is none.
    std::function<Ref<AbstractPopupController>(const std::string& placement)> createCrossPromoPopup;
};
