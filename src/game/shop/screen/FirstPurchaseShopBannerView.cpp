#include "FirstPurchaseShopBannerView.h"

#include "engine/Animator.h"

void FirstPurchaseShopBannerView::Setup(Ref<IFirstPurchaseBonus> firstPurchaseBonus) {
    bonus = firstPurchaseBonus;
    IFirstPurchaseBonus::ShowPicture(gift, bonus->Config().offerAvatarImage);
    IFirstPurchaseBonus::ShowPicture(background, bonus->Config().shopBannerImage);
    timer->SetActive(bonus->SecondsLeft().has_value());
    timeLeft->SetupTimerVerbose(
        [bonus = bonus] { return Duration(std::chrono::seconds(bonus ? bonus->SecondsLeft().value_or(0) : 0)); },
        TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
}

void FirstPurchaseShopBannerView::Update(float) {
    const bool isOver = bonus && bonus->SecondsLeft().value_or(1) < 1;
    if (isOver && !std::exchange(isClosing, true)) Object().Get<Animator>()->Play("Close");
}

void FirstPurchaseShopBannerView::Describe(Fields& fields) {
    fields("gift", gift).Required();
    fields("background", background).Required();
    fields("timer", timer).Required();
    fields("timeLeft", timeLeft).Required();
    fields.Operation("DestroySelf", &FirstPurchaseShopBannerView::DestroySelf).Required();  // at the end of "Close"
}
