#pragma once
#include "WinStreakEventController.h"
#include "WinStreakThermometer.h"
#include "engine/Template.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/RewardView.h"

// A state of the streak in its popup: the boosts that it gives.  They move in the one that the player has reached.
class WinStreakBoostUI : public Component {
public:
    void Setup(const std::vector<SegmentedBoostData>& boosts, int streak);
    void SetReached(bool isReached);
    void Describe(Fields& fields) override;

private:
    struct Look {
        Ref<Image> still;
        Ref<SceneObject> animated;
    };
    void AddAnimatedLook(Ref<Image> still, const std::string& animatedId);

    std::vector<Look> looks;
    Ref<SceneObject> boosts;
    Ref<Image> flame;  // of the state, where there isn't one already
    Template<RewardView> boostTemplate;
};

// Explains the win streak.  If it has changed since the player saw it last, it begins with that state and moves on.
class WinStreakPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/WinStreakPopup";
    static void Open();

    void Setup(const std::vector<SegmentedBoostData>& boosts, int streak);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void MoveTo(int streak);
    void MoveToPresentState();
    void MarkReached(int streak);
    void PlayButtonPressed();

    std::vector<Ref<WinStreakBoostUI>> winStreakStates;
    Ref<WinStreakThermometer> thermometer;
    Ref<Label> message;
};
