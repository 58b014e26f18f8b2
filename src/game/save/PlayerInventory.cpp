#include "PlayerInventory.h"

#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/save/models/player/PlayerBehaviour.h"

static bool LogIfRefused(const IInventoryEngine::Result& result) {
    if (!result)
        for (const std::string& error : result.error()) Log(LogLevel::Error, error);
    return !result;
}

int PlayerInventory::GetBlockedQuantity(const std::string& item) const {
    auto found = itemBlocks.find(item);
    return found == itemBlocks.end() ? 0 : found->second;
}

bool PlayerInventory::TryTake(const std::string& item, int quantity) {
    if (!engine || quantity < 0 || GetQuantity(item) < quantity) return false;
    if (LogIfRefused(engine->TryRemoveItem(item, quantity))) return false;
    ChangeBlock(item, -quantity);
    Announce(item);
    if (item == "Coin") CheckForPotentialSpender();
    return true;
}

bool PlayerInventory::Add(const std::string& item, int quantity, bool addToCurrencyBlock) {
    if (!engine) return false;
    const std::int64_t before = GetQuantity(item);
    if (LogIfRefused(engine->TryAddItem(item, quantity))) return false;
    if (addToCurrencyBlock) ChangeBlock(item, GetQuantity(item) - before);  // less than asked at an item's maximum
    Announce(item);
    return true;
}

void PlayerInventory::AddItemToInventoryBlock(const std::string& item, int quantity) {
    ChangeBlock(item, quantity);
    Announce(item);
}

void PlayerInventory::SubtractItemFromInventoryBlock(const std::string& item, int quantity) {
    ChangeBlock(item, -std::int64_t(quantity));
    Announce(item);
}

void PlayerInventory::ChangeBlock(const std::string& item, std::int64_t change) {
    int& blocked = itemBlocks[item];
    blocked = int(std::clamp<std::int64_t>(blocked + change, 0, std::numeric_limits<int>::max()));
}

// Whoever has nearly run out of coins after the first day may well buy some.
void PlayerInventory::CheckForPotentialSpender() {
    Ref<PlayerBehaviour> behaviour = models.TryGet<PlayerBehaviour>();
    if (!behaviour || behaviour->PotentialSpender || behaviour->DaysSinceInstall() < 1) return;
    if (GetShownQuantity("Coin") > 99) return;
    behaviour->PotentialSpender = true;
    Fire(PotentialSpenderSignal{});
}
