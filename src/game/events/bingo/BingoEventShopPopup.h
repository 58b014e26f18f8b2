#pragma once
#include "BingoEvent.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "game/events/popups/EventPopup.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

// Tickets for coins.
class BingoShopItem : public Component {
public:
    Event<> OnWanted;
    void Setup(const BingoEvent& event, const BingoShopItemData& offer);
    void ShowNotEnough(BingoEvent::Purchase reason);
    Ref<SceneObject> CurrencyImage() const { return &currencyImage->Object(); }
    void PlayAttractButtonAnimation() { buttonAnimator->Play("ButtonAttract"); }
    void Describe(Fields& fields) override;

private:
    void OnBuyButtonPressed() { OnWanted.Raise(); }
    Ref<Image> currencyImage;
    Ref<Label> quantity, price;
    Ref<SceneObject> outOfQuantityRibbon, notEnoughCoinsObj, notEnoughTokensObj;
    Ref<Animator> buttonAnimator;
};

// Sells tickets for coins, out of a stock that fills up once a day, and gives some for an advert.  Every way out of it
// leads back to the card.
class BingoEventShopPopup : public PopupOf<BingoEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BingoEventShopPopup";
    void Update(float seconds) override;
    void Show() override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    bool IsOver() const override { return !event || !event->IsShopOpen(); }
    void UpdateVisuals();
    void SetupShopItems();
    void Buy(int offer);
    void FlyTickets(const char* type, Ref<SceneObject> from, int quantity);
    void WatchAd();
    Task<> WatchAdAndEarn();
    void OpenCoinStore();
    Routine AttractToButton();

    bool closeLock = false;  // while an advert runs, or tickets fly
    std::vector<Ref<BingoShopItem>> items;
    PopupCoinBalance coinBalance;
    RandomNumberProvider random;
    Template<BingoShopItem> shopItemPrefab;
    Ref<SceneObject> shopItemsContainer, watchAdButton, currencyImage, stock;
    Ref<Label> currencyBalanceLabel, ticketsAvailableLabel, watchAdButtonLabel;
    Ref<TimerLabel> restockTimer;
    Ref<class Animator> availableTokensAnimator, watchAdButtonAnimator;
    float intervalBetweenButtonAttractAnimations = 4;
};
