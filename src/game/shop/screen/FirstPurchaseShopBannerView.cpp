/*
 * Fills the banner from the bonus's configuration once, then checks each frame whether its time is
 * up and plays the closing animation, whose end destroys it.
 */
#include "FirstPurchaseShopBannerView.h"

#include "engine/Animator.h"

void FirstPurchaseShopBannerView::Setup(Ref<IFirstPurchaseBonus> firstPurchaseBonus) {
    bonus = firstPurchaseBonus;
    IFirstPurchaseBonus::ShowPicture(gift, bonus->Config().offerAvatarImage);
    IFirstPurchaseBonus::ShowPicture(background, bonus->Config().shopBannerImage);
    bonus->ShowTimeLeft(*timer, *timeLeft);
}

void FirstPurchaseShopBannerView::Update(float) {
    // Without a time limit the value counts as 1, so the banner stays; at 0 it is over.
    const bool isOver = bonus && bonus->SecondsLeft().value_or(1) < 1;
    // The exchange lets the animation start once, though this runs each frame.
    if (isOver && !std::exchange(isClosing, true)) Object().Get<Animator>()->Play("Close");
}

void FirstPurchaseShopBannerView::Describe(Fields& fields) {
    fields("gift", gift).Required();
    fields("background", background).Required();
    fields("timer", timer).Required();
    fields("timeLeft", timeLeft).Required();
    fields.Operation("DestroySelf", &FirstPurchaseShopBannerView::DestroySelf).Required();  // at the end of "Close"
}
