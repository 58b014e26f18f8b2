#pragma once
#include "SideMapEvent.h"
#include "engine/Template.h"
#include "game/events/popups/EventPopup.h"

// An offer of the side map's shop.  Its button says what the lives cost.
class SideMapShopItemView : public Component {
public:
    Event<> Wanted;
    void Setup(const SideMapEvent& event, int lives, const std::string& price, bool isInStock);
    void Refuse(const std::string& reason);  // says for a moment why nothing was bought
    SceneObject& LivesObject() const { return livesImage->Object(); }
    void PlayAttractButtonAnimation() { animator->Play("ButtonAttract"); }
    void Describe(Fields& fields) override;

private:
    void OnButtonPressed() { Wanted.Raise(); }
    Ref<Image> livesImage;
    Ref<Label> quantity, price, refusal, outOfStockText;
    Ref<SceneObject> outOfStockRibbon;
    Ref<Animator> animator;
};

// Sells lives for the side map: for coins as long as the stock lasts, and some for an advert.  It stays open until what
// was bought has arrived.
class SideMapEventShopPopup : public PopupOf<SideMapEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SideMapEventShopPopup";
    void OnCloseButtonPressed() override;
    void Escape() override { OnCloseButtonPressed(); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return "/SideMapShop"; }
    void OnSetup() override;
    bool HasAd() const;
    void ShowOffers();
    void Buy(SideMapShopItemData item, Ref<SideMapShopItemView> view);
    Task<> WatchAd();
    Routine Collect(int lives, Ref<SideMapShopItemView> view);
    void Attract();

    Ref<Label> balance, stockText, restockTime;
    Ref<Image> balanceImage;
    Ref<SceneObject> offers, stock;
    Ref<SideMapShopItemView> adOffer;
    Template<SideMapShopItemView> offerTemplate;
    std::vector<Ref<SideMapShopItemView>> views;
    bool isBusy = false;
    float secondsAtRest = 0;
};
