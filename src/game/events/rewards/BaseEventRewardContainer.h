#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/RewardView.h"
#include "game/records/RewardPayout.h"

// A bubble with up to twelve payouts in rows of nearly equal length, of which the last is the shortest.  It shows while
// the player holds what it belongs to; after a short tap it stays until the next one.
class BaseEventRewardContainer : public Component {
public:
    void Setup(const std::vector<RewardPayout>& payouts);
    void ShowRewards();  // unless there are none
    void HideRewards() { Object().SetActive(false); }
    void Created() override { HideRewards(); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

    static std::vector<int> RowsFor(int rewards, int mostInRow);  // the length of each

protected:
    int rewardsPerRow = 0;

private:
    Ref<SceneObject> contentRoot;
    Template<SceneObject> rowTemplate;
    Template<RewardView> rewardTemplate;
    int maxRewardsPerRow = 3;
    float shownFor = 0;  // seconds
};

// One whose arrow may point from its left or right end, so that it fits on the screen beside what it belongs to.
class AdjustableRewardContainer : public BaseEventRewardContainer {
public:
    static constexpr float LeftAnchor = 0, MidAnchor = 0.5, RightAnchor = 1;
    void Setup(const std::vector<RewardPayout>& payouts, float anchor);
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> arrow;
    float arrowOffset = 0, containerOffsetPerReward = 0;
};

// A chest that shows its contents in a bubble.
class BaseRewardChest : public Component {
public:
    struct Look {  // pictures by their names
        std::string chest, tooltipArrow, tooltipPanel;
    };
    void Setup(const Look& look, const std::vector<RewardPayout>& payouts);
    void Describe(Fields& fields) override;

private:
    void OnInspectPressed() { rewardTooltip->ShowRewards(); }
    Ref<Image> chest, tooltipArrow, tooltipPanel;
    Ref<BaseEventRewardContainer> rewardTooltip;
};
