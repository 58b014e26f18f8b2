/*
 * Starts an animation on the mascot's figure when a state is entered, and sets the state machine's
 * speed from the length of the track. The classes differ in how they choose the name: by a
 * parameter or at random, with variants, from a list of antics, or by the way from one pose to the
 * next. The one with variants also listens for the end of each loop while its state lasts, and
 * chooses anew.
 */
#include "StartAnimation.h"

#include "game/mascot/figure/ZorbelAnimationController.h"

// ---- What all share ----

void AnimatingBehaviour::Play(Animator& states, const std::string& animation, bool loop) {
    zorbel = states.Object().GetInChildren<ZorbelAnimationController>();
    if (!zorbel) return;
    zorbel->PlayAnimation(animation, loop, false, 0);
    auto track = zorbel->ActiveTrackInfo();
    // An animation of 2 seconds gives speed 0.5; one without a track or length gives 1, which also
    // avoids dividing by zero. The track is read after PlayAnimation, so that it belongs to the
    // animation just started.
    float duration = track ? track->Duration() : 0;
    states.speed = duration > 0 ? 1 / duration : 1;
}

void AnimatingBehaviour::ForgetPoints(Animator& states) {
    states.SetInteger("Thumbs Up Points Threshold", 0);
    states.SetInteger("Pumped Gesture Points Threshold", 0);
}

void AnimatingBehaviour::OnStateExit(Animator& states) {
    if (state == "Excited/Very Happy") states.SetFloat("Excited Loop Threshold", 0);
}

// ---- From a list ----

int StartAnimation::IndexOf(Animator& states) const {
    if (!trackedParameter.empty() && states.HasParameter(trackedParameter)) return states.GetInteger(trackedParameter);
    return Random(int(animationsToPlay.size()));
}

std::string StartAnimation::Entry(int index) const { return animationsToPlay.at(std::size_t(index)); }

void StartAnimation::OnStateEnter(Animator& states) {
    Play(states, GetAnimation(states), loop);
    ForgetPoints(states);
}

void StartAnimation::Describe(Fields& fields) {
    ZorbelStateBehaviour::Describe(fields);
    fields("animationsToPlay", animationsToPlay).Required();
    fields("trackedParameter", trackedParameter);
    fields("loop", loop);
}

// ---- With variants ----

bool StartAnimationWithVariations::MayVary(const VariantAnimations& variation) const {
    if (variation.variants.empty()) return false;
    bool isDue = variation.maxRunsWithoutVariant >= 1 && runsWithoutVariant >= variation.maxRunsWithoutVariant;
    return variation.canRunSequentialVariants || !wasVariant || isDue;
}

std::string StartAnimationWithVariations::GetAnimation(Animator& states) {
    int index = IndexOf(states);
    auto variation = std::ranges::find(variantAnimationsList, index, &VariantAnimations::index);
    // MayVary still reads wasVariant from the round before, as the assignment comes last. It
    // refuses an empty list, so the pick below has something to choose from. Random(100) gives 0
    // to 99: a chance of 50 passes for 0 to 49.
    wasVariant =
        variation != variantAnimationsList.end() && MayVary(*variation) && Random(100) < variation->chanceToPlayVariant;
    runsWithoutVariant = wasVariant ? 0 : runsWithoutVariant + 1;
    return wasVariant ? variation->variants[std::size_t(Random(int(variation->variants.size())))] : Entry(index);
}

void StartAnimationWithVariations::OnStateEnter(Animator& states) {
    // The base plays the first round through GetAnimation, so that may be a variant already, and
    // it finds zorbel, which the handler below needs.
    StartAnimation::OnStateEnter(states);
    runsWithoutVariant = 0;
    this->states = &states;
    if (zorbel) zorbel->OnAnimationLoopComplete.Add(this, &StartAnimationWithVariations::OnLoopComplete);
}

void StartAnimationWithVariations::OnLoopComplete() {
    // Calls the figure directly rather than Play, so the speed set on entry stays as it is.
    if (states && zorbel) zorbel->PlayAnimation(GetAnimation(*states), loop, false, 0);
}

void StartAnimationWithVariations::OnStateExit(Animator& states) {
    StartAnimation::OnStateExit(states);
    // Left in place, the handler would start this state's animations during the next one.
    if (zorbel) zorbel->OnAnimationLoopComplete.Remove(this, &StartAnimationWithVariations::OnLoopComplete);
}

void StartAnimationWithVariations::VariantAnimations::Describe(Fields& fields) {
    fields("index", index);
    fields("variants", variants);
    fields("chanceToPlayVariant", chanceToPlayVariant);
    fields("canRunSequentialVariants", canRunSequentialVariants);
    fields("maxRunsWithoutVariant", maxRunsWithoutVariant);
}

void StartAnimationWithVariations::Describe(Fields& fields) {
    StartAnimation::Describe(fields);
    fields("variantAnimationsList", variantAnimationsList);
}

// ---- Antics ----

void StartAnticAnimation::OnStateEnter(Animator& states) {
    const Clip* clip = states.Find(state);
    Play(states, antics.at(std::size_t(Random(int(antics.size())))), clip && clip->loops);
    ForgetPoints(states);
}

void StartAnticAnimation::Describe(Fields& fields) {
    ZorbelStateBehaviour::Describe(fields);
    fields("antics", antics).Required();
}

// ---- From pose to pose ----

void StartSwapAnimation::OnStateEnter(Animator& states) {
    // By the example in the header, pose 0 leads through Level_thumbs_up to pose 1, which is
    // stored, so the next entry leads back to 0. Each pose needs at least one way.
    const auto& ways = swapAnimationProvider.at(std::size_t(states.GetInteger(trackedParameter)));
    auto [pose, animation] = *std::next(ways.begin(), Random(int(ways.size())));
    states.SetInteger(trackedParameter, pose);
    states.SetBool(conditionParameter, false);
    Play(states, animation, loop);
}

void StartSwapAnimation::Describe(Fields& fields) {
    ZorbelStateBehaviour::Describe(fields);
    fields("swapAnimationProvider", swapAnimationProvider).Required();
    fields("trackedParameter", trackedParameter).Required();
    fields("conditionParameter", conditionParameter).Required();
    fields("loop", loop);
}
