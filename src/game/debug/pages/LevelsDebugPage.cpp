#include "game/debug/cheats/LevelCheats.h"
#include "game/debug/cheats/TestUtils.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Moves the player to another level, and starts any level file by its name.
class LevelsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddTextField("Jump to the player's level, as 25", [](const std::string& text) {
            int level = 0;
            if (std::from_chars(text.data(), text.data() + text.size(), level).ec != std::errc() || level < 1) return;
            if (TestUtils::SetLevelNumber(level)) TestUtils::ReturnHome();
        });
        LevelCheats::AddLevelList(*this, CloseDebugMenu);
    }
};
DEBUG_PAGE(LevelsDebugPage);
