// The sections about the app itself.
#include "game/debug/cheats/AppCheats.h"
#include "game/debug/cheats/ClockCheats.h"
#include "game/debug/log/OnScreenConsoleUtils.h"
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"

DEBUG_SECTION(DisplayFPS) { AddFpsToggle(popup); }

DEBUG_SECTION(DisplayConsole) {
    // The toggle takes its starting position from whether a console exists while the section is
    // being built. The handler keeps its own Ref to the utility.
    Ref<OnScreenConsoleUtils> console = Project().OnScreenConsoleUtils;
    popup.AddToggle("Display Console", bool(console->OnScreenConsole()),
                    [=](bool isOn) { console->SetOnScreenConsoleEnabled(isOn); });
}

DEBUG_SECTION(UnloadUnusedAssets) { AddUnloadAssetsButton(popup); }

DEBUG_SECTION(ClearCache) { AddClearCacheButton(popup); }

DEBUG_SECTION(Placeholder) { popup.AddButton("Placeholder", nullptr); }

DEBUG_SECTION(ChangeLanguage) {
    // The chooser takes the place of this popup. The language buttons get a callback that closes
    // the chooser, so they need not know which popup holds them.
    popup.AddButton("Change Language", [&popup] {
        auto chooser = DebugPopup::Create("Language");
        AddLanguageButtons(*chooser, [=] { chooser->OnCloseButtonPressed(); });
        chooser->OpenInPlaceOf(popup);
    });
}

DEBUG_SECTION(DebugTimePopup) { popup.AddPopupButton("Debug Time Popup", AddClockControls); }

DEBUG_SECTION(TestInputPopup) { popup.AddPopupButton("Open Test Input Popup", AddTextInputTest); }
