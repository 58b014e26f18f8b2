#pragma once
#include "game/match/LevelData.h"

class AbstractPopupController;
class ExtraLifeAd;

// What the lives popups need beside the two controllers.  The start-up fills the slots; the last two are optional.
struct LivesServices : Tracked {
    Ref<ExtraLifeAd> extraLifeAd;
    std::function<int()> levelIndex;  // of the level that is being played, or the next one
    std::function<LevelSelectionUI()> levelDifficulty;

    std::function<void()> goToClanChat;  // without it nobody is asked for lives
    std::function<std::int64_t()> secondsUntilAsking = [] { return 0; };
    // The next ad for another game, set up but not launched.  Empty when there is none.
    std::function<Ref<AbstractPopupController>(const std::string& placement)> createCrossPromoPopup;
};
