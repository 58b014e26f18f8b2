/*
 * Turns the bank's coins and capacity into a bar, a text and a countdown when a screen calls Show.
 */
#include "PiggyBankFill.h"

#include "game/framework/text/LocalisationUtils.h"

void PiggyBankFill::Show(Ref<IPiggyBank> bank) {
    // At least 1, so that a capacity of 0 does not divide by zero.
    const int coins = bank->GetCurrentCoins(), capacity = std::max(bank->GetMaxCapacity(), 1);
    // With 1200 coins of 1000 the bar stops at full, while the text still says 1200.
    progress->fill = std::min(float(coins) / float(capacity), 1.0f);
    progressText->text = fmt::format("{}/{}", LocalisationUtils::GetLocalisedDouble(coins),
                                     LocalisationUtils::GetLocalisedDouble(capacity));
    timer->SetActive(bank->GetTimeRemainingInEvent().has_value());
    // The label asks later, when the bank or its event may be gone; both give a negative time.
    timeLeft->SetupTimerVerbose([bank] { return bank ? bank->GetTimeRemainingInEvent().value_or(-1s) : Duration(-1s); },
                                TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
}

void PiggyBankFill::Describe(Fields& fields) {
    fields("progress", progress).Required();
    fields("progressText", progressText).Required();
    fields("timer", timer).Required();
    fields("timeLeft", timeLeft).Required();
}
