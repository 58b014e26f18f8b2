/*
 * Enters the components of the level popups in the type table, each under a fixed name. Parts such
 * as PlayOnBoostView and YouWillLosePopupState have entries of their own beside the popups that
 * use them.
 */
#include "RegisterLevelPopups.h"

#include "ForceUpdatePopup.h"
#include "InGameOptionsPopup.h"
#include "LevelCompletePopup.h"
#include "LevelCompletePopupRandomHeader.h"
#include "LevelLostPopup.h"
#include "ObjectiveInfoPopup.h"
#include "OutOfMovesPopupView.h"
#include "PlayOnBoostView.h"
#include "QuitLevelPopup.h"
#include "TimeAttackLosePopup.h"
#include "YouWillLosePopupView.h"

// The names are plain strings, so renaming a class does not change them, and anything that looks a
// type up by name needs them to stay. The bases IntroPopup and PlayOnPopup have no entry: the
// classes derived from them pass on their fields by calling the base's Describe.
void RegisterLevelPopups(Types& types) {
    types.Add<ForceUpdatePopup>("Vantrel.Level.ForceUpdatePopup");
    types.Add<InGameOptionsPopup>("Vantrel.Level.InGameOptionsPopup");
    types.Add<LevelCompletePopup>("Vantrel.Level.LevelCompletePopup");
    types.Add<LevelCompletePopupRandomHeader>("Vantrel.Level.LevelCompletePopupRandomHeader");
    types.Add<LevelLostPopup>("Vantrel.Level.LevelLostPopup");
    types.Add<ObjectiveInfoPopup>("Vantrel.Level.ObjectiveInfoPopup");
    types.Add<OutOfMovesPopupView>("Vantrel.Level.OutOfMovesPopupView");
    types.Add<PlayOnBoostView>("Vantrel.Level.PlayOnBoostView");
    types.Add<PlayOnBoostViewElements>("Vantrel.Level.PlayOnBoostViewElements");
    types.Add<QuitLevelPopup>("Vantrel.Level.QuitLevelPopup");
    types.Add<TimeAttackLosePopup>("Vantrel.Level.TimeAttackLosePopup");
    types.Add<TimeAttackObjectiveInfoPopup>("Vantrel.Level.TimeAttackObjectiveInfoPopup");
    types.Add<YouWillLosePopupState>("Vantrel.Level.YouWillLosePopupState");
    types.Add<YouWillLosePopupView>("Vantrel.Level.YouWillLosePopupView");
}
