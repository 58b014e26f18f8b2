#pragma once
#include "engine/Animator.h"
#include "game/menu/services/IDishCeremony.h"

class IHomeMascot;

// Plays the ceremony of the daily event's dish; its clips call the private operations.  However a ceremony ends, by its
// clip, by a skip or by a change of backdrop, it ends once, and a completed dish has been paid for by then.
class EnvironmentDishController : public Component, public IDishCeremony {
public:
    SceneObject& DailyDishParent() const override { return *seasonalDailyDish; }
    void StartDailyEventDish(bool didComplete) override;
    void SkipDish() override;

    void Started() override;
    void Disabled() override { CeremonyEnd(); }
    void Describe(Fields& fields) override;

private:
    struct AnimationStages {  // names of the mascot's animations
        std::string InitialAnim, IdleAnim, OutAnimation;
        void Describe(Fields& fields);
    };
    enum class Skipping { Closed, Early, Late };
    struct Ceremony {
        bool didComplete;
        bool hasRewarded = false, confettiAudioPlayed = false, queueSkip = false;
        Skipping skipping = Skipping::Closed;
    };

    void AwardReward();
    void CeremonyEnd();
    void CanEarlySkipFromHere() { SetSkipping(Skipping::Early); }
    void CanSkipFromHere() { SetSkipping(Skipping::Late); }
    void CanNoLongerSkip() { SetSkipping(Skipping::Closed); }
    void SetSkipping(Skipping skipping);

    void PlayZorbelLookingDownPositiveWithClaps(int claps);
    void PlayZorbelLookingDownNegative();
    void PlayStage(const std::vector<AnimationStages>& stages, int idleRounds) const;
    void QueueArmsCrossing();
    void PlayJudgementDialogForSeconds(float seconds);
    void PlayServingDialogueForSeconds(float seconds);
    void ZoomIn();
    void ZoomOut();
    void SpeechFadeOut();
    Ref<IHomeMascot> Mascot() const;  // empty outside a ceremony

    void PlayDishAppearedAudio();
    void PlayConfettiAudioIfNotYetPlayed();
    void ShowPlayButtonHUD() { SetPlayButtonHidden(false); }
    void HidePlayButtonHUD() { SetPlayButtonHidden(ceremony.has_value()); }
    void SetPlayButtonHidden(bool isHidden);

    Ref<Animator> animator;
    Ref<SceneObject> seasonalDailyDish, seasonalFeaturedDish;
    std::string positiveAnimationName = "Positive", negativeAnimationName = "Negative";
    std::string skipDishAnimationName = "Skip", skipDishEarlyAnimationName = "SkipEarly";
    std::vector<AnimationStages> positiveAnimationStages, negativeAnimationStages;
    std::optional<Ceremony> ceremony;
    bool isPlayButtonHidden = false;
};
