#include "PlayerInMemory.h"

int InventoryInMemory::GetQuantity(const std::string& item) const {
    auto found = quantities.find(item);
    return found == quantities.end() ? 0 : found->second;
}

bool InventoryInMemory::TryTake(const std::string& item, int quantity) {
    if (quantity < 0 || GetQuantity(item) < quantity) return false;
    Add(item, -quantity);
    return true;
}

void InventoryInMemory::Add(const std::string& item, int quantity) {
    quantities[item] += quantity;
    OnItemChanged.Raise(item);
}

PlayerLivesMode LivesInMemory::GetLivesState() const {
    int count = inventory.GetQuantity("Heart");
    return count < 1 ? PlayerLivesMode::Empty : count < 5 ? PlayerLivesMode::BelowMax : PlayerLivesMode::AtSoftMax;
}

void LivesInMemory::ApplyLifeDeductionPromises() {
    if (!std::exchange(isPromised, false)) return;
    if (!inventory.TryTake("Heart", 1) || inventory.GetQuantity("Heart") == 0) inventory.Add("Heart", 5);
}

void ProgressInMemory::OnLevelWon(int wonLevel, int stars) {
    level = std::max(level, wonLevel + 1);
    inventory.Add("Star", stars);
}
