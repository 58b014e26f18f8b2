/*
 * Shows either a promoted game or a fallback with its own action, and sends views and presses of a
 * game on to the service.
 */
#include "CrossPromoPopupPage.h"

#include "game/framework/assets/DiskAssets.h"

void CrossPromoPopupPage::SetupPage(CrossPromoService& service, const CrossPromo& shown,
                                    const std::string& openedFrom) {
    promotions = &service;
    promo = shown;
    context = openedFrom;
    // Each setup clears what the other one set, so a press never does both things.
    fallbackAction = nullptr;
    title->text = shown.TitleKey;
    actionText->text = shown.ButtonTitleKey;
    banner->sprite = DiskAssetContainer(shown.ContentPath).FindAssetAsSprite("PopupBanner.png");
}

void CrossPromoPopupPage::SetupFallbackPage(const FallbackCrossPromo& fallback) {
    // This also empties ShownId, so CrossPromoController::ShowNextOn begins with the first game
    // once there is one.
    promo.reset();
    fallbackAction = fallback.OnButtonPress;
    title->text = fallback.TitleKey;
    actionText->text = fallback.ButtonKey;
    banner->sprite = nullptr;
}

// Setting up a page reports nothing, as it may be filled long before it is visible; the caller
// says when it is seen.
void CrossPromoPopupPage::CrossPromoShown() {
    if (promo && promotions) promotions->CrossPromoShown(*promo, context);
}

void CrossPromoPopupPage::OnActionButtonPressed() {
    if (promo && promotions) promotions->OpenPromo(*promo, context);
    if (fallbackAction) fallbackAction();
}

void CrossPromoPopupPage::Describe(Fields& fields) {
    fields("title", title).Required();
    fields("actionText", actionText).Required();
    fields("banner", banner).Required();
    fields.Operation("OnActionButtonPressed", &CrossPromoPopupPage::OnActionButtonPressed).Required();
}
