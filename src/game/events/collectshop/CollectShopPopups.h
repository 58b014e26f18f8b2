#pragma once
#include "CollectShopItem.h"
#include "game/events/popups/EventPopup.h"
#include "game/events/rewards/BaseEventRewardContainer.h"
#include "game/framework/widgets/GoalBar.h"

// The shop: the player's stickers, the shelves, and the hamper for whoever empties them.
class CollectShopEventPopup : public PopupOf<CollectShopEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CollectShopEventPopup";
    void InitWithSpoofData() override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    bool IsOver() const override { return !event || !event->IsInState(EventStates::Active); }
    void AddItem(const CollectShopItemData& item, SceneObject& shelf);
    void Buy(Ref<CollectShopItem> item);
    void UpdateVisuals();
    void OnProgressShown(int bought);
    void ShowRewards() { rewardTooltip->ShowRewards(); }

    Template<CollectShopItem> shopItemTemplate;
    std::vector<Ref<SceneObject>> shopItemsContainers;  // the shelves, from the top
    Ref<Label> stickerAmountLabel;
    Ref<GoalBar> starsProgressBar;
    Ref<BaseEventRewardContainer> rewardTooltip;
    bool isProgressBarAnimating = false;
};

// An item costs more than the player has.  It leads into the next level, or back to the shop.
class CollectShopNotEnoughStickersPopup : public PopupOf<CollectShopEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CollectEvent_NotEnoughStickersPopup";
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    void PressedPlay();
    void Report() override {}
    Ref<Label> description;
    bool isPlayWanted = false;
};

// Doubles what the last level has brought, for an advert.
class CollectShopEventDoubleCurrencyPopup : public PopupOf<CollectShopEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CollectShopEventDoubleCurrencyPopup";
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    Task<> WatchAd();
    void ShowDoubled();
    void Report() override;

    std::vector<Ref<SceneObject>> normalStateObjects, doubledStateObjects;
    Ref<Label> currencyAmount, currencyDoubledAmount, adButtonText;
    int bonusCurrency = 0;
    bool isWatching = false, isDoubled = false;
};
