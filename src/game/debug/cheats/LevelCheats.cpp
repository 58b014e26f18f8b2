#include "LevelCheats.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/MainMenuSceneController.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/MatchGameSceneController.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/progression/recipechallenge/RecipeEventController.h"
#include "game/save/Player.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/DebugMenuSystem/DebugRows.h"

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

void LevelCheats::JumpTo(int level) {
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    if (PlayedLevel() || !levels.SetLevelIndex(level)) return;
    Project().Player->SetLevelToPlay(level);
    if (auto kitchen = KitchenCustomizationController::Find(); kitchen && kitchen->TaskLevelProgressLinked)
        kitchen->DebugSyncCustomizationUnlocks();
    Project().Player->RequestWriteProgressSaveDataToExternal("a tester's jump", {.immediate = true});
    if (MainMenu().MainMenuSceneController)
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
}

void LevelCheats::GiveStars(int stars) {
    auto event = Project().MetaGameHandler->TryGetFeature<RecipeEventController>();
    const std::string dish = event ? event->DishToCook() : "";
    if (dish.empty()) return;
    if (const int missing = stars - event->GetStarsForDish(dish); missing > 0) event->GiveStars(dish, missing);
}

void LevelCheats::FullSkip() {
    Project().FTUEController->SkipFTUE();
    Project().TutorialController->CompleteAllTutorials();
    JumpTo(23);
    GiveStars(66);
}

static void BootLevel(const std::string& file, const std::function<void()>& makeWay) {
    Ref<MainMenuSceneController> menu = MainMenu().MainMenuSceneController;
    if (menu)  // the popup of another level would go on to play this one
        if (auto other = CurrentScene().PopupManager->CurrentPopup().As<LevelSelectPopup>()) other->Close(true);
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    if (!levels.SetDebugLevelFileName(file) || !menu) return;
    makeWay();
    menu->LaunchLevelSelectPopup(/*getLocalisedName=*/false)->OnPopupClosed.Add(&levels, [&levels] {
        if (!Project().TransitionService->IsTransitioning()) levels.SetMainProgressionLevelFileName();
    });
}

void LevelCheats::AddLevelList(DebugRows& rows, std::function<void()> makeWay) {
    rows.AddLiveLabel([] { return "Loaded: " + LevelServices::Current().levels.LevelFileName(); });
    std::vector<FilteredListView::Entry> entries;
    for (const std::string& file : Engine::Current().resources.List("Match/Data/Levels", ".json"))
        entries.push_back({file.substr(file.rfind('/') + 1), [=] { BootLevel(file, makeWay); }});
    rows.AddList(std::move(entries));
}
