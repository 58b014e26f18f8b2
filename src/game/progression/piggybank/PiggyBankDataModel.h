#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "game/save/models/MergeRules.h"

// The coins saved in the piggy bank.  A merge keeps this device's bank, as far as either copy has come with it: a bank
// that was bought on another device is not for sale again.
struct PiggyBankDataModel : SaveDataModel<PiggyBankDataModel> {
    int CurrentTier = 0, CurrentCoinTotal = 0;
    bool HasInitialisedTier = false;
    std::int64_t LastUpdated = 0;
    std::string CachedPiggyBankId;  // of the event to which these values belong
    std::int64_t CachedPiggyBankEndTime = 0;
    std::vector<std::string> CompletedPiggyBanks;
    bool CanShowUpgradePopup = false, CanShowIntroPopup = false;
    std::int64_t TimeCanQueueNextFullPopup = 0;  // not stored
    int FullRemindersShownAtTier = 0;            // not stored

    void Describe(Fields& fields) override {
        fields("CurrentTier", CurrentTier);
        fields("CurrentCoinTotal", CurrentCoinTotal);
        fields("HasInitialisedTier", HasInitialisedTier);
        fields("LastUpdated", LastUpdated);
        fields("CachedPiggyBankId", CachedPiggyBankId);
        fields("CachedPiggyBankEndTime", CachedPiggyBankEndTime);
        fields("CompletedPiggyBanks", CompletedPiggyBanks);
        fields("CanShowUpgradePopup", CanShowUpgradePopup);
        fields("CanShowIntroPopup", CanShowIntroPopup);
    }

    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const PiggyBankDataModel& other) {
        const bool isSameBank = !CachedPiggyBankId.empty() && CachedPiggyBankId == other.CachedPiggyBankId;
        if (isSameBank)
            std::tie(CurrentTier, CurrentCoinTotal) = std::max(std::pair(CurrentTier, CurrentCoinTotal),
                                                               std::pair(other.CurrentTier, other.CurrentCoinTotal));
        return MergeResult::WithMerge();
    }
    void Reset() override { *this = {}; }
};
