#pragma once
#include "ZorbelStateBehaviour.h"

// Plays an animation for as long as a state lasts.  Each sets the pace of the state machine, so that "after the state
// has run once" means the end of the animation.
class AnimatingBehaviour : public ZorbelStateBehaviour {
public:
    void OnStateExit(Animator& states) override;

protected:
    void Play(Animator& states, const std::string& animation, bool loop);
    static void ForgetPoints(Animator& states);  // they have had their reaction
    Ref<ZorbelAnimationController> zorbel;
};

// One of a list: by the parameter that is named, else by chance.
class StartAnimation : public AnimatingBehaviour {
public:
    void OnStateEnter(Animator& states) override;
    void Describe(Fields& fields) override;

protected:
    virtual std::string GetAnimation(Animator& states) { return Entry(IndexOf(states)); }
    int IndexOf(Animator& states) const;
    std::string Entry(int index) const;
    bool loop = false;

private:
    std::vector<std::string> animationsToPlay;
    std::string trackedParameter;
};

// The same, where now and then a variant takes the place of a round.
class StartAnimationWithVariations : public StartAnimation {
public:
    void OnStateEnter(Animator& states) override;
    void OnStateExit(Animator& states) override;
    void Describe(Fields& fields) override;

private:
    struct VariantAnimations : Described {
        int index = 0;  // of the animation that they vary
        std::vector<std::string> variants;
        int chanceToPlayVariant = 50;
        bool canRunSequentialVariants = false;
        int maxRunsWithoutVariant = 3;
        void Describe(Fields& fields) override;
    };
    std::string GetAnimation(Animator& states) override;
    bool MayVary(const VariantAnimations& variation) const;
    void OnLoopComplete();

    std::vector<VariantAnimations> variantAnimationsList;
    Ref<Animator> states;
    bool wasVariant = false;
    int runsWithoutVariant = 0;
};

// One of a list by chance; it loops if the state does.
class StartAnticAnimation : public AnimatingBehaviour {
public:
    void OnStateEnter(Animator& states) override;
    void Describe(Fields& fields) override;

private:
    std::vector<std::string> antics;
};

// Leads from the present pose, which a parameter holds, to another: swapAnimationProvider='[{"1": "Level_thumbs_up"},
// {"0": "Level_antic_look"}]' has the ways from pose 0 and from pose 1.
class StartSwapAnimation : public AnimatingBehaviour {
public:
    void OnStateEnter(Animator& states) override;
    void OnStateExit(Animator&) override {}
    void Describe(Fields& fields) override;

private:
    std::vector<std::map<int, std::string>> swapAnimationProvider;
    std::string trackedParameter, conditionParameter;
    bool loop = false;
};
