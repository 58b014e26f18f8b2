#include "RegisterLevel.h"

#include "BuyBoostPopup.h"
#include "CurrencyView.h"
#include "InGameBoostButton.h"
#include "LevelSelectPopup.h"
#include "Match3UIController.h"
#include "MatchGameSceneController.h"
#include "PreGameBoostButton.h"
#include "RewardRow.h"
#include "TimeAttackViews.h"
#include "ToastViewController.h"
#include "popups/RegisterLevelPopups.h"

void RegisterLevel(Types& types) {
    RegisterLevelPopups(types);
    types.Add<BuyBoostPopup>("Vantrel.Level.BuyBoostPopup");
    types.Add<CurrencyView>("Vantrel.Level.CurrencyView");
    types.Add<InGameBoostButton>("Vantrel.Level.InGameBoostButton");
    types.Add<InGameBoostDescriptionPanel>("Vantrel.Level.InGameBoostDescriptionPanel");
    types.Add<LevelSelectPopup>("Vantrel.Level.LevelSelectPopup");
    types.Add<Match3UIController>("Vantrel.Level.Match3UIController");
    types.Add<MatchGameSceneController>("Vantrel.Level.MatchGameSceneController");
    types.Add<NextLevelButton>("Vantrel.Level.NextLevelButton");
    types.Add<ObjectivesDisplay>("Vantrel.Level.ObjectivesDisplay");
    types.Add<ObjectiveView>("Vantrel.Level.ObjectiveView");
    types.Add<PreGameBoostButton>("Vantrel.Level.PreGameBoostButton");
    types.Add<RewardRow>("Vantrel.Level.RewardRow");
    types.Add<StarBarController>("Vantrel.Level.StarBarController");
    types.Add<TimeAttackProgressBar>("Vantrel.Level.TimeAttackProgressBar");
    types.Add<TimeRemainingInGame>("Vantrel.Level.TimeRemainingInGame");
    types.Add<ToastViewController>("Vantrel.Level.ToastViewController");
}
