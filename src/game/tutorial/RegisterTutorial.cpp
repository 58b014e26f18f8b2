/*
 * Enters the component classes that tutorial screens are built from in the type table, then adds
 * one settings model and one save model for tutorials.
 */
#include "RegisterTutorial.h"

#include "TutorialProgressModel.h"
#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"
#include "game/tutorial/firsthour/TutorialGroupSettingsModel.h"
#include "game/tutorial/guidance/TutorialCanvas.h"
#include "game/tutorial/guidance/TutorialEventListener.h"

void RegisterTutorial(Types& types) {
    // The name is a string of its own, so renaming the C++ class does not change the name under
    // which the type is entered.
    types.Add<ScreenMaskingSystem>("Vantrel.Tutorial.ScreenMaskingSystem");
    types.Add<TutorialArrow>("Vantrel.Tutorial.TutorialArrow");
    types.Add<TutorialCanvas>("Vantrel.Tutorial.TutorialCanvas");
    types.Add<TutorialEventListener>("Vantrel.Tutorial.TutorialEventListener");
    types.Add<TutorialPointerController>("Vantrel.Tutorial.TutorialPointerController");
    types.Add<TutorialPromptController>("Vantrel.Tutorial.TutorialPromptController");
    types.Add<TutorialPromptDisplay>("Vantrel.Tutorial.TutorialPromptDisplay");

    AddSettingsModel<TutorialGroupSettingsModel>("Vantrel.TutorialGroupSettingsModel");
    AddSaveModel<TutorialProgressModel>("Vantrel.TutorialProgressModel", 1);
}
