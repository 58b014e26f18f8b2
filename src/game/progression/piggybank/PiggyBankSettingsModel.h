/*
 * Holds the piggy banks from the game's settings. Once they are read it sorts them by type, and it
 * can list the product ids of their tiers and report banks that are faulty or share an id.
 */
#pragma once
#include "PiggyBankData.h"
#include "game/shop/purchases/ISellsProducts.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct PiggyBankSettingsModel : GameSettingsDataModel, ISellsProducts {
    static constexpr auto key = "qj.piggy-bank-settings-model.v1";
    static constexpr SettingsStamp stamp = SettingsStamp::AlsoWhenStored;
    std::vector<PiggyBankData> PiggyBanks;  // the always-on ones first, in reverse order of the data

    void OnPostDeserialisation() override {
        auto isAlwaysOn = [](const PiggyBankData& bank) { return bank.PiggyBankType == PiggyBankType::eAlwaysOn; };
        // The partition returns the range of the other banks, whose begin is where the reversal
        // stops. With A for always-on, the data A1, T1, A2, T2 becomes A1, A2, T1, T2 and then A2,
        // A1, T1, T2. A second run would turn the always-on ones round again.
        std::reverse(PiggyBanks.begin(), std::ranges::stable_partition(PiggyBanks, isAlwaysOn).begin());
    }
    std::vector<std::string> PurchaseIds() const override {
        std::vector<std::string> ids;
        // A product that several tiers share is listed once for each of them.
        for (const PiggyBankData& bank : PiggyBanks)
            for (const PiggyBankTierData& tier : bank.PiggyBankTiers) ids.push_back(tier.PlatformPurchaseID());
        return ids;
    }
    std::vector<std::string> Check() const override {
        std::vector<std::string> complaints;
        std::set<std::string> ids;
        for (const PiggyBankData& bank : PiggyBanks) {
            // The first bank with an id keeps it. A later one is reported for the id alone,
            // without asking for its other faults.
            const std::string fault = ids.insert(bank.PiggyBankEventId).second ? bank.Fault() : "another's id";
            if (!fault.empty()) complaints.push_back("The piggy bank \"" + bank.PiggyBankEventId + "\" has " + fault);
        }
        return complaints;
    }
    void Describe(Fields& fields) override { fields("PiggyBanks", PiggyBanks); }
};
