#pragma once
class AbstractPopupController;
class CrashLoggingService;
class MatchGameRefs;
class PopupManager;
class TransitionService;
struct CurrentSceneRefs;

// Tells crash reports where the player has been: a breadcrumb for each step of a scene change and for each popup, and
// metadata on whether a level is open.
class SceneBreadcrumbs : public Tracked {
public:
    SceneBreadcrumbs(TransitionService& transitions, CurrentSceneRefs& scene, const MatchGameRefs& matchGame,
                     CrashLoggingService& crashLogging);

private:
    void OnTransitionComplete(const std::string& sceneName);
    void OnPopupManagerSet(Ref<PopupManager> manager);
    void OnPopupShown(Ref<AbstractPopupController> popup);

    const MatchGameRefs& matchGame;
    CrashLoggingService& crashLogging;
    Ref<AbstractPopupController> lastShown;
    bool isInLevel = false;
};
