#pragma once
#include "CollectShopData.h"
#include "game/events/SharedEvent.h"
#include "game/menu/services/ICollectShopEvent.h"

// Some cubes carry a sticker, and whoever wins the level keeps those that were collected.  They buy what lies in the
// event's shop; once it is empty, a hamper follows, and the event is completed.  The event itself sells and pays.
class CollectShopEvent : public SharedEvent, public ICollectShopEvent {
public:
    static constexpr auto TypeAndVersion = "vantrel.events.collect-shop.event.qj.v1.3", EventName = "CollectShopEvent",
                          ViewType = "collect-shop-view-v2";
    using SharedEvent::SharedEvent;

    GMCEventType EventType() const override { return GMCEventType::CollectShopEvent; }
    EventKeys Keys() const override;
    std::vector<MedallionFace> Medallion() override;
    bool IsVisible() const override { return HasReachedVisibilityLevel() && !HasCompleted(); }
    void AddUserProperties(Json& properties) const override;
    void AddToLevelReport(LevelReport& report) const override;
    Reached ReachedForAnalytics() const override;
    std::vector<std::string> Complaints() const override;

    // ---- The shop ----
    const CollectShopData& EventData() const { return data; }
    const ShopItemPack& GetShopItemPack() const;  // without items while the player's level is below all packs
    int GetCurrentCurrency() const { return Saved().CurrencyBalance; }
    bool IsPurchased(const CollectShopItemData& item) const;
    int NumberOfPurchasedItems() const;
    int NumberOfItemsPlayerCanPurchase() const;  // with the stickers that home has shown, the cheapest first
    float GetNormalisedProgress() const;
    bool HandlePurchaseOfShopItem(const CollectShopItemData& item);  // pays and saves; false: nothing has changed
    Event<> OnShopItemPurchased;
    void OpenShop(const std::string& context);  // or what stands before or after it

    // ---- What levels bring ----
    int CollectedCurrency = 0;  // since home last showed it flying
    bool CanTrackObjectives() const;
    std::vector<BoardObjective> ObjectivesOnBoard() const override;
    void SubmitObjectiveProgress(int progress) override;
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    std::string TextWithSticker(std::string_view key) const;  // "{sticker}" in it is the picture
    std::string GetCollectibleSprite() const override { return Picture("CurrencyIconImageRel"); }
    void DoubleCollectedCurrency();  // for an advert

    // ---- For the home screen's steps ----
    bool HasIntroToShow() const override;
    void CheckIfShouldShowIntroPopup() override;
    bool CanDoubleCurrency() const override;
    void TryShowDoubleCurrencyPopup() override;
    bool IsShowingPopup() const override { return HasOpenPopup() || !presenting.IsEnded(); }

    // ---- For testers ----
    void ChangeCurrency(int change);
    void ResetStickers();
    void ResetPurchasedItems();
    // While that screen is there, the event has other stickers and purchases than the player's, and saves none of them.
    void MakeUpStickersFor(AbstractPopupController& screen);

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    // A later version may sell more: it opens again for that, and gives no second hamper.
    bool HasCompleted() const override { return Saved().EventCompletedByPlayer && HasBoughtAll(); }
    bool CanStart() const;
    bool IsEndedOrCompleted() const { return IsEventEnded() || HasCompleted(); }
    bool IsOpenAgain() const { return !IsEndedOrCompleted(); }
    bool IsFarewellSeen() const;
    bool HasBoughtAll() const;
    bool HasEarnedHamper() const;  // and has yet to open it
    bool HasNews(bool wasNoticeShown) const { return !HasFailedToPay && (HasEarnedHamper() || !wasNoticeShown); }

    void OpenIntro(const std::string& context);
    void OpenEndPopup(const std::string& context);
    Task<> PresentFinalReward();
    void Save(const char* reason) const;
    void TakeUpClaims() override;
    void NotePurchase(const CollectShopItemData& item);
    void NoteFinalReward();

    CollectShopEventSaveData& Saved() const;
    std::unique_ptr<CollectShopEventSaveData> madeUp;  // counts in place of what is saved ...
    Ref<AbstractPopupController> madeUpFor;            // ... while this is there
    CollectShopData data;
    Task<> presenting;  // the last hamper, and what follows it
};
