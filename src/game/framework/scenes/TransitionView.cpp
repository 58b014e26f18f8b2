/*
 * Fades a cover in over the old scene and out over the new one, with a further cover that
 * TransitionView fades separately. StartHideCurrent takes a screen from the derived view and
 * remembers it, and StartRevealNext fades and destroys that same object, so hiding has to come
 * first. TransitionView then loads its next screen ahead of time, while the mini-game view has to
 * be given one through Setup before it can hide anything.
 */
#include "TransitionView.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"

// ---- Any cover ----

Routine ITransitionView::StartHideCurrent(float duration) {
    screen = TakeScreen();
    screen->alpha = 0;
    screen->fadesAsOne = true;
    screen->SetActive(true);
    co_await Fade(0, 1, duration);
}

// PrepareNext comes last because TransitionView's nextScreen still refers to the screen being
// shown until it is replaced.
Routine ITransitionView::StartRevealNext(float duration) {
    co_await Fade(1, 0, duration);
    screen->Destroy();
    PrepareNext();
}

Routine ITransitionView::Fade(float from, float to, float duration) {
    float remaining = duration;
    do {
        co_await NextFrame();
        remaining -= Engine::Current().delta;
        // With a duration of 0.25 and 0.1 remaining, progress is 0.6. The max stops a long last
        // frame from carrying alpha past its end value.
        screen->alpha = std::lerp(from, to, duration > 0 ? 1 - std::max(remaining, 0.0f) / duration : 0);
    } while (remaining > 0);
}

// ---- The usual one ----

void TransitionView::Created() {
    for (std::size_t i = 0; i < prefabPaths.size(); ++i) prefabPathsOrderedIndices.push_back(i);
    Reorder();
    PrepareNext();
}

void TransitionView::PrepareNext() { nextScreen = LoadObject(NextPrefabPath(), &Object(), false); }

std::string TransitionView::NextPrefabPath() {
    if (prefabPaths.empty()) return "Prefabs/UI/LevelLoadingScreens/RocketTip";
    // The path is copied out before Reorder can change the indices. With three paths, the third
    // call wraps the index to 0 and shuffles for the next round.
    std::string path = prefabPaths[prefabPathsOrderedIndices[nextPrefabIndex]];
    if (++nextPrefabIndex == prefabPaths.size()) {
        nextPrefabIndex = 0;
        Reorder();
    }
    return path;
}

void TransitionView::Reorder() {
    auto& order = prefabPathsOrderedIndices;
    int count = int(order.size());
    if (count == 2) std::swap(order[0], order[1]);
    if (count < 3) return;
    std::size_t last = order.back();
    rng.ShuffleList(order);
    // For three or more paths, the one that ended the last round must not open the new one, so it
    // trades places with a later entry.
    if (order[0] == last) std::swap(order[0], order[std::size_t(rng.Next(1, count))]);
}

Routine TransitionView::FadeInterstitial(float target) {
    Ref<SceneObject> cover = transitionInterstitialCanvasGroup;
    cover->SetActive(true);
    while (cover->alpha != target) {
        co_await NextFrame();
        float step = fadeSpeed * Engine::Current().delta;
        // Clamping the target to one step around alpha lands on it exactly, which the loop's
        // comparison relies on. With steps of 0.4, alpha goes 0, 0.4, 0.8, 1.
        cover->alpha = std::clamp(target, cover->alpha - step, cover->alpha + step);
    }
    cover->SetActive(target > 0);
}

void TransitionView::Describe(Fields& fields) {
    fields("prefabPaths", prefabPaths);
    fields("transitionInterstitialCanvasGroup", transitionInterstitialCanvasGroup);
    fields("fadeSpeed", fadeSpeed);
}

// ---- That of a mini-game ----

void TimeAttackLoadingScreen::Setup(const std::string& titleKey) {
    // An empty key leaves the text that the prefab came with.
    if (titleText && !titleKey.empty()) titleText->text = titleKey;
}

void TimeAttackLoadingScreen::Describe(Fields& fields) { fields("titleText", titleText); }

bool MinigameTransitionView::Setup(const MiniGameLoadingScreen& miniGame) {
    std::string name = miniGame.LoadingScreenPrefabName, path = "Prefabs/UI/LevelLoadingScreens/";
    path += name.empty() ? "TimeAttackLoadingScreen" : name;
    if (name.contains('/') || !Engine::Current().resources.Find(path, ".xml")) {  // the name may be a downloaded one
        Log(LogLevel::Error, "TimeAttackLoadingScreen prefab was null");
        return false;
    }
    Ref<SceneObject> object = LoadObject(path, &Object(), false);
    screen = object->Get<TimeAttackLoadingScreen>();
    if (!screen) {
        Log(LogLevel::Error, "failed to load TimeAttackLoadingScreen");
        object->Destroy();
        return false;
    }
    // TakeScreen dereferences screen, so the view may be used only after this point is reached.
    screen->Setup(miniGame.MinigameTitleLocalizationKey);
    return true;
}
