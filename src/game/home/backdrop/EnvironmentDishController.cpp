/*
 * Runs the ceremony in which the mascot judges the daily dish. StartDailyEventDish() creates the
 * `ceremony` state and starts a clip, and the clip then calls the operations listed in Describe()
 * to move the mascot, play sounds, open and close the time for skipping, pay the reward and
 * finish. Nearly all of them look at `ceremony` first, so a call that arrives after the end does
 * nothing. A skip, the clip's own end and the disabling of the component all meet in
 * CeremonyEnd().
 */
#include "EnvironmentDishController.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/home/HomeScreen.h"

void EnvironmentDishController::Started() {
    if (seasonalFeaturedDish) HomeServices::Current().addFeaturedDishObject(*seasonalFeaturedDish);
}

void EnvironmentDishController::StartDailyEventDish(bool didComplete) {
    // A fresh Ceremony clears the flags for reward, confetti and queued skip, and skipping starts
    // out closed until the clip opens it.
    ceremony = Ceremony{didComplete};
    animator->Play(didComplete ? positiveAnimationName : negativeAnimationName);
}

void EnvironmentDishController::AwardReward() {
    // The order of the tests matters: `hasRewarded` is set only for a completed dish, and the
    // exchange lets the first call through and stops later ones. The clip may thus pay at a moment
    // of its own choosing, and CeremonyEnd() can still call this without paying twice.
    if (!ceremony || !ceremony->didComplete || std::exchange(ceremony->hasRewarded, true)) return;
    if (auto event = HomeServices::Current().dailyDish) event->AwardReward();
}

void EnvironmentDishController::CeremonyEnd() {
    // Has to come before the state is emptied, because AwardReward() does nothing without a
    // ceremony.
    AwardReward();
    // Empties the state and learns in the same step whether there was one. Anything that leads
    // back here from the calls below, such as Disabled(), then finds no ceremony and returns.
    if (!std::exchange(ceremony, std::nullopt)) return;
    ShowPlayButtonHUD();
    if (auto event = HomeServices::Current().dailyDish) event->OnEventEndCeremonyComplete();
}

// ---- Skipping ----

void EnvironmentDishController::SkipDish() {
    if (!ceremony) return;
    // A press that comes too early is kept: when the clip opens the time for skipping,
    // SetSkipping() calls this method again and the skip goes through.
    ceremony->queueSkip = true;
    if (ceremony->skipping == Skipping::Closed) return;
    animator->CrossFade(ceremony->skipping == Skipping::Early ? skipDishEarlyAnimationName : skipDishAnimationName,
                        0.1f);
    // Both go through Mascot(), which is empty once the ceremony is over, so they must precede
    // CeremonyEnd().
    SpeechFadeOut();
    ZoomOut();
    CeremonyEnd();
}

void EnvironmentDishController::SetSkipping(Skipping skipping) {
    if (!ceremony) return;
    ceremony->skipping = skipping;
    // When the new value is Closed, SkipDish() returns before it changes the animation, so a
    // queued skip just goes on waiting.
    if (ceremony->queueSkip) SkipDish();
}

// ---- The mascot ----

Ref<IHomeMascot> EnvironmentDishController::Mascot() const {
    // This is what makes the mascot's operations do nothing outside a ceremony.
    return ceremony ? HomeServices::Current().mascot : nullptr;
}

void EnvironmentDishController::PlayZorbelLookingDownPositiveWithClaps(int claps) {
    if (ceremony && ceremony->didComplete) PlayStage(positiveAnimationStages, claps);
}

void EnvironmentDishController::PlayZorbelLookingDownNegative() {
    if (ceremony && !ceremony->didComplete) PlayStage(negativeAnimationStages, 1);
}

// Picks one stage at random and hands it over as a single sequence. With 3 idle rounds the names
// are initial, idle, idle, idle, out; with 0 or a negative number the idle part is left out.
void EnvironmentDishController::PlayStage(const std::vector<AnimationStages>& stages, int idleRounds) const {
    if (!Mascot() || stages.empty()) return;
    RandomNumberProvider random;
    AnimationStages stage = ListUtils::RandomElement(stages, random);
    std::vector<std::string> names = {stage.InitialAnim};
    names.insert(names.end(), std::max(idleRounds, 0), stage.IdleAnim);
    names.push_back(stage.OutAnimation);
    Mascot()->PlayAnimations(names);
}

void EnvironmentDishController::QueueArmsCrossing() {
    if (auto mascot = Mascot()) mascot->PlayAnimations({"Home_crossed_arms_ALL"});
}

void EnvironmentDishController::PlayJudgementDialogForSeconds(float seconds) {
    Ref<IDailyDish> event = HomeServices::Current().dailyDish;
    if (Mascot() && event) Mascot()->ShowDialogue(event->GetJudgementDialogueIdToPlay(), false, seconds);
}

void EnvironmentDishController::PlayServingDialogueForSeconds(float seconds) {
    Ref<IDailyDish> event = HomeServices::Current().dailyDish;
    // `ceremony` can be read without a test of its own, since Mascot() returns something only
    // while there is one.
    if (Mascot() && event) Mascot()->ShowDialogue(event->GetDialogueIdToPlay(ceremony->didComplete), false, seconds);
}

void EnvironmentDishController::ZoomIn() {
    if (auto mascot = Mascot()) mascot->ZoomIn();
}

void EnvironmentDishController::ZoomOut() {
    if (auto mascot = Mascot()) mascot->ZoomOut();
}

void EnvironmentDishController::SpeechFadeOut() {
    if (auto mascot = Mascot()) mascot->SpeechFadeOut();
}

// ---- Sounds, and the play button ----

void EnvironmentDishController::PlayDishAppearedAudio() {
    if (ceremony)
        Engine::Current().sounds.Play(ceremony->didComplete ? "ui/dailyEvent_success" : "ui/dailyEvent_failure");
}

void EnvironmentDishController::PlayConfettiAudioIfNotYetPlayed() {
    // Clips may call this repeatedly; the flag lives in the ceremony, so the next ceremony has its
    // sound again.
    if (ceremony && !std::exchange(ceremony->confettiAudioPlayed, true))
        Engine::Current().sounds.Play("ui/dailyEvent_success_confetti");
}

void EnvironmentDishController::SetPlayButtonHidden(bool isHidden) {
    // The new value is stored even if there is no home screen, and a repeated request plays
    // nothing. HidePlayButtonHUD() passes false outside a ceremony, so a late call from a clip
    // can't leave the button hidden.
    if (std::exchange(isPlayButtonHidden, isHidden) == isHidden || !HomeScreen::Current()) return;
    Animator& panel = HomeScreen::Current()->PlayButton().PlayButtonRootPanelAnimator();
    panel.SetBool("ShouldShowActivePlayButton", false);
    panel.Play(isHidden ? "FTUETapToSkipRepositionDown" : "FTUETapToSkipRepositionUp");
}

void EnvironmentDishController::AnimationStages::Describe(Fields& fields) {
    fields("InitialAnim", InitialAnim);
    fields("IdleAnim", IdleAnim);
    fields("OutAnimation", OutAnimation);
}

void EnvironmentDishController::Describe(Fields& fields) {
    using Self = EnvironmentDishController;
    fields("animator", animator).Required();
    fields("seasonalDailyDish", seasonalDailyDish).Required();
    fields("seasonalFeaturedDish", seasonalFeaturedDish);
    fields("positiveAnimationName", positiveAnimationName);
    fields("negativeAnimationName", negativeAnimationName);
    fields("skipDishAnimationName", skipDishAnimationName);
    fields("skipDishEarlyAnimationName", skipDishEarlyAnimationName);
    fields("positiveAnimationStages", positiveAnimationStages);
    fields("negativeAnimationStages", negativeAnimationStages);
    // The strings are what the clips call, so they must stay as they are when a method is renamed.
    fields.Operation("SkipDish", &Self::SkipDish);
    fields.Operation("AwardReward", &Self::AwardReward);
    fields.Operation("CeremonyEnd", &Self::CeremonyEnd);
    fields.Operation("CanEarlySkipFromHere", &Self::CanEarlySkipFromHere);
    // Shares its method with CanNoLongerSkip below, as either one sets the state to Closed.
    fields.Operation("CanNoLongerEarlySkip", &Self::CanNoLongerSkip);
    fields.Operation("CanSkipFromHere", &Self::CanSkipFromHere);
    fields.Operation("CanNoLongerSkip", &Self::CanNoLongerSkip);
    fields.Operation("PlayZorbelLookingDownPositiveWithClaps", &Self::PlayZorbelLookingDownPositiveWithClaps);
    fields.Operation("PlayZorbelLookingDownNegative", &Self::PlayZorbelLookingDownNegative);
    fields.Operation("QueueArmsCrossing", &Self::QueueArmsCrossing);
    fields.Operation("PlayJudgementDialogForSeconds", &Self::PlayJudgementDialogForSeconds);
    fields.Operation("PlayServingDialogueForSeconds", &Self::PlayServingDialogueForSeconds);
    fields.Operation("ZoomIn", &Self::ZoomIn);
    fields.Operation("ZoomOut", &Self::ZoomOut);
    fields.Operation("SpeechFadeOut", &Self::SpeechFadeOut);
    fields.Operation("PlayDishAppearedAudio", &Self::PlayDishAppearedAudio);
    fields.Operation("PlayConfettiAudioIfNotYetPlayed", &Self::PlayConfettiAudioIfNotYetPlayed);
    fields.Operation("ShowPlayButtonHUD", &Self::ShowPlayButtonHUD);
    fields.Operation("HidePlayButtonHUD", &Self::HidePlayButtonHUD);
}
