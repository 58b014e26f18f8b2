#pragma once
// Which sounds are in memory: those of the interface always, those of the home screen's features once it was seen,
// those of a level and of what stands on its board while it is played.  The others come when they are first heard.
#include "base/Base.h"

ENUM(LoadStrategy, LoadOnLevelLoad, Dynamic, NonDynamic, LoadOnEnterShop, LoadOnEnterCrossPromo, LoadOnEnterDailyEvent,
     LoadOnEnterLevelUp, LoadOnEnterRecipeBook, LoadOnEnterWinStreak);
ENUM(LoadStrategyData, Always, MechanicCauliflower, MechanicChocfondant, MechanicCorn, MechanicCucumber, MechanicEgg,
     MechanicFish, MechanicFruitbowl, MechanicGarlic, MechanicKettle, MechanicPepper, MechanicBubble, MechanicOnion,
     MechanicOnionBasket, MechanicOyster, MechanicBeefWellington, MechanicBlueberry, MechanicBurger, MechanicCrate,
     MechanicCupboard, MechanicGrapefruit, MechanicIce, MechanicCasserole, MechanicSteam, MechanicSteak,
     MechanicStirFry, MechanicTimer, MechanicBlender, MechanicWatermelon, MechanicShelf, TutorialLevel,
     MechanicChutneyJar, MechanicSaltedCubes);

class AudioDispatcher : public Tracked {
public:
    void PreloadClips(LoadStrategy strategy, const std::vector<LoadStrategyData>& data = {});
    void UnloadClips(LoadStrategy strategy);
    void LoadUnloadLevelAudio(std::string scene);  // the scene, by path, takes the place of the one before

private:
    static std::string BundleOf(LoadStrategyData data);
    std::vector<LoadStrategyData> loadedLevelClips;
};
