#pragma once
#include "game/framework/time/TimerLabel.h"
#include "game/shop/catalogue/IFirstPurchaseBonus.h"

// Stands above the shop's list and promises what the first purchase brings.  It leaves when its time is up.
class FirstPurchaseShopBannerView : public Component {
public:
    static constexpr auto BannerPath = "Prefabs/UI/Shop/Banners/FirstTimePurchase_ShopBanner";
    void Setup(Ref<IFirstPurchaseBonus> firstPurchaseBonus);
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void DestroySelf() { Object().Destroy(); }
    Ref<IFirstPurchaseBonus> bonus;
    Ref<Image> gift, background;
    Ref<SceneObject> timer;
    Ref<AnimatedTimerLabel> timeLeft;
    bool isClosing = false;
};
