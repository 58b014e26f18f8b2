/*
 * Keeps the player's lives as "Heart" items in the inventory, takes one when a promised deduction
 * is applied and lets lost ones grow back over time.
 */
#include "PlayerInMemory.h"

#include "game/framework/time/TimeUtils.h"

PlayerLivesMode LivesInMemory::GetLivesState() const {
    int count = inventory.GetQuantity("Heart");
    // 0 is Empty, 1 to 4 are BelowMax, and 5 or more are AtSoftMax.
    return count < 1 ? PlayerLivesMode::Empty : count < 5 ? PlayerLivesMode::BelowMax : PlayerLivesMode::AtSoftMax;
}

void LivesInMemory::ApplyLifeDeductionPromises() {
    // Clearing the promise here means that a second call takes no further life.
    if (!std::exchange(isPromised, false)) return;
    // Losing the last life refills to 5 at once, so the player is not left with none.
    if (!inventory.TryTake("Heart", 1) || inventory.GetQuantity("Heart") == 0) inventory.Add("Heart", 5);
    // A time other than 0 means that GrowBack is already running, and a second one would add lives
    // twice as fast.
    if (timeOfNextLife == 0) (void)GrowBack();
}

Task<> LivesInMemory::GrowBack() {
    static constexpr int secondsOfLife = 30 * 60;
    auto isFull = [this] { return GetLivesState() == PlayerLivesMode::AtSoftMax; };
    while (!isFull()) {
        timeOfNextLife = TimeUtils::GetUtcNow() + secondsOfLife;
        // Lives gained elsewhere end the wait early, hence the second check before one is added.
        co_await Until([&] { return isFull() || TimeUtils::GetUtcNow() >= timeOfNextLife; });
        if (!isFull()) inventory.Add("Heart", 1);
    }
    timeOfNextLife = 0;
}
