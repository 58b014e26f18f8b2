/*
 * Ends, restarts or chooses levels for testers. Win, Lose and Restart first ask PlayedLevel for a
 * scene that is really being played, and do nothing without one. The level list hands each file to
 * BootLevel, which names it as the level to load and, at home, opens the popup from which it is
 * played. The provider of levels holds that choice, so the end of the popup decides whether the
 * player's own level is put back.
 */
#include "LevelCheats.h"

#include "engine/Engine.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/MainMenuSceneController.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/MatchGameSceneController.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "packages/DebugMenuSystem/DebugRows.h"

// A scene that exists but isn't playing counts as none, so callers need just one test for null.
Ref<MatchGameSceneController> LevelCheats::PlayedLevel() {
    auto scene = LevelServices::Current().matchGame.MatchGameSceneController;
    return scene && scene->IsPlaying() ? scene : nullptr;
}

void LevelCheats::Win(int stars) {
    if (auto scene = PlayedLevel()) scene->ForceLevelWin(stars);
}

void LevelCheats::Lose() {
    if (auto scene = PlayedLevel()) scene->ForceLevelLose();
}

void LevelCheats::Restart() {
    if (PlayedLevel())
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
}

// Gives the items one by one, each with a view that shows a single coin; a count of zero or less
// gives none.
void LevelCheats::AddItemsToLose(int count) {
    auto setUp = [](SceneObject& view) { view.Get<BaseEventMetaInfo>()->Setup("coin", 1, 1, {}); };
    for (int i = 0; i < count; ++i)
        LevelServices::Current().metaGame->GiveDebugItem({.view = BaseEventMetaInfo::path, .setUp = setUp});
}

// Away from home there is no menu, so the file is set and nothing opens. At home an open level
// popup is closed before the new name is set, since its closing may put the main level's name back
// and would undo the choice.
static void BootLevel(const std::string& file, const std::function<void()>& makeWay) {
    Ref<MainMenuSceneController> menu = MainMenu().MainMenuSceneController;
    if (menu)  // the popup of another level would go on to play this one
        if (auto other = CurrentScene().PopupManager->CurrentPopup().As<LevelSelectPopup>()) other->Close(true);
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    if (!levels.SetDebugLevelFileName(file) || !menu) return;
    makeWay();
    // A popup that closes while a transition runs is taken as the start of the chosen level, so
    // the file must stay. Without a transition the tester has turned back, and the main level
    // returns.
    menu->LaunchLevelSelectPopup(/*getLocalisedName=*/false)->OnPopupClosed.Add(&levels, [&levels] {
        if (!Project().TransitionService->IsTransitioning()) levels.SetMainProgressionLevelFileName();
    });
}

void LevelCheats::AddLevelList(DebugRows& rows, std::function<void()> makeWay) {
    rows.AddLiveLabel([] { return "Loaded: " + LevelServices::Current().levels.LevelFileName(); });
    std::vector<FilteredListView::Entry> entries;
    // The label is what follows the last slash: Match/Data/Levels/a.json is shown as a.json, while
    // BootLevel gets the full path. The entry copies path and callback, because it is used after
    // this function has ended.
    for (const std::string& file : Engine::Current().resources.List("Match/Data/Levels", ".json"))
        entries.push_back({file.substr(file.rfind('/') + 1), [=] { BootLevel(file, makeWay); }});
    rows.AddList(std::move(entries));
}
