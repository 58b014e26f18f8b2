#pragma once
#include "game/save/IPlayerInventory.h"

// What a designer owns in a test run: enough of every boost, and it never gets less.
struct TestRunInventory : IPlayerInventory {
    int GetQuantity(const std::string&) const override { return 99; }
    int GetBlockedQuantity(const std::string&) const override { return 0; }
    GrantResult Grant(const std::vector<ItemQuantity>&, const std::string&, bool) override {
        return GrantResult::Granted;
    }
    bool TryExchange(const std::vector<ItemQuantity>&, const std::vector<ItemQuantity>&) override { return true; }
    void ForgetReceipts(const std::string&) override {}
    void AddItemToInventoryBlock(const std::string&, int) override {}
    void SubtractItemFromInventoryBlock(const std::string&, int) override {}
};
