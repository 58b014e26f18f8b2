/*
 * Turns the state of the running bank into user properties, read afresh on each call.
 */
#pragma once
#include "PiggyBankEventController.h"
#include "game/framework/signals/IUserPropertyProvider.h"

// What analytics know of the piggy bank.
struct PiggyBankUserProperties : IUserPropertyProvider {
    explicit PiggyBankUserProperties(const PiggyBankEventController& bank) : bank(bank) {}
    Json GetUserProperties() const override {
        // Without a bank the object is empty: piggy_bank_active is left out, not sent as false.
        if (!bank.IsActive()) return Json::object();
        // The controller counts tiers from zero, so the first one is reported as 1.
        return {{"piggy_bank_active", true},
                {"piggy_tier", bank.GetCurrentTier() + 1},
                {"piggy_capacity_min", bank.GetMinCoinsToPurchase()},
                {"piggy_capacity_max", bank.GetMaxCapacity()},
                {"coins_in_piggy", bank.GetCurrentCoins()}};
    }
    const PiggyBankEventController& bank;
};
