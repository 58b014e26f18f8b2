/*
 * Fills the screen of an offer with the payouts, title, price, rosette and timer of its product.
 * Setup checks first whether the screen fits and changes nothing if it does not; the presenter
 * then discards the screen.
 */
#include "OfferContent.h"

#include "game/framework/time/TimeUtils.h"
#include "game/shop/purchases/PriceText.h"

bool OfferContent::Setup(const OfferModel& offer) {
    const std::vector<ShopItemPayout>& payouts = offer.ShopItem.payouts;
    // The loop below walks both lists by one index, so the counts must be equal: a screen with
    // three views refuses a product with two payouts.
    if (Payouts.size() != payouts.size()) {
        Log(LogLevel::Error,
            fmt::format("Offer {} payouts: {}; expected {}", offer.ProductId, payouts.size(), Payouts.size()));
        return false;
    }
    for (std::size_t i = 0; i < payouts.size(); ++i) Payouts[i]->Show(payouts[i].currency, payouts[i].quantity);
    OfferTitle->text = offer.OfferName;
    BuyButtonLabel->text = TextShaper::Literal(PriceTextOf(offer.PurchaseId));
    if (ExtraObject) ExtraObject->SetActive(!offer.RosetteText.empty());
    if (ExtraText && !offer.RosetteText.empty()) ExtraText->text = offer.RosetteText;
    if (TimerObject) TimerObject->SetActive(offer.EndTime.has_value());
    // The end is copied into the function, which is called after Setup has returned and must not
    // refer to the offer. It works out the time left anew at each call.
    if (TimerLabel && offer.EndTime)
        TimerLabel->SetupTimer([end = *offer.EndTime] { return end - TimeUtils::GetDateTimeUtcNow(); },
                               TimeFormatType::LongVariable, "Info[Event_Ended_Shortened]");
    return true;
}

void OfferContent::Describe(Fields& fields) {
    fields("OfferTitle", OfferTitle).Required();
    fields("Payouts", Payouts).Required();
    fields("BuyButton", BuyButton).Required();
    fields("BuyButtonLabel", BuyButtonLabel).Required();
    // These four may be absent from a screen, which is why Setup checks each of them before use.
    fields("ExtraObject", ExtraObject);
    fields("ExtraText", ExtraText);
    fields("TimerObject", TimerObject);
    fields("TimerLabel", TimerLabel);
    fields.Operation("OnButtonPressed", &OfferContent::OnButtonPressed).Required();
}
