/*
 * Loads or destroys the log viewer and connects it to the console's events. The reference to the
 * viewer decides whether there is one; the saved flag only tells what to restore later, and
 * settings.showConsole changes along with the viewer.
 */
#include "OnScreenConsoleUtils.h"

#include "DebugOutputViewer.h"
#include "engine/Screen.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/ApplicationSettings.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

OnScreenConsoleUtils::OnScreenConsoleUtils(ApplicationSettings& settings, Console& console)
    : settings(settings),
      console(console) {
    RestoreOnScreenConsole();
}

void OnScreenConsoleUtils::RestoreOnScreenConsole() {
    // Where the tools aren't allowed, the saved choice is left as it is.
    if (LocalSaveData::ConsoleOnScreen.Get() && AreTestersToolsAllowed()) TryCreateOnscreenConsole();
}

void OnScreenConsoleUtils::SetOnScreenConsoleEnabled(bool enable) {
    LocalSaveData::ConsoleOnScreen.Set(enable);
    enable ? TryCreateOnscreenConsole() : DestroyOnscreenConsole();
}

void OnScreenConsoleUtils::ToggleOnScreenConsole() { SetOnScreenConsoleEnabled(!debugOutputViewer); }

void OnScreenConsoleUtils::TryCreateOnscreenConsole() {
    // A second viewer would replace the reference to the first, which could then no longer be
    // removed from here.
    if (debugOutputViewer) return;
    settings.showConsole = true;
    debugOutputViewer = LoadScreen<DebugOutputViewer>(DebugOutputViewer::prefab);
    console.exceptionLogged.Add(debugOutputViewer.Get(), &DebugOutputViewer::OnException);
    console.lineLogged.Add(debugOutputViewer.Get(), &DebugOutputViewer::OnNewLog);
}

void OnScreenConsoleUtils::DestroyOnscreenConsole() {
    if (!debugOutputViewer) return;
    settings.showConsole = false;
    // The reference isn't cleared here: the other methods count on it being empty once the object
    // is destroyed.
    debugOutputViewer->Object().Destroy();
}
