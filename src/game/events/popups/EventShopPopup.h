#pragma once
#include "EventPopup.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "game/events/IEventShop.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

// An offer of an event's shop.  Its button says what it costs.
class EventShopItem : public Component {
public:
    Event<> Wanted;
    void Setup(const IEventShop::Offer& offer, bool isInStock);
    void Refuse(const std::string& reason);  // says for a moment why nothing was bought
    Ref<SceneObject> Goods() const { return &goods->Object(); }
    void PlayAttractButtonAnimation() { buttonAnimator->Play("ButtonAttract"); }
    void Describe(Fields& fields) override;

private:
    void OnBuyButtonPressed() { Wanted.Raise(); }
    Ref<Image> goods;
    Ref<Label> quantity, price, refusal;
    Ref<SceneObject> outOfStockRibbon;
    Ref<Animator> buttonAnimator;
};

// The shop of an event that is an IEventShop.  It follows the stock, and stays open until what was bought has arrived.
class EventShopPopup : public PopupOf<SharedEvent> {
public:
    void Update(float seconds) override;
    void OnCloseButtonPressed() override;
    void Escape() override { OnCloseButtonPressed(); }
    void Describe(Fields& fields) override;

protected:
    bool IsOver() const override { return !event || !Shop().IsShopOpen(); }
    bool TakesPresses() const { return event && !isBusy && !IsClosing(); }
    virtual void OnNoAdShown() {}  // though the player wanted to watch one

private:
    void Report() override {}
    void OnSetup() override;
    IEventShop& Shop() const { return dynamic_cast<IEventShop&>(*event); }
    int QuantityForAd() const;

    void ShowOffers();
    void FitPanel();
    void Buy(const IEventShop::Offer& offer, Ref<EventShopItem> item);
    void WatchAd() { (void)WatchAdAndEarn(); }
    Task<> WatchAdAndEarn();
    Routine Collect(int quantity, Ref<SceneObject> from);
    void OpenCoinStore();
    Routine AttractToButton();
    void PlayAttractButtonAnimation();

    struct Figures {
        std::optional<int> stock;
        int owned = 0, forAd = 0;
        bool operator==(const Figures&) const = default;
    };
    Figures PresentFigures() const { return {Shop().Stock(), Shop().Owned(), QuantityForAd()}; }

    Figures shown;
    bool isBusy = false;  // an advert runs, or what was bought flies
    bool isAdShown = false;
    std::vector<Ref<EventShopItem>> items;
    PopupCoinBalance coinBalance;
    RandomNumberProvider random;
    Template<EventShopItem> offerTemplate;
    Ref<SceneObject> panel, offers, stock, adOffer;
    float fullHeight = 0, roomForAd = 0;  // of the panel
    Routine resizing;
    Ref<Image> balanceImage;
    Ref<Label> balance, stockText, adText, adQuantity;
    Ref<TimerLabel> restockTime;
    Ref<class Animator> stockAnimator, adAnimator, coinStoreAnimator;
    std::string stockKey, restockKey, outOfStockKey, adKey;  // of the event
    std::string coinStoreContext;                            // for analytics
    float intervalBetweenButtonAttractAnimations = 4;
};
