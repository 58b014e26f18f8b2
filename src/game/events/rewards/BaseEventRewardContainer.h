#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/RewardView.h"
#include "game/records/RewardPayout.h"

// Shows up to twelve payouts in rows of nearly equal length, of which the last is the shortest.
class BaseEventRewardContainer : public Component {
public:
    void Setup(const std::vector<RewardPayout>& payouts);
    void ShowRewards() { Object().SetActive(true); }
    void HideRewards() { Object().SetActive(false); }
    void Describe(Fields& fields) override;

    static std::vector<int> RowsFor(int rewards, int mostInRow);  // the length of each

private:
    Ref<SceneObject> contentRoot;
    Template<SceneObject> rowTemplate;
    Template<RewardView> rewardTemplate;
    int maxRewardsPerRow = 3;
};

// A chest that shows its contents in a bubble while it is pressed.
class BaseRewardChest : public Component {
public:
    void Setup(const std::string& picture, const std::vector<RewardPayout>& payouts);
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void OnInspectPressed() { rewardTooltip->ShowRewards(); }
    Ref<Image> chest;
    Ref<BaseEventRewardContainer> rewardTooltip;
};
