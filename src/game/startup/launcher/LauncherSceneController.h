#pragma once
#include "LaunchError.h"
#include "LogoArt.h"
#include "SplashScreenSettings.h"

class Label;
class LauncherCanvasHandover;

// The first screen.  It begins the start-up, and fades away once the first scene is there.  Any exception that is
// logged before then turns it into the error screen, which names the step by its launch code.
class LauncherSceneController : public Component {
public:
    static Ref<LauncherSceneController> Instance();  // empty once it has faded, or if the game began without it

    void ShowLogo() { SetLogoShown(true); }
    void HideLogo() { SetLogoShown(false); }  // and the loading animation: a content gate may need the screen
    void FadeUI(bool fadeIn);                 // the same, for what shows above the launcher for a while
    Routine WhenSplashIsOver() const;
    bool HasAllParts() const;  // false when its file is damaged

    void Created() override;
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void ShowSeasonLoadingArt();
    void SetLogoShown(bool isShown);
    void TurnRays(bool areTurning);
    void HandleLog(LogLevel level, const std::string& text);
    void ShowErrorView(int code);
    void StopListeningToLog();
    void OnNextSceneLoad();

    void CopyUserID();
    void CopyErrorCode();
    void OnContactSupportPressed();
    void CloseGame();
    void ConfirmCopy();

    Ref<LauncherCanvasHandover> launcherCanvasHandover;
    SplashScreenSettings splash;
    float shortestShowTime = 0;  // seconds: a launcher that is gone at once only flickers
    double shownSince = 0;
    Ref<LogoArt> logoArt;
    Ref<LogoArt> SeasonalLogoArt;  // of the art that a season shows in place of the standard one
    Ref<SceneObject> loadingAnimation, errorView, copiedNotice;
    Ref<Label> idButtonText, versionNumberText, errorText, contextSupportText, closeGameText, errorTitleText;
    std::string supportURL;
    std::optional<LaunchError> error;
};
