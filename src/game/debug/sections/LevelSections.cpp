// The sections that start and end levels.
#include "game/debug/cheats/LevelCheats.h"
#include "game/debug/popup/DebugSections.h"

// Closes the popup before the action runs, so a level never ends or restarts beneath it. The
// action is a plain function pointer, which takes functions and lambdas without captures.
static void AddClosingButton(DebugPopup& popup, const char* caption, void (*afterClosing)()) {
    popup.AddButton(caption, [&popup, afterClosing] {
        popup.OnCloseButtonPressed();
        afterClosing();
    });
}

DEBUG_SECTION(Win) {
    AddClosingButton(popup, "Win", [] { LevelCheats::Win(); });
}

DEBUG_SECTION(Lose) { AddClosingButton(popup, "Lose", LevelCheats::Lose); }

DEBUG_SECTION(Restart) { AddClosingButton(popup, "Restart", LevelCheats::Restart); }

DEBUG_SECTION(Speed) {
    // Starts from the present time scale. The range allows slowing down but not speeding up: 0.5
    // is half speed, and 0 stops scaled time.
    popup.AddSlider("Speed", float(MainLoop::Current().timeScale), 0, 1,
                    [](float speed) { MainLoop::Current().timeScale = speed; });
}

DEBUG_SECTION(LosingItems) {
    popup.AddButton("Lose 1 item", [] { LevelCheats::AddItemsToLose(1); });
    for (int count : {3, 5, 7})
        popup.AddButton(fmt::format("Test {} items", count), [=] { LevelCheats::AddItemsToLose(count); });
}

DEBUG_SECTION(DebugLevelPopup) {
    popup.AddButton("Debug Level Popup", [&popup] {
        auto list = DebugPopup::Create("Levels");
        // The list gets a callback to close itself, so AddLevelList doesn't depend on the popup
        // around it.
        LevelCheats::AddLevelList(*list, [=] { list->OnCloseButtonPressed(); });
        list->OpenInPlaceOf(popup);
    });
}
