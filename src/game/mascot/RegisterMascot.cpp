/*
 * Enters the mascot's classes into the type registry, each under a fixed text name, and adds one
 * settings model through a separate call. The names are written out by hand, so renaming a class
 * in the code leaves its registered name as it was. A new class of the mascot needs its own line
 * here to be registered along with the others.
 */
#include "RegisterMascot.h"

#include "game/framework/Refs.h"
#include "game/mascot/dialogue/SpicyZorbelSettingsModel.h"
#include "game/mascot/figure/ZorbelLoader.h"
#include "game/mascot/figure/ZorbelMaskController.h"
#include "game/mascot/figure/ZorbelSkeleton.h"
#include "game/mascot/level/InGameZorbelAnimationController.h"
#include "game/mascot/level/LevelCompletePopupZorbelAnimationController.h"
#include "game/mascot/speech/AutoDialogues.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/mascot/speech/MainMenuZorbelAnimationController.h"
#include "game/mascot/states/CensorBarControl.h"
#include "game/mascot/states/FSMPlayAudio.h"
#include "game/mascot/states/StartAnimation.h"
#include "game/settings/SettingsModels.h"

// The entries are in alphabetical order by name, which makes a missing or doubled one easy to
// spot. Several classes, such as PlayAudio, IdleAnticsData and ZorbelPaw, have no include of their
// own above and arrive through the header of another class.
void RegisterMascot(Types& types) {
    types.Add<AutoDialogues>("Vantrel.Mascot.AutoDialogues");
    types.Add<CensorBarControl>("Vantrel.Mascot.CensorBarControl");
    types.Add<DialogueController>("Vantrel.Mascot.DialogueController");
    // The injector is a template over a component class and a field of MainMenuRefs, so each pair
    // is a type of its own and needs its own name. Renaming or removing the field stops this line
    // from compiling.
    types.Add<SceneRefInjector<DialogueController, &MainMenuRefs::DialogueController>>(
        "Vantrel.Mascot.DialogueControllerSceneRefInjector");
    types.Add<DialogueStage>("Vantrel.Mascot.DialogueStage");
    types.Add<FSMPlayAudio>("Vantrel.Mascot.FSMPlayAudio");
    types.Add<IdleAnticsData>("Vantrel.Mascot.IdleAnticsData");
    types.Add<InGameZorbelAnimationController>("Vantrel.Mascot.InGameZorbelAnimationController");
    types.Add<LevelCompletePopupZorbelAnimationController>(
        "Vantrel.Mascot.LevelCompletePopupZorbelAnimationController");
    types.Add<MainMenuZorbelAnimationController>("Vantrel.Mascot.MainMenuZorbelAnimationController");
    // The same template with another pair, hence a second entry beside that of the controller
    // itself.
    types.Add<SceneRefInjector<MainMenuZorbelAnimationController, &MainMenuRefs::MainMenuZorbelAnimationController>>(
        "Vantrel.Mascot.MainMenuZorbelAnimationControllerSceneRefInjector");
    types.Add<PlayAudio>("Vantrel.Mascot.PlayAudio");
    types.Add<PlayAudioTrackedIndex>("Vantrel.Mascot.PlayAudioTrackedIndex");
    types.Add<PlayOnCompleteAudio>("Vantrel.Mascot.PlayOnCompleteAudio");
    types.Add<StartAnimation>("Vantrel.Mascot.StartAnimation");
    types.Add<StartAnimationWithVariations>("Vantrel.Mascot.StartAnimationWithVariations");
    types.Add<StartAnticAnimation>("Vantrel.Mascot.StartAnticAnimation");
    types.Add<StartSwapAnimation>("Vantrel.Mascot.StartSwapAnimation");
    types.Add<ZorbelAnimationController>("Vantrel.Mascot.ZorbelAnimationController");
    types.Add<ZorbelFace>("Vantrel.Mascot.ZorbelFace");
    types.Add<ZorbelInGameReferenceHelper>("Vantrel.Mascot.ZorbelInGameReferenceHelper");
    types.Add<ZorbelLoader>("Vantrel.Mascot.ZorbelLoader");
    types.Add<ZorbelMaskController>("Vantrel.Mascot.ZorbelMaskController");
    types.Add<ZorbelPaw>("Vantrel.Mascot.ZorbelPaw");
    types.Add<ZorbelSkeleton>("Vantrel.Mascot.ZorbelSkeleton");
    types.Add<ZorbelStates>("Vantrel.Mascot.ZorbelStates");

    // The settings model does not go into types: AddSettingsModel takes only the name and the
    // class, and its name lacks the Mascot part that the others have.
    AddSettingsModel<SpicyZorbelSettingsModel>("Vantrel.SpicyZorbelSettingsModel");
}
