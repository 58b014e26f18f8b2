#include "RegisterLevel.h"

#include "BuyBoostPopup.h"
#include "CurrencyView.h"
#include "ForceUpdatePopup.h"
#include "InGameBoostButton.h"
#include "InGameOptionsPopup.h"
#include "LevelCompletePopup.h"
#include "LevelLostPopup.h"
#include "LevelSelectPopup.h"
#include "Match3UIController.h"
#include "MatchGameSceneController.h"
#include "ObjectiveInfoPopup.h"
#include "PlayOnPopup.h"
#include "PreGameBoostButton.h"
#include "QuitLevelPopup.h"
#include "RewardRow.h"
#include "TimeAttackViews.h"
#include "ToastViewController.h"

void RegisterLevel(Types& types) {
    types.Add<BuyBoostPopup>("Vantrel.Level.BuyBoostPopup");
    types.Add<CurrencyView>("Vantrel.Level.CurrencyView");
    types.Add<ForceUpdatePopup>("Vantrel.Level.ForceUpdatePopup");
    types.Add<InGameBoostButton>("Vantrel.Level.InGameBoostButton");
    types.Add<InGameBoostDescriptionPanel>("Vantrel.Level.InGameBoostDescriptionPanel");
    types.Add<InGameOptionsPopup>("Vantrel.Level.InGameOptionsPopup");
    types.Add<LevelCompletePopup>("Vantrel.Level.LevelCompletePopup");
    types.Add<LevelLostPopup>("Vantrel.Level.LevelLostPopup");
    types.Add<LevelSelectPopup>("Vantrel.Level.LevelSelectPopup");
    types.Add<Match3UIController>("Vantrel.Level.Match3UIController");
    types.Add<MatchGameSceneController>("Vantrel.Level.MatchGameSceneController");
    types.Add<NextLevelButton>("Vantrel.Level.NextLevelButton");
    types.Add<ObjectiveInfoPopup>("Vantrel.Level.ObjectiveInfoPopup");
    types.Add<ObjectivesDisplay>("Vantrel.Level.ObjectivesDisplay");
    types.Add<ObjectiveView>("Vantrel.Level.ObjectiveView");
    types.Add<OutOfMovesPopupView>("Vantrel.Level.OutOfMovesPopupView");
    types.Add<PreGameBoostButton>("Vantrel.Level.PreGameBoostButton");
    types.Add<QuitLevelPopup>("Vantrel.Level.QuitLevelPopup");
    types.Add<RewardRow>("Vantrel.Level.RewardRow");
    types.Add<StarBarController>("Vantrel.Level.StarBarController");
    types.Add<TimeAttackProgressBar>("Vantrel.Level.TimeAttackProgressBar");
    types.Add<TimeRemainingInGame>("Vantrel.Level.TimeRemainingInGame");
    types.Add<ToastViewController>("Vantrel.Level.ToastViewController");
    types.Add<YouWillLosePopupView>("Vantrel.Level.YouWillLosePopupView");
}
