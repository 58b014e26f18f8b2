/*
 * Keeps a medallion in step with the current sale of its kind. Setup alone decides whether it
 * shows and with what text and art; it runs on creation, when a sale starts or ends, and from
 * Update when the time left has changed. The sale is looked up in the controller each time and not
 * kept, since the controller's list changes.
 */
#include "SalesButton.h"

#include "SalesController.h"
#include "game/framework/Refs.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

// It is switched off while there is no sale, so it hears of the next one by event.
void SalesButton::Created() {
    sales = LevelServices::Current().metaGame->TryGetFeature<SalesController>();
    if (sales)
        for (Event<>* event : {&sales->OnSaleStartCallback, &sales->OnSaleEndCallback})
            event->Add(this, &SalesButton::Setup);
    // Run once by hand, because a sale may have begun before the button subscribed.
    Setup();
}

void SalesButton::Setup() {
    const SaleItem* sale = sales ? sales->GetCurrentSale(saleType) : nullptr;
    Object().SetActive(sale != nullptr);
    if (!sale) return;
    if (descriptionLabel && !sale->medallionDescriptionKey.empty())
        descriptionLabel->text = sale->medallionDescriptionKey;
    const std::string art = sales->GetContentPathForSale(sale->saleID);
    // Stores the new path and compares it with the old one in one step, so the pictures are
    // applied only when the path differs, for example when it turns from empty to a folder.
    if (std::exchange(shownArt, art) != art) ShowArt();
    UpdateTimer(sale->GetTimeToFinish());
}

void SalesButton::ShowArt() {
    for (const Ref<Image>& image : Object().GetAll<Image>(true)) image->sprite = nullptr;  // of the sale before
    ribbon->SetActive(false);
    // Without a path the pictures stay cleared until a later Setup finds one.
    if (!shownArt.empty()) DiskAssetContainer(shownArt + "/SalesAssets").FindAndApplyToGameObjectHierarchy(&Object());
}

void SalesButton::Update(float) {
    const SaleItem* sale = sales ? sales->GetCurrentSale(saleType) : nullptr;
    // The time left is in whole seconds, so this compares cheaply every frame and does the full
    // work only when the number moves.
    if (sale && sale->GetTimeToFinish() != shownTime) Setup();  // its pictures may have come meanwhile
}

void SalesButton::UpdateTimer(std::int64_t seconds) {
    shownTime = seconds;
    timeLabel->text = seconds < 1 ? "Heading[Shop_LastChance]"
                                  : LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(seconds),
                                                                          TimeFormatType::LongVariable);
}

void SalesButton::OnPressed() {
    const SaleItem* sale = sales && sales->HasActiveSale() ? sales->GetCurrentSale(saleType) : nullptr;
    // The sale is passed by value, so the popup's task does not depend on the controller's list
    // after this call.
    if (sale && HomeServices::Current().TakesPresses()) (void)sales->ShowSalePopup(*sale, "Medallion Tapped");
}

void SalesButton::Describe(Fields& fields) {
    fields("saleType", saleType).Required();
    fields("timeLabel", timeLabel).Required();
    fields("medallionRibbon", ribbon).Required();
    fields("descriptionLabel", descriptionLabel);
    fields.Operation("OnPressed", &SalesButton::OnPressed).Required();
}
