/*
 * Opening the page reads the current amounts into a column of editors, most of them from shared
 * helpers that other debug pages can use too.
 */
#include "game/debug/cheats/InventoryCheats.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/debug/cheats/RecipeCheats.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Gives and takes lives, coins, stars, cash and boosts.
class CurrencyPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLivesEditor(*this);
        AddCoinsEditor(*this);
        AddRecipeStarsEditor(*this);
        // Cash is kept by the kitchen, so its editor appears only when a kitchen controller is
        // found. Entering 500 calls SetCash(500) on that controller.
        if (auto kitchen = KitchenCustomizationController::Find())
            AddIntValueEditor("Cash", kitchen->GetCurrentCash(), 0, KitchenCustomizationController::MaxCash,
                              [=](int cash) { KitchenJumps(*kitchen).SetCash(cash); });
        AddHeading("Add boosts");
        AddBoostEditors(*this);
        AddRemoveAllBoostsButton(*this);
    }
};
DEBUG_PAGE(CurrencyPage);
