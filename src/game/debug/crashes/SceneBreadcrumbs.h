#pragma once
class AbstractPopupController;
class CrashLoggingService;
class MatchGameRefs;
class PopupManager;
class TabMenuScreen;
class TransitionService;
struct CurrentSceneRefs;
struct MainMenuRefs;

// Tells crash reports where the player has been: a breadcrumb for each step of a scene change, for each popup and for
// each page of the main menu, and metadata on whether a level is open.
class SceneBreadcrumbs : public Tracked {
public:
    SceneBreadcrumbs(TransitionService& transitions, CurrentSceneRefs& scene, MainMenuRefs& mainMenu,
                     const MatchGameRefs& matchGame, CrashLoggingService& crashLogging);

private:
    void OnTransitionComplete(const std::string& sceneName);
    void OnTabMenuScreenSet(Ref<TabMenuScreen> menu);
    void OnPopupManagerSet(Ref<PopupManager> manager);
    void OnPopupShown(Ref<AbstractPopupController> popup);

    const MatchGameRefs& matchGame;
    CrashLoggingService& crashLogging;
    Ref<AbstractPopupController> lastShown;
    bool isInLevel = false;
};
