// The sections that start and end levels.
#include "game/debug/cheats/LevelCheats.h"
#include "game/debug/popup/DebugSections.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"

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
    popup.AddSlider("Speed", float(MainLoop::Current().timeScale), 0, 1,
                    [](float speed) { MainLoop::Current().timeScale = speed; });
}

// They show in the warning before the player gives the level up.
static void AddItemsToLose(int count) {
    auto setUp = [](SceneObject& view) { view.Get<BaseEventMetaInfo>()->Setup("coin", 1, 1, ""); };
    for (int i = 0; i < count; ++i)
        Project().MetaGameHandler->GiveDebugItem({.view = BaseEventMetaInfo::path, .setUp = setUp});
}

DEBUG_SECTION(LosingItems) {
    popup.AddButton("Lose 1 item", [] { AddItemsToLose(1); });
    for (int count : {3, 5, 7}) popup.AddButton(fmt::format("Test {} items", count), [=] { AddItemsToLose(count); });
}

DEBUG_SECTION(DebugLevelPopup) {
    popup.AddButton("Debug Level Popup", [&popup] {
        auto list = DebugPopup::Create("Levels");
        LevelCheats::AddLevelList(*list, [=] { list->OnCloseButtonPressed(); });
        list->LaunchAfter(popup);
    });
}
