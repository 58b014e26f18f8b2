#pragma once
#include "TransitionInterstitial.h"
#include "TransitionView.h"

class SceneLoadingService;

ENUM(TransitionViewType, Standard, Minigame);

// Describes one scene change.
struct SceneTransition {
    std::string target;      // "Assets/Scenes/MainMenuScene.kavon"
    float duration = 0.25f;  // of hiding the old scene, and of revealing the new one
    bool useTransitionView = true;
    TransitionViewType viewType = TransitionViewType::Standard;
    MiniGameLoadingScreen miniGame = {};

    using Callback = std::function<void()>;
    Callback onFadeInComplete = nullptr;  // the old scene is hidden
    Callback onNextSceneLoaded = nullptr;
    std::function<Task<>()> inbetween = nullptr;  // runs between the two, in a scene of its own
    std::string sceneAudioTrigger = {};           // instead of the names of the scenes
};

// Loading that the new scene still does after it has started.
class ISceneStartAsyncLoader {
public:
    virtual ~ISceneStartAsyncLoader() = default;
    virtual bool HasFinishedLoading() const = 0;
};

// Changes scenes behind a loading screen.  A failure on the way is logged, and the new scene is shown anyway.
class TransitionService : public Component {
public:
    void StartTransition(SceneTransition transition);  // refused while another one runs
    bool IsTransitioning() const { return isTransitioning; }
    const std::string& CurrentSceneName() const { return currentSceneName; }

    // These carry the target's name, except OutSceneHiddenEvent, which carries its path.
    Event<std::string> TransitionStartedEvent, OutSceneHiddenEvent, ShowingSceneEvent, TransitionCompleteEvent;
    Event<float> LoadTimeEvent;  // the seconds that the player has waited, before the new scene is shown

    // The loading screen stays until the loader has finished.  Loaders are accepted from OutSceneHiddenEvent until the
    // new scene is revealed.
    void RegisterSceneStartAsyncLoader(Ref<ISceneStartAsyncLoader> loader);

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
