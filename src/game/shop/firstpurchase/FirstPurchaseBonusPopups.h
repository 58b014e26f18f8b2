/*
 * Declares the popups around the first purchase bonus: a common base that shows the item, one
 * popup that promises it and one that hands it over. The base keeps the controller, and the
 * derived ones add a countdown with a report, or a button whose press can be read later.
 */
#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"

class FirstTimePurchaseController;

// Names the piece of kitchen, in the pictures that the settings choose.
class FirstPurchaseBonusPopup : public AbstractPopupController {
public:
    void Setup(FirstTimePurchaseController& bonus);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

protected:
    // Null until Setup has run.
    Ref<FirstTimePurchaseController> controller;

private:
    Ref<Label> itemName;
    Ref<Image> assetImage, backgroundImage;
};

// Promises it.
class FirstPurchaseBonusStartPopup : public FirstPurchaseBonusPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/FirstPurchaseBonusRewardPopup";
    // Hides the Setup of the base, so a caller with this type has to give the context as well.
    void Setup(FirstTimePurchaseController& bonus, std::string newContext);
    void InitWithSpoofData() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnShopButtonPressed();
    void ReportShown();
    Ref<SceneObject> timer;
    Ref<AnimatedTimerLabel> timerText;
    // Where the popup was opened from; passed on in the report.
    std::string context;
    // Seconds added up in Update, for the report.
    float timeTaken = 0;
    bool shopButtonPressed = false;
};

// Hands it over, and offers to go there.
class FirstPurchaseBonusPurchasedPopup : public FirstPurchaseBonusPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/FirstPurchaseBonusPurchasedPopup";
    // Final once the popup has closed; before that, false may just mean that the player has not
    // decided yet.
    bool LetsGoButtonPressed() const { return letsGoButtonPressed; }
    void Describe(Fields& fields) override;

private:
    void OnLetsGoPressed();
    bool letsGoButtonPressed = false;
};
