/*
 * Makes the level's components, popups and settings models known under fixed string names.
 * RegisterLevel first hands the type table to RegisterLevelPopups, then adds further types to the
 * same table, and lastly registers the settings models through AddSettingsModel, which is not
 * given the table. Each entry pairs a class with a string by hand, so the two can drift apart
 * without a compile error.
 */
#include "RegisterLevel.h"

#include "FrustrationFactorSettingsModel.h"
#include "Match3UIController.h"
#include "MatchGameSceneController.h"
#include "PlayOnSettingsModel.h"
#include "game/level/boosts/BuyBoostPopup.h"
#include "game/level/boosts/InGameBoostButton.h"
#include "game/level/boosts/InGameBoostsSettingsModel.h"
#include "game/level/boosts/PreGameBoostButton.h"
#include "game/level/boosts/PreGameBoostsSettingsModel.h"
#include "game/level/hud/LevelSkin.h"
#include "game/level/hud/MatchGameEnvironmentController.h"
#include "game/level/hud/ToastViewController.h"
#include "game/level/overrides/LevelFileOverrideSettingsModel.h"
#include "game/level/overrides/LevelOverrideSettingsModel.h"
#include "game/level/overrides/LocalSegmentationServiceSettingsModel.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/level/popups/RegisterLevelPopups.h"
#include "game/level/popups/RewardRow.h"
#include "game/level/popups/YouWillLoseSettingsModel.h"
#include "game/level/timeattack/TimeAttackSkipConfirmationPopup.h"
#include "game/level/timeattack/TimeAttackStartPopup.h"
#include "game/settings/SettingsModels.h"

void RegisterLevel(Types& types) {
    RegisterLevelPopups(types);
    // The compiler does not tie the string to the class: renaming the C++ class leaves it valid,
    // while changing the string breaks whatever asks for the old one.
    types.Add<BuyBoostPopup>("Vantrel.Level.BuyBoostPopup");
    // BoostButton, the shared base, gets no entry here; the two kinds of card built on it do, this
    // one and PreGameBoostButton.
    types.Add<InGameBoostButton>("Vantrel.Level.InGameBoostButton");
    types.Add<InGameBoostDarkenLayer>("Vantrel.Level.InGameBoostDarkenLayer");
    types.Add<InGameBoostDescriptionPanel>("Vantrel.Level.InGameBoostDescriptionPanel");
    types.Add<LevelSelectPopup>("Vantrel.Level.LevelSelectPopup");
    types.Add<LevelSkin>("Vantrel.Level.LevelSkin");
    types.Add<Match3UIController>("Vantrel.Level.Match3UIController");
    types.Add<MatchGameEnvironment>("Vantrel.Level.MatchGameEnvironment");
    types.Add<MatchGameEnvironmentController>("Vantrel.Level.MatchGameEnvironmentController");
    types.Add<MatchGameSceneController>("Vantrel.Level.MatchGameSceneController");
    // This type, like ObjectiveView and StarBarController below, has no include of its own here
    // and comes in through one of the other headers, so an include that seems unneeded may still
    // be carrying a class.
    types.Add<ObjectivesDisplay>("Vantrel.Level.ObjectivesDisplay");
    types.Add<ObjectiveView>("Vantrel.Level.ObjectiveView");
    types.Add<ObjectiveWindowController>("Vantrel.Level.ObjectiveWindowController");
    types.Add<PreGameBoostButton>("Vantrel.Level.PreGameBoostButton");
    types.Add<RewardRow>("Vantrel.Level.RewardRow");
    types.Add<StarBarController>("Vantrel.Level.StarBarController");
    types.Add<TimeAttackObjectiveAnimation>("Vantrel.Level.TimeAttackObjectiveAnimation");
    types.Add<TimeAttackProgressBar>("Vantrel.Level.TimeAttackProgressBar");
    types.Add<TimeAttackRewardView>("Vantrel.Level.TimeAttackRewardView");
    types.Add<TimeAttackSkipConfirmationPopup>("Vantrel.Level.TimeAttackSkipConfirmationPopup");
    types.Add<TimeAttackStartPopup>("Vantrel.Level.TimeAttackStartPopup");
    types.Add<TimeRemainingInGame>("Vantrel.Level.TimeRemainingInGame");
    types.Add<ToastViewController>("Vantrel.Level.ToastViewController");

    // Settings models carry a shorter prefix than the types above, without the Level part; a new
    // one should follow this pattern.
    AddSettingsModel<FrustrationFactorSettingsModel>("Vantrel.FrustrationFactorSettingsModel");
    AddSettingsModel<InGameBoostsSettingsModel>("Vantrel.InGameBoostsSettingsModel");
    AddSettingsModel<LevelFileOverrideSettingsModel>("Vantrel.LevelFileOverrideSettingsModel");
    AddSettingsModel<LevelOverrideSettingsModel>("Vantrel.LevelOverrideSettingsModel");
    AddSettingsModel<LocalSegmentationServiceSettingsModel>("Vantrel.LocalSegmentationServiceSettingsModel");
    AddSettingsModel<PlayOnSettingsModel>("Vantrel.PlayOnSettingsModel");
    AddSettingsModel<PreGameBoostsSettingsModel>("Vantrel.PreGameBoostsSettingsModel");
    AddSettingsModel<YouWillLoseSettingsModel>("Vantrel.YouWillLoseSettingsModel");
}
