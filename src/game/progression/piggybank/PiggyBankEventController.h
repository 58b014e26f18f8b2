#pragma once
#include "PiggyBankDataModel.h"
#include "PiggyBankSettingsModel.h"
#include "PiggyBankSkin.h"
#include "game/content/OTAFolders.h"
#include "game/menu/services/IHomeListener.h"
#include "game/progression/EventController.h"
#include "game/shop/catalogue/IPiggyBank.h"

class IAPManager;

// The piggy bank: won levels drop coins into it until it is full, and whoever buys it gets them all and a larger one.
// One bank runs at a time.  It ends when its last tier was bought, or when its time is over and the player has seen its
// last chance; then it never comes back.
class PiggyBankEventController : public EventController, public IPiggyBank, public IHomeListener {
public:
    struct Neighbours {
        IAPManager& purchases;
        std::function<bool()> hasNetwork;  // else there is none
        OTAContentManager& downloads;
    };
    PiggyBankEventController(const Surroundings& game, const Neighbours& neighbours)
        : EventController(game),
          neighbours(neighbours) {}

    // ---- The bank that runs ----
    bool IsActive() const override { return current.has_value(); }
    bool HasActivePiggyBankEvent() const override;
    const std::optional<PiggyBankData>& GetCurrentPiggyBankEvent() const { return current; }
    int GetCurrentTier() const { return Progress().CurrentTier; }  // beyond the last one if that repeats
    int GetCurrentCoins() const override { return Progress().CurrentCoinTotal; }
    int GetMaxCapacity() const override;
    int GetMinCoinsToPurchase() const;
    bool IsCurrentEventAlwaysOn() const { return current && current->PiggyBankType == PiggyBankType::eAlwaysOn; }
    std::optional<Duration> GetTimeRemainingInEvent() const override;

    // ---- What levels bring ----
    void LevelEntered(GameProgressionMode) override { ResetCollectedQuantityPreviousLevel(); }
    void LevelWon(GameProgressionMode mode) override;
    void LevelLost(GameProgressionMode) override { ResetCollectedQuantityPreviousLevel(); }
    void AddToLevelReport(LevelReport& report) const override;
    int GetLastAddedCoinAmount() const { return earnedInPreviousLevel; }  // also what did not fit in
    int CoinsNotSeenYet() const { return keptOfPreviousLevel; }           // they are in it, but home hasn't flown them
    void ResetCollectedQuantityPreviousLevel() { earnedInPreviousLevel = keptOfPreviousLevel = 0; }
    bool HasItemsToLose() const override { return CoinsAtStake() > 0; }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons& accepted) const override;

    // ---- Buying it ----
    std::optional<ShopItem> GetPiggyBankAsShopItem() const override;
    void OnItemRedeemed(const ShopItem& item);        // paid out and about to be saved, once for each transaction
    bool WasSoldFull() const { return wasSoldFull; }  // the last one, which is still to be smashed

    // ---- Its popup ----
    std::optional<PiggyBankPopupMode> DuePopup() const;  // that should open by itself
    void OnHomeIdle() override;
    void OnPopupShown(PiggyBankPopupMode mode) override;
    void OnLastChancePopupClosed() override;

    // ---- For testers ----
    const PiggyBankSettingsModel& GetCurrentSettings() const { return settings; }
    void AddDebugCoins(int coins);
    void DebugUpdatePiggyBankTier(int steps);
    void DebugForcePiggyBankActive(const std::string& id);

private:
    void UpdateSettings() override;
    void UpdateProgressModel() override;
    void Update() override;

    void TryFetchPiggyBankEvent();
    bool TryFetchCachedPiggyBankEvent();
    bool CanActivate(const PiggyBankData& bank) const;
    void Start(const PiggyBankData& bank);
    void UpdatePiggySkin();
    void EnterTier(int tier);
    void AdvanceToNextTier();
    void EndPiggyBankEvent();
    bool IsEnding() const;

    const PiggyBankTierData* GetCurrentPiggyBankTier() const;  // null: no bank runs
    int CapacityIncrease() const;
    int CoinsAtStake() const;
    PiggyBankDataModel& Progress() const { return *game.player.Model<PiggyBankDataModel>(); }
    void Save();

    const Neighbours neighbours;
    PiggyBankSettingsModel settings;
    OTAFolders artFolders{neighbours.downloads, "Piggy Bank Event", "Piggy Bank Event item"};
    std::optional<PiggyBankData> current;
    PiggyBankSkin skin;
    bool wasForSale = false, wasSoldFull = false;
    std::string shownLastChance;  // the id of the bank
    int earnedInPreviousLevel = 0, keptOfPreviousLevel = 0;
};
