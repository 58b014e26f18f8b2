/*
 * What the page offers depends on the scene: progress, endings and extra moves need a level in
 * play, while the last row is there in any case. The handlers look up what they act on when
 * pressed, since the level may have ended or changed since the page was built.
 */
#include "game/board/objectives/ObjectivePoints.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/Refs.h"
#include "game/level/MatchGameSceneController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Ends, restarts or lengthens the level that is played, and shows how far it has come.
class GameDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        if (auto scene = LevelCheats::PlayedLevel()) {
            AddProgress(scene->Controller());
            AddEndings();
            AddMoves();
        } else {
            AddLabel("No level is being played.");
        }
        BeginRow();  // these work in any scene
        AddButton("Level Up", [] {
            CloseDebugMenu();
            // There may be no experience service, and then the press only closes the menu.
            if (auto experience = RewardServices::Current().experience) experience->DebugLevelUp();
        });
        AddButton("Lose 1 item", [] { LevelCheats::AddItemsToLose(1); });
        AddButton("Lose 5 items", [] { LevelCheats::AddItemsToLose(5); });
        AddButton(scoreOverlay ? "Remove current score" : "Show current score", [this] { ToggleCurrentScore(); });
    }

    // Written once when the page opens, as plain labels that do not follow the board.
    void AddProgress(MatchGameController& match) {
        Level& level = match.level;
        AddLabel(fmt::format("Stars at: {}", fmt::join(level.scoreController.StarValues, ", ")));
        if (match.IsResolving()) return;  // the board belongs to another thread then
        auto [done, total] = GetCompletionRateForLevel(level.resolver->CurrentResolutionStage(), *level.content);
        // A level without objective points shows 0 instead of dividing by zero. With 3 of 12
        // points it reads 25.00%.
        AddLabel(fmt::format("Objective points: {}/{} = {:.2f}%", done, total, total > 0 ? 100 * done / total : 0));
    }

    void AddEndings() {
        // Closes the menu before the level is ended or restarted. The action is copied into the
        // button, as the parameter is gone by the time it is pressed.
        auto add = [this](const std::string& caption, std::function<void()> action) {
            AddButton(caption, [=] {
                CloseDebugMenu();
                action();
            });
        };
        BeginRow();
        // Win is wrapped because it can also take a number of stars; here it is called without
        // one.
        add("Win", [] { LevelCheats::Win(); });
        add("Lose", LevelCheats::Lose);
        add("Restart", LevelCheats::Restart);
        BeginRow();
        for (int stars : {1, 2, 3})
            add(fmt::format("Win, {} star{}", stars, stars > 1 ? "s" : ""), [=] { LevelCheats::Win(stars); });
    }

    void AddMoves() {
        BeginRow();
        for (int moves : {1, 5, 50})
            AddButton(fmt::format("+{} move{}", moves, moves > 1 ? "s" : ""), [=] {
                // The menu stays open, so moves can be added several times in a row.
                if (auto scene = LevelCheats::PlayedLevel()) scene->DebugAddMoves(moves);
            });
    }

    void ToggleCurrentScore() {
        // The Ref is not cleared after Destroy, so the switch relies on it testing false once its
        // object is gone.
        if (scoreOverlay)
            scoreOverlay->Destroy();
        else
            scoreOverlay = LoadObject("Prefabs/Debug/DebugCurrentScore");
        // Gives the button the caption for its new state.
        Refresh();
    }

    Ref<SceneObject> scoreOverlay;  // outlives scenes and openings of this page
};
DEBUG_PAGE(GameDebugPage);
