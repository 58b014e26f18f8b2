/*
 * Fills the popup from a prize: its title, the hamper for its medal and at most one reward item,
 * handed to the base class as shown only.
 */
#include "TimeAttackCompletePopup.h"

#include "engine/Widgets.h"

void TimeAttackCompletePopup::Setup(const IMiniGames::Prize& prize) {
    titleLabel->text = prize.titleKey;
    // The medal is an index: 0 takes the first hamper and 3 the fourth. at() throws when the list
    // has no such place.
    hamper = availableHampers.at(std::size_t(prize.medal)).Create(*hamperRoot);
    Reward reward = {.type = RewardType::eMiniGame};
    // Without a payout the reward is still presented, with no items.
    if (prize.payout) reward.items.push_back({prize.payout->itemId, prize.payout->quantity});
    Present(Offered{.base = reward, .isOnlyShown = true});
}

void TimeAttackCompletePopup::InitWithSpoofData() {
    ClaimButtonPressed.Add(this, [this] { RewardHamperPopup::OnCloseButtonPressed(); });  // no scene follows
    Setup({.medal = 3, .payout = ItemQuantity{"Coin", 300}, .titleKey = "Info[MiniGame_TrifleTime]"});
}

void TimeAttackCompletePopup::Describe(Fields& fields) {
    RewardHamperPopup::Describe(fields);
    fields("titleLabel", titleLabel).Required();
    fields("hamperRoot", hamperRoot).Required();
    fields("availableHampers", availableHampers).Required();
}
