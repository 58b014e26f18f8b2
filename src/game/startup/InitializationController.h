#pragma once
#include "game/framework/application/LaunchCodeHandler.h"

#include <filesystem>

// The start-up: it makes the services in their order and hands them to each other, then opens the first scene.  It owns
// what it made for as long as the game runs.
class InitializationController : public Tracked {
public:
    ~InitializationController() override;

    void CreateLocalisationManager();  // before all else: the first screen has words
    void LoadRewardSpritesConfig();
    void CreateLevelServices();
    void CreateOtaLevelFileOverrideProvider(const std::filesystem::path& data, const std::filesystem::path& player);
    Task<> ExecuteStartupFlowRoutine(float splashScreenShowTime);
    Event<std::string> TransitionCompleteEvent;  // once, with the name of the first scene

    std::string starterScene;                   // else the home screen
    std::optional<std::string> looseLevelFile;  // from the command line: the only one read from outside the resources

    void SetCriticalErrorCode(LaunchErrorCodes code) { launchCodeHandler.SetCriticalErrorCode(code); }

private:
    void LoadSceneSettings();
    void LoadProjectSettings();
    void SetAppVersion();
    void ShowCurrentLanguage();
    void DeclareSignals();
    void PrepareAppLifecycleSignals();
    void CreateQualityController();
    void CreatePerformanceTunerService();
    void CreateApplicationControllers();
    void IntegrateHapticsService();
    void SetupAudioService();
    void SetLaunchTime();
    void CreateTransitionService();
    void CreateInputService();
    void CreateGestureService();
    void CreateEventNotifier();
    void CreateTutorialController();
    void InitialiseSceneActivityService();
    void LoadLevelToPlay();  // unless another one was asked for
    void StartTransitionToStarterScene();

    void UpdateServices();
    void OnNextSceneLoaded(const std::string& sceneName);

    template<class T, class... Args> T& Make(Args&&... args) {
        auto made = std::make_shared<T>(std::forward<Args>(args)...);
        owned.push_back(made);
        return *made;
    }
    template<class T> T& LoadSettings(const std::string& resource);
    std::vector<std::shared_ptr<void>> owned;
    LaunchCodeHandler launchCodeHandler;
};
