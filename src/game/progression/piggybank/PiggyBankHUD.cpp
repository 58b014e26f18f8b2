/*
 * Shows the running bank's coins or its remaining time on a medallion, and hides the medallion
 * while no bank runs. The bank's start and end events call Setup directly; between them, Update
 * compares the numbers from Present with those last drawn and calls Setup when they differ. Coins
 * that are in the bank but haven't flown in yet are held back, so the medallion fills up only
 * after the flight.
 */
#include "PiggyBankHUD.h"

#include "PiggyBankPurchasePopup.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

void PiggyBankHUD::ShowPiggyBankPopup(PiggyBankEventController& bank, PiggyBankPopupMode mode,
                                      const std::string& context) {
    CurrentScene().PopupManager->Open(PiggyBankPurchasePopup::Create(bank, mode, context));
}

// It is switched off while there is no bank, so it hears of the next one by event.
void PiggyBankHUD::Created() {
    // Without the feature the bank stays null, and Setup then merely switches the medallion off.
    bank = LevelServices::Current().metaGame->TryGetFeature<PiggyBankEventController>();
    if (bank)
        for (Event<>* event : {&bank->OnPiggyBankEventStartCallback, &bank->OnPiggyBankEventEndCallback})
            event->Add(this, &PiggyBankHUD::Setup);
    Setup();
}

void PiggyBankHUD::Setup() {
    const bool isOn = bank && bank->HasActivePiggyBankEvent();
    Object().SetActive(isOn);
    if (!isOn) return;
    // Kept for Update to compare with; if this were left out, each frame would set everything up
    // again.
    shown = Present();
    const auto& [coins, capacity, seconds] = shown;
    const bool isFull = coins >= capacity;
    pig->picture = isFull ? "piggy-bank-full" : "piggy-bank";
    fullLabel->SetActive(isFull);
    Object().Get<Animator>()->SetBool("isFull", isFull);
    const auto timeLeft = bank->GetTimeRemainingInEvent();
    label->text = timeLeft ? LocalizationManager::LocalizeTimeSpan(*timeLeft, TimeFormatType::LongVariable)
                           : "<sprite name=\"coin\"> " + LocalisationUtils::GetLocalisedDouble(double(coins));
}

std::array<std::int64_t, 3> PiggyBankHUD::Present() const {
    const Duration timeLeft = bank->GetTimeRemainingInEvent().value_or(Duration());
    // With 120 coins in the bank and 20 of them not seen yet, this gives 100, and a bank with room
    // for 120 doesn't look full until the unseen ones are reset. Time is cut to whole seconds, so
    // a countdown doesn't cause a new setup each frame; a bank without an end counts as zero
    // seconds.
    return {bank->GetCurrentCoins() - bank->CoinsNotSeenYet(), bank->GetMaxCapacity(),
            std::chrono::duration_cast<std::chrono::seconds>(timeLeft).count()};
}

void PiggyBankHUD::Update(float) {
    if (bank && Present() != shown) Setup();
}

void PiggyBankHUD::OnPressed() {
    if (bank && bank->HasActivePiggyBankEvent() && HomeServices::Current().TakesPresses())
        ShowPiggyBankPopup(*bank, PiggyBankPopupMode::eRegular, "Medallion Tapped");
}

void PiggyBankHUD::StartBounceCoins() {
    bouncingCoins->SetActive(true);
    Engine::Current().sounds.Play("ui/piggyBank_coinBounce");
}

void PiggyBankHUD::EndBounceCoins() {
    bouncingCoins->SetActive(false);
    Engine::Current().sounds.Play("ui/piggyBank_full");
}

void PiggyBankHUD::Describe(Fields& fields) {
    fields("pig", pig).Required();
    fields("label", label).Required();
    fields("fullLabel", fullLabel).Required();
    fields("bouncingCoins", bouncingCoins).Required();
    fields.Operation("OnPressed", &PiggyBankHUD::OnPressed).Required();
}
