#include "BaseEventRewardContainer.h"

#include "engine/Engine.h"

static constexpr int mostRewards = 12;

// A full grid if there is one that is not higher than wide.  Else the last two rows share what is left.
std::vector<int> BaseEventRewardContainer::RowsFor(int rewards, int mostInRow) {
    for (int inRow = mostInRow; inRow > 1; --inRow)
        if (rewards % inRow == 0 && inRow >= rewards / inRow) return std::vector<int>(rewards / inRow, inRow);
    std::vector<int> rows(rewards / mostInRow, mostInRow);
    if (const int rest = rewards % mostInRow; rest > 0) rows.push_back(rest);
    if (rows.size() < 2) return rows;
    const int lastTwo = rows.back() + mostInRow;
    rows[rows.size() - 2] = lastTwo - lastTwo / 2;
    rows.back() = lastTwo / 2;
    return rows;
}

void BaseEventRewardContainer::Setup(const std::vector<RewardPayout>& payouts) {
    for (const auto& row : contentRoot->Children()) row->Destroy();
    auto next = payouts.begin();
    for (int length : RowsFor(std::min(int(payouts.size()), mostRewards), maxRewardsPerRow)) {
        Ref<SceneObject> row = rowTemplate.Create(*contentRoot);
        for (int i = 0; i < length; ++i, ++next) rewardTemplate.Create(*row)->Show(next->name, next->quantity);
    }
}

void BaseEventRewardContainer::Describe(Fields& fields) {
    fields("contentRoot", contentRoot).Required();
    fields("rowTemplate", rowTemplate).Required();
    fields("rewardTemplate", rewardTemplate).Required();
    fields("maxRewardsPerRow", maxRewardsPerRow);
}

void BaseRewardChest::Setup(const std::string& picture, const std::vector<RewardPayout>& payouts) {
    chest->picture = picture;
    rewardTooltip->Setup(payouts);
    rewardTooltip->HideRewards();
}

void BaseRewardChest::Update(float) {
    for (const Touch& touch : Engine::Current().input.touches)
        if (touch.phase == TouchPhase::Ended) rewardTooltip->HideRewards();
}

void BaseRewardChest::Describe(Fields& fields) {
    fields("chest", chest).Required();
    fields("rewardTooltip", rewardTooltip).Required();
    fields.Operation("OnInspectPressed", &BaseRewardChest::OnInspectPressed).Required();
}
