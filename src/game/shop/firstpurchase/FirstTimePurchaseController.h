#pragma once
#include "FirstPurchaseBonusSettingsModel.h"
#include "IBonusKitchen.h"
#include "game/menu/services/IHomeListener.h"
#include "game/shop/catalogue/IFirstPurchaseBonus.h"

class AbstractPopupController;
class GlobalRemoteSettingsProvider;
class Player;
struct FirstPurchaseBonusDataModel;

// Promises a piece of kitchen for the first purchase, for some days from when the player first reads of it.  What
// counts is when he taps the price; the piece is handed out when he is next at home.
class FirstTimePurchaseController : public IFirstPurchaseBonus, public IHomeListener {
public:
    FirstTimePurchaseController(Player& player, GlobalRemoteSettingsProvider& settings)
        : player(player),
          settings(settings) {}
    Ref<IBonusKitchen> kitchen;                                 // until there is one, nothing is promised
    std::function<bool()> tryReturnHome = [] { return true; };  // from the side map; false: not yet there
    const FirstPurchaseBonusSettingsModel& Config() const override { return config; }

    Task<> Init() override;
    void RefreshSettings();

    bool CanDisplayOffer() const override;
    std::string ItemId() const override { return config.itemId; }
    std::optional<int> SecondsLeft() const override;
    std::string ItemName() const { return kitchen ? kitchen->NameOf(config.itemId) : ""; }

    bool IsAnnouncementDue() const;  // false: the player knows, or there is nothing to tell
    void MarkAnnounced();
    void Activate();          // its time runs from here
    void OnTryingPurchase();  // who pays slowly, or waits for a parent, keeps what was promised at the tap
    void OnItemRedeemed();
    void OnPurchaseShown();
    void ClaimBonusItem();  // at home, whenever it may be due: it comes when nothing keeps the player busy
    void OnBootFlowComplete() override { ClaimBonusItem(); }
    void UpdateInMenu() override;
    void DebugReset(bool setTo20sRemaining);

private:
    bool IsTimeLimited() const { return config.offerExpiresAfterSeconds >= 0; }
    bool IsBonusDue() const;
    Ref<AbstractPopupController> HandOverBonus();
    void OnPopupClosed(Ref<AbstractPopupController> closed);
    Ref<FirstPurchaseBonusDataModel> Data() const;
    void Save(const char* reason = "First Purchase Bonus") const;

    Player& player;
    GlobalRemoteSettingsProvider& settings;
    FirstPurchaseBonusSettingsModel config;
    bool isPromised = false;
    bool isOnTheWayToKitchen = false;
    Routine handingOver;
};
