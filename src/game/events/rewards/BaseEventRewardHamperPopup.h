#pragma once
#include "EventPrize.h"
#include "engine/Template.h"
#include "game/economy/hampers/RewardHamperPopup.h"

// How an event presents one of its rewards.
struct EventRewardLook {
    std::string title, background;  // words, and a picture by its name; either may be empty
    std::string hamper;             // Events/Hampers/<hamper>/RewardHamper, here or in a pack
    RewardType type = RewardType::eAny;
    std::string adPlacement = {};
    std::string context = {};  // for analytics
    int position = 0, trophies = 0;
};

// Presents a claimable prize of an event in a hamper.  The tap that opens it claims the prize.
class BaseEventRewardHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BaseEventRewardHamperPopup",
                          AnimatedTextPopupPath = "Prefabs/UI/Popups/BaseEventRewardHamperPopupWithAnimatedText";
    BaseEventRewardHamperPopup() : RewardHamperPopup({}) {}

    void Setup(Ref<SharedEvent> shown, const EventPrize& prize, EventRewardLook look);
    void Setup(Ref<SharedEvent> shown, const std::string& rewardId, EventRewardLook shownAs) {
        Setup(shown, EventPrize::RewardOf(shown, rewardId), std::move(shownAs));
    }
    void Describe(Fields& fields) override;

private:
    Ref<Hamper> MakeHamper(const std::string& name);
    void PrepareHamper() override { hamper = MakeHamper(""); }  // of a reward that had to wait in the depot
    void OnOpened() override;
    void OnCollected() override;

    Ref<SharedEvent> event;
    EventRewardLook look;
    Ref<SceneObject> hamperRoot;
    Ref<Label> title;
    Ref<Image> background;
    Template<Hamper> fallbackHamper;
    std::string titleAnimation;  // moves the title away from many rewards; mostly empty
};
