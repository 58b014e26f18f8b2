// The piggy bank that runs, and the others that can be begun.
#include "game/debug/popup/DebugSections.h"
#include "game/level/LevelServices.h"
#include "game/progression/piggybank/PiggyBankEventController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Builds the rows for the piggy bank feature: its state, its coins and tier, and a button for each
// bank that is not the current one. The page and the section of the debug popup share it, so it
// knows only the DebugRows it is given. Activating another bank clears these rows and calls this
// function again.
static void AddPiggyBankRows(DebugRows& rows) {
    auto bank = LevelServices::Current().metaGame->TryGetFeature<PiggyBankEventController>();
    rows.AddLiveLabel([=] {
        // The current event is read only when a bank is active, here and below.
        if (!bank->IsActive()) return std::string("---NO ACTIVE PIGGY BANK---");
        return fmt::format("Current Piggy Bank: {}{}\nCurrent coins in piggy bank: {}\nMax capacity of piggy bank: {}\n"
                           "Current piggy bank tier: {}",
                           bank->GetCurrentPiggyBankEvent()->PiggyBankEventId,
                           bank->HasActivePiggyBankEvent() ? "" : " (the store has no price for it)",
                           bank->GetCurrentCoins(), bank->GetMaxCapacity(), bank->GetCurrentTier());
    });
    rows.AddMultiStepItem("Coins", bank->GetCurrentCoins(), {10, 100, 1000}, [=](int coins) {
        // The step is followed by a fresh count, so the row shows what the bank holds and not a
        // sum of the steps.
        bank->AddDebugCoins(coins);
        return bank->GetCurrentCoins();
    });
    // Asks for a whole capacity and not just the missing part: at 300 of 1000 it asks for 1000.
    rows.AddButton("Fill Piggy", [=] { bank->AddDebugCoins(bank->GetMaxCapacity()); });
    rows.AddButton("-1 Tier", [=] { bank->DebugUpdatePiggyBankTier(-1); });
    rows.AddButton("+1 Tier", [=] { bank->DebugUpdatePiggyBankTier(+1); });
    rows.AddHeading("Current Inactive Events:");
    const std::string active = bank->IsActive() ? bank->GetCurrentPiggyBankEvent()->PiggyBankEventId : "";
    for (const PiggyBankData& each : bank->GetCurrentSettings().PiggyBanks)
        if (each.PiggyBankEventId != active)
            rows.AddButton("Activate " + each.PiggyBankEventId, [=, &rows, id = each.PiggyBankEventId] {
                // The bank is switched before the rows are built, since they leave out the one
                // that is then current.
                bank->DebugForcePiggyBankActive(id);
                rows.ClearRows();
                AddPiggyBankRows(rows);
            });
}

DEBUG_SECTION(PiggyBank) { popup.AddNextPopupButton("Piggy Bank", AddPiggyBankRows); }

class PiggyBankDebugPage : public DebugMenuPage {
    void OnPageOpened() override { AddPiggyBankRows(*this); }
};
DEBUG_PAGE(PiggyBankDebugPage);
