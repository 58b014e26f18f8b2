/*
 * Takes the player from one scene to the next behind a covering view. Run sets the order: cover
 * the old scene, run an optional stage in between, load the target, wait until it is ready, and
 * reveal it. Waits go through Settle, so that a failed step is logged and the next one still
 * follows. The flag isTransitioning admits one transition at a time, and loaders is filled only
 * between the start of the target's load and the end of the wait.
 */
#include "TransitionService.h"

#include "MusicTriggers.h"
#include "SceneActivityService.h"
#include "SceneLoadingService.h"
#include "SceneSettings.h"
#include "base/SteadyTime.h"
#include "engine/Engine.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/Refs.h"

static const std::string inbetweenName = "InbetweenScenesScene";

static std::string NameOf(const std::string& path) { return std::filesystem::path(path).stem().string(); }

static void Tell(Event<std::string>& event, const std::string& name) {
    Guard("hearing of a transition", [&] { event.Raise(name); });
}

static void Call(const SceneTransition::Callback& callback) {
    if (callback) Guard("a transition's callback", callback);
}

// Waits for something whose failure must not keep the next scene covered.
template<class Start> static Routine Settle(Start start) {
    // Calling start inside the try also catches what it throws before there is anything to wait
    // for. The lambdas passed in capture by reference, so the result must be awaited while the
    // caller's locals still exist.
    try {
        co_await start();
    } catch (...) { LogError(std::current_exception(), "a transition goes on without this"); }
}

void TransitionService::Created() { Project().TransitionService = this; }

void TransitionService::StartTransition(SceneTransition transition) {
    std::string target = transition.target, trigger = transition.sceneAudioTrigger;
    // A request during a running transition is refused, not queued.
    if (isTransitioning)
        return Log(LogLevel::Error, "Can't start a transition to " + target + " while another one is running");
    isTransitioning = true;
    // Where a tester has stopped the time, the loading screen would block the debug menu's button for ever.
    if (double& timeScale = MainLoop::Current().timeScale; timeScale == 0) timeScale = 1;
    // Has to run while the old scene is still active, because the music reads the active scene's
    // name as the one being left.
    if (auto music = Project().MusicTriggers) music->TriggerTransitionStart(trigger.empty() ? target : trigger);
    StartRoutine(Run(std::move(transition)));
    Tell(TransitionStartedEvent, NameOf(target));
}

Routine TransitionService::Run(SceneTransition transition) {
    std::string name = NameOf(transition.target);
    Ref<ITransitionView> view = ChooseView(transition);
    if (view) {
        co_await Settle([&] { return view->StartHideCurrent(transition.duration); });
        Call(transition.onFadeInComplete);
        // The active path is read here, before the load replaces the scene that the ad rules
        // compare it with.
        StartRoutine(ShowInterstitial(Engine::Current().scenes.ActivePath(), transition.target));
    }
    double hidden = SteadyTime();
    if (transition.inbetween) co_await Settle([&] { return RunInbetween(transition.inbetween); });
    co_await Settle([&] { return LoadTarget(transition.target); });
    Call(transition.onNextSceneLoaded);

    float taken = float(SteadyTime() - hidden);
    // If minTransitionDuration were 2 and loading took 0.5 seconds, 1.5 would remain to wait.
    // After 3 seconds of loading the rest is -1, which WaitUntilReady raises to its own minimum.
    co_await Settle([&] { return WaitUntilReady(transition.target, view ? minTransitionDuration - taken : 0); });
    Guard("hearing of a load time", [&] { LoadTimeEvent.Raise(std::max(minTransitionDuration, taken)); });
    if (auto music = Project().MusicTriggers)
        music->TriggerTransitionEnd(transition.sceneAudioTrigger.empty() ? name : transition.sceneAudioTrigger);

    if (view) {
        // The reveal is started first and awaited last, so that listeners hear of the scene while
        // it is being uncovered.
        Routine revealing = view->StartRevealNext(transition.duration);
        Tell(ShowingSceneEvent, name);
        co_await Settle([&] { return revealing; });
    }
    currentSceneName = name;
    // The flag is still set while listeners hear this, so one that calls StartTransition directly
    // from the event is refused.
    Tell(TransitionCompleteEvent, name);
    isTransitioning = false;
}

// Null means that the change happens uncovered. A minigame whose Setup returns false falls back to
// the general view.
Ref<ITransitionView> TransitionService::ChooseView(const SceneTransition& transition) {
    if (!transition.useTransitionView) return nullptr;
    bool isMinigame = transition.viewType == TransitionViewType::Minigame;
    if (isMinigame && minigamesTransitionView->Setup(transition.miniGame)) return minigamesTransitionView;
    return transitionView;
}

Routine TransitionService::RunInbetween(std::function<Task<>()> inbetween) {
    co_await sceneLoadingService->LoadSceneAsync(Project().SceneSettings->inbetweenScenesScene);
    // The scene in between counts as a completed one, so listeners hear TransitionCompleteEvent
    // here and again for the target.
    currentSceneName = inbetweenName;
    Tell(TransitionCompleteEvent, inbetweenName);
    co_await inbetween();
}

Routine TransitionService::LoadTarget(std::string target) {
    // Opens the period in which loaders may register. It comes before anything that can fail,
    // since WaitUntilReady reads the list even after a failed load.
    loaders.emplace();
    Tell(OutSceneHiddenEvent, target);
    Task<> loading = sceneLoadingService->LoadSceneAsync(target);
    // The load is only queued at this point and starts in a later update of the loading service,
    // so the save is written before it begins.
    LocalSaveData::SaveToDisk();
    co_await loading;
}

// At least the given time, and long enough for the new scene's first steps.
Routine TransitionService::WaitUntilReady(std::string target, float seconds) {
    if (auto activities = ServiceManager::Get<SceneActivityService>())
        co_await Settle([&] { return activities->StartAsync(target); });
    // Even with no time left to fill, 0.1 seconds and one more frame pass, in which the new
    // scene's objects can register their loaders.
    co_await Seconds(std::max(seconds, 0.1f));
    co_await NextFrame();
    auto hasFinished = [](const Ref<ISceneStartAsyncLoader>& loader) {
        // A loader that no longer exists counts as finished, or it would hold the transition for
        // ever. With no loaders at all the wait is over at once.
        return !loader || loader->HasFinishedLoading();
    };
    while (!std::ranges::all_of(*loaders, hasFinished)) co_await NextFrame();
    loaders.reset();
}

// The transition does not wait for the ad.
Routine TransitionService::ShowInterstitial(std::string from, std::string target) {
    if (!interstitial.ShouldShowTransitionInterstitial(from, target)) co_return;
    // The fade always belongs to the general view, also when the minigame view covers the change.
    co_await transitionView->PlayInterstitialFadeIn();
    Guard("an ad", [&] { interstitial.TryShowTransitionInterstitial(); });
    co_await transitionView->PlayInterstitialFadeOut();
}

void TransitionService::RegisterSceneStartAsyncLoader(Ref<ISceneStartAsyncLoader> loader) {
    // Outside a load the registration is logged and dropped, so nothing waits for that loader.
    if (loaders)
        loaders->push_back(loader);
    else
        Log(LogLevel::Error, "[SceneStartAsyncLoadingChecker] Registration attempted outside accepted period.");
}

void TransitionService::Describe(Fields& fields) {
    fields("sceneLoadingService", sceneLoadingService).Required();
    fields("transitionView", transitionView).Required();
    fields("minigamesTransitionView", minigamesTransitionView).Required();
    fields("minTransitionDuration", minTransitionDuration);
}
