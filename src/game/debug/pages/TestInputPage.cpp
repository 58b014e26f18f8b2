/*
 * Has the shared text input cheat fill its page when opened.
 */
#include "game/debug/cheats/AppCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class TestInputPage : public DebugMenuPage {
    void OnPageOpened() override { AddTextInputTest(*this); }
};
DEBUG_PAGE(TestInputPage);
