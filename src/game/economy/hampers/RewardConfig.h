#pragma once
#include "game/framework/widgets/RewardView.h"
#include "game/records/RewardPayout.h"

// One slot of a hamper (Frames/HamperSlot): a payout on a plate, padlocked while an ad has yet to unlock it.
class RewardConfig : public RewardView {
public:
    void Fill(const RewardPayout& payout, const std::string& ownPicture, bool isPadlocked);
    void PlayOnPadlock(const std::string& clip);  // does nothing on a slot without one
    void FadeOutBonusText();
    void FadeOut();
    void Describe(Fields& fields) override;

private:
    Ref<Animator> padlock;
    Ref<SceneObject> padlockGroup, bonusText, canvasGroup;
};

// Lowers the alpha of an object from 1 to 0, or raises it, at the pace of all fades of a hamper.
Routine FadeHamperPart(Ref<SceneObject> part, float to, float seconds = 0.25f);
