#pragma once
// Loading screens, which hide the change from one scene to the next.
#include "base/RandomNumberProvider.h"
#include "engine/Scene.h"

class Label;

class ITransitionView : public Component {
public:
    Routine StartHideCurrent(float duration);  // ends when the old scene is hidden
    Routine StartRevealNext(float duration);   // ends when the new scene is revealed

protected:
    virtual Ref<SceneObject> TakeScreen() = 0;  // the loading screen to show now, below this object
    virtual void PrepareNext() {}

private:
    Routine Fade(float from, float to, float duration);
    Ref<SceneObject> screen;
};

// Shows one of many loading screens, never the same one twice in a row.  A second screen is the backdrop for the ad
// that may follow a won level.
class TransitionView : public ITransitionView {
public:
    Routine PlayInterstitialFadeIn() { return FadeInterstitial(1); }
    Routine PlayInterstitialFadeOut() { return FadeInterstitial(0); }

    void Created() override;
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> TakeScreen() override { return nextScreen; }
    void PrepareNext() override;
    std::string NextPrefabPath();
    void Reorder();
    Routine FadeInterstitial(float target);

    std::vector<std::string> prefabPaths;
    std::vector<std::size_t> prefabPathsOrderedIndices;
    std::size_t nextPrefabIndex = 0;
    RandomNumberProvider rng;
    Ref<SceneObject> nextScreen;  // made in advance
    Ref<SceneObject> transitionInterstitialCanvasGroup;
    float fadeSpeed = 4;  // of that one, in alpha per second
};

// The loading screen of a mini-game.  Names that are left empty get their defaults.
struct MiniGameLoadingScreen {
    std::string LoadingScreenPrefabName, MinigameTitleLocalizationKey;
};

class TimeAttackLoadingScreen : public Component {
public:
    void Setup(const std::string& titleKey);
    void Describe(Fields& fields) override;

private:
    Ref<Label> titleText;
};

class MinigameTransitionView : public ITransitionView {
public:
    bool Setup(const MiniGameLoadingScreen& miniGame);  // false: there is no such screen, and this view can't be used

private:
    Ref<SceneObject> TakeScreen() override { return &screen->Object(); }
    Ref<TimeAttackLoadingScreen> screen;
};
