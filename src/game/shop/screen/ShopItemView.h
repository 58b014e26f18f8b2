#pragma once
#include "PiggyBankFill.h"
#include "SpotlightPayout.h"
#include "engine/Template.h"
#include "game/framework/widgets/RewardView.h"
#include "game/settings/records/SaleItem.h"

class PreExtraPayout;
class Shop;

// One item in the shop's list: its price, its badges, and the payout that it shows largest.
class ShopItemView : public Component {
public:
    Event<const ShopItem&> OnPurchaseAction;  // its price was tapped
    void Init(ShopItem shopItem, Ref<Shop> fromShop);
    const ShopItem& Item() const { return item; }
    void RefreshIsNew(const std::vector<std::string>& seenBundles);
    void Describe(Fields& fields) override;

protected:
    virtual void Setup();
    ShopItem item;
    Ref<Shop> shop;
    Ref<SpotlightPayout> spotlight;

private:
    void PurchaseItem() { OnPurchaseAction.Raise(item); }
    void SetOptionalBanner();
    Ref<Label> price;
    Ref<SceneObject> optionalBanner, decoration, newView;
};

// With a name and further payouts.
class BundleItemView : public ShopItemView {
public:
    void Describe(Fields& fields) override;

protected:
    void Setup() override;

private:
    Ref<Label> bundleName;
    Ref<SceneObject> bonusPayouts, goldVariant;
    std::string goldStyle;  // of the spotlight's amount
    Template<RewardView> bonusPayout;
};

// On sale for a time, with the art that was downloaded for it.
class SaleItemView : public BundleItemView {
public:
    void Describe(Fields& fields) override;

protected:
    void Setup() override;

private:
    Ref<AnimatedTimerLabel> timeLeft;
    Ref<SceneObject> rosette, saleBanner;
    Ref<PreExtraPayout> preExtra;
    Ref<Label> rosetteText;
};

// The coins in it are its progress, too.
class PiggyBankItemView : public ShopItemView {
public:
    void Describe(Fields& fields) override;

protected:
    void Setup() override;

private:
    PiggyBankFill fill;
    Ref<SceneObject> fullLabel;
    Ref<Image> pig;
};
