/*
 * Declares the popup for a single sale, with one prefab path for each kind. Setup binds it to a
 * controller for real use, while InitWithSpoofData fills it with a sample; both go through
 * ShowSale and ShowPrices.
 */
#pragma once
#include "SaleItemContents.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"

class SalesController;

// Sells what is on sale.  When its time is up, the popup calls itself the last chance.
class SalePopupView : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SalesPopup",
                          TargetedSalePopupPath = "Prefabs/UI/Popups/TargetedSalesPopup",
                          PopupStarterBundlePath = "Prefabs/UI/Popups/StarterBundleOfferEventPopup";
    static const char* PathFor(SaleType type);

    void Setup(SalesController& controller, const SaleItem& onSale, std::string context);
    void InitWithSpoofData() override;
    void OnCloseButtonPressed() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void ShowSale(const SaleItem& onSale, int percentage);
    void ShowPrices(int percentage);
    void OnPurchasePressed();
    void OnPurchaseComplete(const std::string& purchaseId);
    void ReportShown();

    // Stays null until Setup has run, so code shared with the sample has to check it.
    Ref<SalesController> sales;
    // A copy, so the popup can still show and report the sale after the controller has dropped it.
    SaleItem sale;
    SaleType sampleType{};
    std::string analyticContext, analyticOutcome = "PopupClosed";
    float timeOnPopup = 0;
    bool isLastChance = false;

    // The description may be missing from a prefab; the other labels are required.
    Ref<Label> title, description, price, presalePrice, rosetteText, purchaseLimit;
    Ref<SceneObject> timeCountdown, rosette;
    Ref<AnimatedTimerLabel> timeLeft;
    Ref<SaleItemContents> contents;
};
