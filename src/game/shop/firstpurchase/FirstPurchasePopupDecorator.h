#pragma once
#include "FirstTimePurchaseController.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"

// Reminds the player of the bonus on a popup that sells something.  Whoever sees it has been told: its time runs, and
// may be over before that of the sale.
class FirstPurchasePopupDecorator : public Component {
public:
    void Created() override {
        bonus = LevelServices::Current().metaGame->TryGetFeature<FirstTimePurchaseController>();
        const bool isShown = bonus && bonus->CanDisplayOffer();
        popupDecorator->SetActive(isShown);
        if (!isShown) return;
        bonus->Activate();
        bonus->ShowTimeLeft(*timer, *timeLeft);
        IFirstPurchaseBonus::ShowPicture(assetImage, bonus->Config().offerAvatarImage);
        IFirstPurchaseBonus::ShowPicture(bannerBackgroundImage, bonus->Config().offerBannerImage);
    }
    void Update(float) override {
        if (bonus && bonus->SecondsLeft().value_or(1) < 1) popupDecorator->SetActive(false);
    }
    void Describe(Fields& fields) override {
        fields("popupDecorator", popupDecorator).Required();
        fields("assetImage", assetImage).Required();
        fields("bannerBackgroundImage", bannerBackgroundImage).Required();
        fields("timer", timer).Required();
        fields("timeLeft", timeLeft).Required();
    }

private:
    Ref<FirstTimePurchaseController> bonus;
    Ref<SceneObject> popupDecorator, timer;
    Ref<TimerLabel> timeLeft;
    Ref<Image> assetImage, bannerBackgroundImage;
};
