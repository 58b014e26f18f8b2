/*
 * Lays out payouts in a bubble and shows it above its surroundings until a touch ends. Setup
 * builds the rows and must come before ShowRewards, which stays hidden without any. The adjustable
 * kind also shifts bubble and arrow by the width that Setup has found, and a chest opens its
 * bubble when it is inspected.
 */
#include "BaseEventRewardContainer.h"

#include "engine/Engine.h"
#include "game/events/popups/EventPicture.h"

static constexpr int mostRewards = 12;
static constexpr float shortTap = 0.4f;  // seconds

// A full grid if there is one that is not higher than wide.  Else the last two rows share what is left.
std::vector<int> BaseEventRewardContainer::RowsFor(int rewards, int mostInRow) {
    // With at most 3 in a row, 4 become 2 and 2, and 6 become 3 and 3. 10 would fit in rows of 2,
    // but five rows are higher than wide, so they are divided below.
    for (int inRow = mostInRow; inRow > 1; --inRow)
        if (rewards % inRow == 0 && inRow >= rewards / inRow) return std::vector<int>(rewards / inRow, inRow);
    std::vector<int> rows(rewards / mostInRow, mostInRow);
    if (const int rest = rewards % mostInRow; rest > 0) rows.push_back(rest);
    if (rows.size() < 2) return rows;
    // The row before the last is still full here. 7 begin as 3, 3, 1; the last two share 4, which
    // gives 3, 2, 2.
    const int lastTwo = rows.back() + mostInRow;
    rows[rows.size() - 2] = lastTwo - lastTwo / 2;
    rows.back() = lastTwo / 2;
    return rows;
}

void BaseEventRewardContainer::Setup(const std::vector<RewardPayout>& payouts) {
    for (const auto& row : contentRoot->Children()) row->Destroy();
    auto next = payouts.begin();
    const std::vector<int> rows = RowsFor(std::min(int(payouts.size()), mostRewards), maxRewardsPerRow);
    rewardsPerRow = rows.empty() ? 0 : rows.front();
    for (int length : rows) {
        Ref<SceneObject> row = rowTemplate.Create(*contentRoot);
        // The lengths add up to the number of payouts, at most mostRewards, so next can't run past
        // the end.
        for (int i = 0; i < length; ++i, ++next) rewardTemplate.Create(*row)->Show(next->name, next->quantity);
    }
}

// A popup has an order among all that is drawn, and the bubble lies over the rest of it.
static int OrderAround(SceneObject& object) {
    // Starts at the parent, because the object's own order was set by the last ShowRewards and
    // would otherwise rise each time.
    SceneObject* above = object.Parent();
    while (above && !above->order) above = above->Parent();
    return above ? *above->order : 0;
}

void BaseEventRewardContainer::ShowRewards() {
    shownFor = 0;
    Object().order = OrderAround(Object()) + 1;
    Object().SetActive(rewardsPerRow > 0);
}

void BaseEventRewardContainer::Update(float seconds) {
    shownFor += seconds;
    // A finger lifted after 0.2 seconds leaves the bubble open, and one lifted after a second
    // hides it.
    for (const Touch& touch : Engine::Current().input.touches)
        if (touch.phase == TouchPhase::Ended && shownFor > shortTap) HideRewards();
}

void BaseEventRewardContainer::Describe(Fields& fields) {
    fields("contentRoot", contentRoot).Required();
    fields("rowTemplate", rowTemplate).Required();
    fields("rewardTemplate", rewardTemplate).Required();
    fields("maxRewardsPerRow", maxRewardsPerRow);
}

void AdjustableRewardContainer::Setup(const std::vector<RewardPayout>& payouts, float anchor) {
    // Must come first, as it sets rewardsPerRow, which the shift below needs.
    BaseEventRewardContainer::Setup(payouts);
    const float side = payouts.size() < 2 ? 0 : (MidAnchor - anchor) * 2;  // 1 at the left end, -1 at the right
    arrow->x = side * arrowOffset;
    Object().x = side * containerOffsetPerReward * float(rewardsPerRow);
}

void AdjustableRewardContainer::Describe(Fields& fields) {
    BaseEventRewardContainer::Describe(fields);
    fields("arrow", arrow).Required();
    fields("arrowOffset", arrowOffset);
    fields("containerOffsetPerReward", containerOffsetPerReward);
}

void BaseRewardChest::Setup(const Look& look, const std::vector<RewardPayout>& payouts) {
    ShowEventPicture(*chest, look.chest);
    ShowEventPicture(*tooltipArrow, look.tooltipArrow);
    ShowEventPicture(*tooltipPanel, look.tooltipPanel);
    // The chest knows only the base type, so no anchor is given and the arrow isn't moved.
    rewardTooltip->Setup(payouts);
}

void BaseRewardChest::Describe(Fields& fields) {
    fields("chest", chest).Required();
    fields("tooltipArrow", tooltipArrow).Required();
    fields("tooltipPanel", tooltipPanel).Required();
    fields("rewardTooltip", rewardTooltip).Required();
    fields.Operation("OnInspectPressed", &BaseRewardChest::OnInspectPressed).Required();
}
