/*
 * Shows the launcher while the start-up runs, and turns it into the error screen when a Fatal line
 * is logged. Created fills in the id and version and may swap in a season's logo; Started
 * subscribes to the events, then starts the splash and the start-up. From there events drive it: a
 * finished transition lets the launcher disappear, a Fatal line fills `error`, and the unloading
 * of a scene ends the listening to the log. Once set, `error` keeps SetLogoShown and TurnRays from
 * bringing anything back.
 */
#include "LauncherSceneController.h"

#include "engine/Animator.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/AppVersion.h"
#include "game/framework/effects/FadeableUIElement.h"
#include "game/framework/scenes/LauncherCanvasHandover.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/FileManagement/FileSystem.h"

Ref<LauncherSceneController> LauncherSceneController::Instance() {
    return Engine::Current().Root().GetInChildren<LauncherSceneController>();
}

void LauncherSceneController::Created() {
    std::string playerId = LocalSaveData::CachedGmId.Get();
    idButtonText->text = TextShaper::Literal(playerId);
    // The parent is switched, not the label alone, so that without a cached id the whole button is
    // gone.
    idButtonText->Object().Parent()->SetActive(!playerId.empty());
    versionNumberText->text = AppVersion(Build::Data().ApplicationVersion).LeanVersion();
    // The season's art takes its place from logoArt, so a damaged launcher does without it.
    if (HasAllParts()) ShowSeasonLoadingArt();
}

// The logo of the season that held when the game last ran.  One that no longer loads leaves the standard logo.
void LauncherSceneController::ShowSeasonLoadingArt() {
    const std::string path = LocalSaveData::LastKnownLoadingArt.Get();
    if (!SeasonManager::IsAssetPath(path) || !Engine::Current().resources.Find(path, ".xml")) return;
    SceneObject& standard = logoArt->Object();
    Ref<SceneObject> seasonal = LoadObject(path, standard.Parent());
    Ref<LogoArt> art = seasonal->Get<LogoArt>();
    Ref<SceneObject> image = seasonal->Find("logoImage");
    // Nothing of the standard logo has been touched up to here, so destroying the loaded object is
    // all the undoing that is needed.
    if (!art || !art->Logo || !image) return seasonal->Destroy();
    // Takes the standard logo's place among its siblings, so that what lay above or below that
    // logo does so for this one too.
    seasonal->SetSiblingIndex(standard.SiblingIndex());
    standard.SetActive(false);
    SeasonalLogoArt = art;
    // Must be set before Started calls splash.Fade(), which hands LogoImage to the fade as it is
    // at that moment; otherwise the hidden standard image would fade in.
    splash.LogoImage = image;
}

void LauncherSceneController::Started() {
    Engine& engine = Engine::Current();
    InitializationController& controller = *Project().InitializationController;
    if (controller.HasBegun()) return engine.Restart();  // loading this scene again means a new game
    shownSince = engine.loop.time;
    // The listeners are added before the start-up begins, or a line logged early in it would not
    // reach the error screen.
    controller.TransitionCompleteEvent.Add(this, &LauncherSceneController::OnNextSceneLoad);
    controller.startup.console->lineLogged.Add(this, &LauncherSceneController::HandleLog);
    engine.scenes.unloaded.Add(this, &LauncherSceneController::StopListeningToLog);
    StartRoutine(splash.Fade());
    (void)controller.ExecuteStartupFlowRoutine();
}

bool LauncherSceneController::HasAllParts() const {
    bool hasErrorView = errorView && errorTitleText && errorText && contextSupportText && closeGameText;
    return hasErrorView && logoArt && logoArt->Logo && loadingAnimation && splash.SplashCanvasGroup && splash.LogoImage;
}

// Gives what is left of the shortest show time. Shown since 10 with a shortest time of 3, it is
// 1.5 seconds at time 11.5; at time 14 it is -1, as the time has already passed.
Routine LauncherSceneController::WhenSplashIsOver() const {
    return Seconds(shownSince + shortestShowTime - Engine::Current().loop.time);
}

// Switches the Logo inside each art, not the art itself, so the standard art that a season has
// replaced stays off when the logo is shown again. After an error even ShowLogo keeps everything
// hidden, so a late caller cannot cover the error screen.
void LauncherSceneController::SetLogoShown(bool isShown) {
    for (Ref<LogoArt> art : {logoArt, SeasonalLogoArt})
        if (art) art->Logo->SetActive(isShown && !error);
    loadingAnimation->SetActive(isShown && !error);
    TurnRays(isShown);
}

void LauncherSceneController::FadeUI(bool fadeIn) {
    for (Ref<LogoArt> art : {logoArt, SeasonalLogoArt})
        if (art) FadeableUIElement::Fade(*art->Logo, fadeIn);
    FadeableUIElement::Fade(*loadingAnimation, fadeIn);
    TurnRays(fadeIn);
}

// Below a popup and the error screen the rays stand still: they fill the screen, so each turn would paint all of it
// anew.
void LauncherSceneController::TurnRays(bool areTurning) {
    // An art without an Animator has no rays to stop. Speed 0 holds them where they are, and 1
    // lets them go on from there.
    if (Ref<Animator> rays = Object().Get<Animator>()) rays->speed = areTurning && !error ? 1 : 0;
}

// A transition also completes when its scene could not be loaded.  The error screen must stay then.
void LauncherSceneController::OnNextSceneLoad() {
    if (Engine::Current().scenes.ActiveName() != "LauncherScene") launcherCanvasHandover->Disappear();
}

// ---- The error screen ----

// An exception is a line of level Fatal.  It is reported as an Error, or it would come here again.
void LauncherSceneController::HandleLog(LogLevel level, const std::string& text) {
    if (level != LogLevel::Fatal) return;
    if (text.ends_with(AnrWatchdogService::hangMessage)) return;  // a slow start is not a failed one
    int code = Project().InitializationController->launchCodeHandler.CodeOfLoggedLine();
    Log(LogLevel::Error, fmt::format("LauncherScene {} Error Code Exception: {} *** ", code, text));
    ShowErrorView(code);
}

// This object outlives its scene while it fades, and what goes wrong then is no failure of the start-up.
void LauncherSceneController::StopListeningToLog() {
    Project().InitializationController->startup.console->lineLogged.Remove(this, &LauncherSceneController::HandleLog);
}

// A further failure builds `error` anew, so the texts and the code to copy are those of the latest
// one. `error` is set before HideLogo, and from then on ShowLogo has no effect.
void LauncherSceneController::ShowErrorView(int code) {
    const UnencryptedFileSystem files(Project().InitializationController->startup.setup.player);
    error.emplace(code, Build::Data().ApplicationVersion, LocalSaveData::CachedGmId.Get(), supportURL,
                  files.IsDiskFull());
    errorView->SetActive(true);
    HideLogo();
    errorTitleText->text = error->title;
    errorText->text = error->message;
    contextSupportText->text = error->contactSupport;
    closeGameText->text = error->closeGame;
}

void LauncherSceneController::CopyUserID() {
    Engine::Current().device.SetClipboard(LocalSaveData::CachedGmId.Get());
    ConfirmCopy();
}

// Needs `error`, which ShowErrorView fills before it sets the texts beside the buttons.
void LauncherSceneController::CopyErrorCode() {
    Engine::Current().device.SetClipboard(error->copyString);
    ConfirmCopy();
}

void LauncherSceneController::ConfirmCopy() {
    copiedNotice->SetActive(false);  // so that its clip starts anew
    copiedNotice->SetActive(true);
}

// The code is on the clipboard before the support page opens, ready to be pasted there.
void LauncherSceneController::OnContactSupportPressed() {
    CopyErrorCode();
    Engine::Current().OpenAddress(error->supportURL);
}

void LauncherSceneController::CloseGame() { Engine::Current().Quit(); }

void LauncherSceneController::Describe(Fields& fields) {
    splash.Describe(fields);
    // Not required: left at 0, WhenSplashIsOver has nothing to wait for.
    fields("shortestShowTime", shortestShowTime);
    fields("supportURL", supportURL).Required();
    fields("launcherCanvasHandover", launcherCanvasHandover).Required();
    fields("logoArt", logoArt).Required();
    fields("loadingAnimation", loadingAnimation).Required();
    fields("idButtonText", idButtonText).Required();
    fields("versionNumberText", versionNumberText).Required();
    fields("copiedNotice", copiedNotice).Required();
    fields("errorView", errorView).Required();
    fields("errorTitleText", errorTitleText).Required();
    fields("errorText", errorText).Required();
    fields("contextSupportText", contextSupportText).Required();
    fields("closeGameText", closeGameText).Required();
    fields.Operation("CopyUserID", &LauncherSceneController::CopyUserID).Required();
    fields.Operation("CopyErrorCode", &LauncherSceneController::CopyErrorCode).Required();
    fields.Operation("OnContactSupportPressed", &LauncherSceneController::OnContactSupportPressed).Required();
    fields.Operation("CloseGame", &LauncherSceneController::CloseGame).Required();
}
