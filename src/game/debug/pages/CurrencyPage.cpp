#include "game/debug/cheats/InventoryCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Gives and takes lives, coins and boosts.
class CurrencyPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLivesEditor(*this);
        AddCoinsEditor(*this);
        AddHeading("Add boosts");
        AddBoostEditors(*this);
        AddRemoveAllBoostsButton(*this);
    }
};
DEBUG_PAGE(CurrencyPage);
