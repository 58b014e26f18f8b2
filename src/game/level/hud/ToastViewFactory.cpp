/*
 * Loads a toast prefab under the placeholder in the level's interface and starts it with one
 * picture. The three public launches differ in prefab, picture and text, and share Launch for the
 * rest.
 */
#include "ToastViewFactory.h"

#include "ToastViewController.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"

void ToastViewFactory::Settings::Describe(Fields& fields) {
    fields("movesLeftToast", movesLeftToast);
    fields("MovesLeftWarningToast", MovesLeftWarningToast);
}

static Ref<ToastViewController> Launch(SceneObject& levelInterface, const std::string& path, std::string picture) {
    // The interface must contain the placeholder, since the result of Find is dereferenced here.
    auto toast = LoadScreen<ToastViewController>(path, &*levelInterface.Find("MovesRemainingToastPlaceholder"));
    // The braces make a list of one, so an empty picture still plays one toast.
    toast->Initialise({std::move(picture)});
    return toast;
}

Ref<ToastViewController> ToastViewFactory::LaunchMovesLeftWarning(SceneObject& levelInterface) const {
    auto toast = Launch(levelInterface, settings.movesLeftToast, "");
    // The text gets the configured threshold, 5 by default, and a prefab without a label is
    // accepted.
    if (auto words = toast->Object().GetInChildren<Label>()) words->Localise({settings.MovesLeftWarningToast});
    return toast;
}

void ToastViewFactory::LaunchOutOfMoves(SceneObject& levelInterface, const LossToastSettings& loss) const {
    Launch(levelInterface, loss.toast, loss.outOfMovesTextRestingSprite);
}

void ToastViewFactory::LaunchOutOfTime(SceneObject& levelInterface, const LossToastSettings& loss) const {
    Launch(levelInterface, loss.toast, loss.outOfTimeTextRestingSprite);
}
