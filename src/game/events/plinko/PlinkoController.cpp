/*
 * Runs a coin game as a cycle of states: the slots are filled, the coin swings, a paid drop hands
 * it to CoinFall, and after landing the reward is shown until it is claimed. Update drives both
 * the swing and the fall, while the state decides what the buttons may do. ResetGame opens each
 * round. Slots, rewards and pictures share one numbering, so the index from CoinFall serves for
 * all.
 */
#include "PlinkoController.h"

#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/Refs.h"
#include "game/framework/widgets/RewardView.h"
#include "game/save/Player.h"

static constexpr float pixelsOfSwing = 10;  // in each of its steps

void PlinkoController::Created() {
    priceText->text = std::to_string(dropCost);
    // ResetGame also sets Swinging and enables the drop button, so the two lines after it must
    // follow to hold the game in Filling.
    ResetGame();
    state = State::Filling;
    dropButton->isInteractable = false;
    for (const auto& picture : pictures) picture->Object().SetActive(false);
}

void PlinkoController::Enabled() {
    // Enabling the object again in a later state must not fill the slots anew and reset a round
    // that is under way.
    if (state == State::Filling) StartRoutine(FillSlots());
}

Routine PlinkoController::FillSlots() {
    // Runs to the shorter of the two lists. The pause follows the last picture too, so five slots
    // at 0.1 seconds take half a second before the coin swings.
    for (std::size_t i = 0; i < std::min(pictures.size(), rewards.size()); ++i) {
        pictures[i]->Object().SetActive(true);
        pictures[i]->Show(rewards[i].rewardType, rewards[i].rewardAmount);
        pictures[i]->SetTrigger("Appear");
        co_await Seconds(waitTime);
    }
    ResetGame();
}

void PlinkoController::ResetGame() {
    state = State::Swinging;
    // The old fall has to go, or Update would keep writing its place over the swinging coin. The
    // direction of the swing is not reset and carries over from the last round.
    fall.reset();
    coin->x = coinStartPosition.x;
    coin->y = coinStartPosition.y;
    coin->rotation = 0;
    swingTime = 0;
    dropButton->SetActive(true);
    dropButton->isInteractable = true;
    claimButton->SetActive(false);
    won->Object().SetActive(false);
}

// ---- The coin ----

void PlinkoController::Update(float seconds) {
    // Swings in fixed steps whatever the frame rate: at a step time of 0.05, a frame of 0.12
    // seconds gives two swings and leaves 0.02. The step time must be above 0 for the loop to end.
    if (state == State::Swinging)
        for (swingTime += seconds; swingTime >= coinSpeedTime; swingTime -= coinSpeedTime) Swing();
    // The fall goes on after landing, so the coin can settle while the reward is shown.
    if (!fall) return;
    fall->Update(seconds);
    coin->x = fall->Place().x;
    coin->y = fall->Place().y;
    coin->rotation = fall->Rotation();
    // The slot stays set from now on, so it is the state that makes the steps below run once in a
    // round.
    if (state != State::Falling || !fall->Slot()) return;
    state = State::Landed;
    // The index fits because Field gives the number of rewards as the number of slots, which takes
    // at least one reward.
    const PlinkoReward& reward = rewards[std::size_t(*fall->Slot())];
    won->Object().SetActive(true);
    won->Show(reward.rewardType, reward.rewardAmount);
    won->SetTrigger("Appear");
    dropButton->SetActive(false);
    claimButton->SetActive(true);
}

void PlinkoController::Swing() {
    coin->x = std::nearbyint(coin->x);
    // While swingsLeft is true x grows, otherwise it shrinks. Turning takes a step of its own, and
    // a limit may be passed by less than one step: with a maximum of 100 the coin goes from 95 to
    // 105, stands still for one step, then returns to 95.
    const bool isAtEnd = swingsLeft ? coin->x >= float(maxXLimit) : coin->x <= float(minXLimit);
    if (isAtEnd)
        swingsLeft = !swingsLeft;
    else
        coin->x += swingsLeft ? pixelsOfSwing : -pixelsOfSwing;
}

// ---- Buttons ----

void PlinkoController::DropCoin() {
    // Tested before paying, so pressing again during the fall costs nothing.
    if (!CanDrop()) return;
    if (!Project().Player->Inventory.TryTake("Coin", dropCost))
        return Log(LogLevel::Warn,
                   "Player does not have enough gold. Here you should open the shop for in app purchase.");
    // Reached only once the price is paid; otherwise the coin keeps swinging. The fall starts
    // where the swing has brought the coin.
    state = State::Falling;
    dropButton->isInteractable = false;
    fall.emplace(Field(), Vec2(coin->x, coin->y));
}

// The first peg's width serves for all pegs, so there must be at least one and they should be of
// equal size.
CoinFall::Field PlinkoController::Field() const {
    CoinFall::Field found = {.size = {field->width, field->height},
                             .pegRadius = pegs.front()->width / 2,
                             .coinRadius = coin->width / 2,
                             .slots = int(rewards.size()),
                             .slotHeight = slotHeight};
    for (const auto& peg : pegs) found.pegs.emplace_back(peg->x, peg->y);
    return found;
}

void PlinkoController::ClaimReward() {
    const std::optional<int> slot = CollectedRewardIndex();
    if (!slot) return;
    const PlinkoReward& reward = rewards[std::size_t(*slot)];
    RewardPayoutCollectionHelper& payouts = *RewardServices::Current().payouts;
    const std::vector<RewardPayout> paid = {{reward.rewardType, reward.rewardAmount}};
    // A refusal leaves the game in Landed with the claim button showing, so the player can try
    // again.
    if (payouts.GrantPayouts(paid, RewardType::eMiniGame, "") == GrantResult::Refused) return;
    // Must come before ResetGame, which hides the reward whose position is used here.
    payouts.CollectPayouts(paid, {won->Object().Position()}, dropButton, nullptr);
    ResetGame();
}

void PlinkoController::Describe(Fields& fields) {
    fields("RewardSlots", rewards).Required();
    fields("rewardPictures", pictures).Required();
    fields("pegs", pegs).Required();
    fields("field", field).Required();
    fields("coin", coin).Required();
    fields("dropButton", dropButton).Required();
    fields("claimButton", claimButton).Required();
    fields("priceText", priceText).Required();
    fields("rewardIcon", won).Required();
    fields("coinStartPosition", coinStartPosition);
    fields("minXLimit", minXLimit);
    fields("maxXLimit", maxXLimit);
    fields("dropCost", dropCost);
    fields("coinSpeedTime", coinSpeedTime).Required();
    fields("waitTime", waitTime);
    fields("slotHeight", slotHeight);
    fields.Operation("DropCoin", &PlinkoController::DropCoin).Required();
    fields.Operation("ClaimReward", &PlinkoController::ClaimReward).Required();
}
