#pragma once
#include "TimeAttackRewardView.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/records/MiniGameData.h"

struct RawLevelData;

// Invites the player to a mini-game and shows its best prize.  Whoever opens it starts or skips the game, and closes
// it.
class TimeAttackStartPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/MiniGame_TimeAttack/TimeAttackStartPopup";
    using TimeAttackStartPopupDelegate = std::function<void(TimeAttackStartPopup& popup, const MiniGameData& miniGame)>;

    void Setup(MiniGameData miniGameData, const RawLevelData& levelData, TimeAttackStartPopupDelegate onStartMinigame,
               TimeAttackStartPopupDelegate onSkipMinigame);
    void OnStartMinigame() { Call(onStartMinigame); }
    void OnSkipMinigame() { Call(onSkipMinigame); }

    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void Call(const TimeAttackStartPopupDelegate& delegate);

    Ref<Label> titleText, rewardLabelText;
    std::string rewardLabel, topPrizeLabel;  // keys
    Ref<TimeAttackRewardView> rewardView;
    Ref<SceneObject> heraldRoot;

    MiniGameData miniGameData;
    TimeAttackStartPopupDelegate onStartMinigame, onSkipMinigame;
};
