#pragma once
#include "game/hub/IMetaGameFeature.h"
#include "game/level/popups/LevelCompletePopup.h"

// The piggy bank among the things that a level brings or puts at stake.
class PiggyBankMetaInfo : public Component, public ILevelCompleteAnimatedMetaInfo {
public:
    static WinLoseItem ItemFor(int coins, bool isFull, bool isWon);
    void Setup(int coins, bool isFull, bool isWon);
    void OnShow() override;
    void Describe(Fields& fields) override;

private:
    Ref<Image> pig;
    Ref<Label> quantity;
    Ref<SceneObject> fullLabel;
    bool gainsCoins = false;
};
