#pragma once
#include "TransitionInterstitial.h"
#include "TransitionView.h"

class SceneLoadingService;

ENUM(TransitionViewType, Standard, Minigame);

// A change from the scene that is shown to another.
struct SceneTransition {
    std::string target;      // "Assets/Scenes/MainMenuScene.kavon"
    float duration = 0.25f;  // of covering the old scene, and of uncovering the new one
    bool useTransitionView = true;
    TransitionViewType viewType = TransitionViewType::Standard;
    MiniGameLoadingScreen miniGame = {};

    using Callback = std::function<void()>;
    Callback onFadeInComplete = nullptr;  // the old scene is covered
    Callback onNextSceneLoaded = nullptr;
    std::function<Task<>()> inbetween = nullptr;  // runs between the two, in a scene of its own
    std::string sceneAudioTrigger = {};           // instead of the names of the scenes
};

// What the new scene still loads when it has begun.
class ISceneStartAsyncLoader {
public:
    virtual ~ISceneStartAsyncLoader() = default;
    virtual bool HasFinishedLoading() const = 0;
};

// Changes scenes under a cover.  Whatever fails on the way is logged, and the new scene is shown all the same.
class TransitionService : public Component {
public:
    void StartTransition(SceneTransition transition);  // refused while another one runs
    bool IsTransitioning() const { return isTransitioning; }
    const std::string& CurrentSceneName() const { return currentSceneName; }

    // All with the name of the target, but for OutSceneHiddenEvent, which tells its path.
    Event<std::string> TransitionStartedEvent, OutSceneHiddenEvent, ShowingSceneEvent, TransitionCompleteEvent;
    Event<float> LoadTimeEvent;  // the seconds that the player has waited, before the new scene is shown

    // The new scene stays covered until the loader has finished.  Possible from OutSceneHiddenEvent until then.
    void RegisterSceneStartAsyncLoader(Ref<ISceneStartAsyncLoader> loader);

    std::function<Task<>()> UnloadUnusedAssetsAsync;  // of the downloaded ones; none: nothing to unload
    TransitionInterstitial interstitial;

    void Created() override;
    void Describe(Fields& fields) override;

private:
    Routine Run(SceneTransition transition);
    Ref<ITransitionView> ChooseView(const SceneTransition& transition);
    Routine RunInbetween(std::function<Task<>()> inbetween);
    Routine LoadTarget(std::string target);
    Routine WaitUntilReady(std::string target, float seconds);
    Routine ShowInterstitial(std::string from, std::string target);

    Ref<SceneLoadingService> sceneLoadingService;
    Ref<TransitionView> transitionView;
    Ref<MinigameTransitionView> minigamesTransitionView;
    float minTransitionDuration = 0;
    std::string currentSceneName;
    bool isTransitioning = false;
    std::optional<std::vector<Ref<ISceneStartAsyncLoader>>> loaders;  // none: not accepted now
};
