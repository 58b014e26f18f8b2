/*
 * Runs a game in steps of a sixtieth of a second and acts on it as a player would. Waiting and
 * pressing both go through Step, which also lets a match finish resolving within the same frame,
 * so callers see a board that is ready for the next tap. Tap reads that board, ranks what can be
 * removed and offers the cells to the match until one is taken.
 */
#pragma once
// Plays the game by the names of its buttons, frame by frame.
#include "engine/Widgets.h"
#include "game/framework/ObjectIdentifier.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

struct Bot {
    explicit Bot(const Engine::Folders& folders = {.data = "data"}) : game(folders) {}

    Game game;
    float time = 0;  // of the game

    // Asks before each step, so a condition that already holds costs no frame. The limit is time
    // of the game, not of the clock on the wall: 20 seconds are about 1200 steps.
    template<class Condition> bool WaitFor(Condition condition, float seconds = 20) {
        for (float end = time + seconds; time < end; Step())
            if (condition()) return true;
        return false;
    }
    void Step() {
        game.engine.Step();
        time += 1 / 60.0f;
        if (auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>(); scene && scene->IsPlaying())
            while (scene->Controller().IsResolving()) scene->Controller().Update();  // which takes no time of the game
    }

    // Once it is there and nothing lies over it; throws when that does not come about.
    void Press(const std::string& key) {
        Ref<Button> button;
        // Looks everything up anew on each try, since the object may appear, move or be covered
        // meanwhile. The hit has to belong to the same button, otherwise something lies over it.
        auto canBeTouched = [&] {
            auto object = ObjectIdentifier::Find(key);
            auto hit = object ? game.engine.HitAt(object->Position()) : nullptr;
            button = object ? object->Get<Button>() : nullptr;
            return button && button->interactable && hit && hit->GetInParents<Button>() == button;
        };
        if (!WaitFor(canBeTouched)) throw std::runtime_error("nobody can press " + key);
        button->Press();
        Step();
    }

    MatchGameSceneController& Scene() { return *game.engine.Root().GetInChildren<MatchGameSceneController>(); }
    MatchGameController& Match() { return Scene().Controller(); }
    bool IsSettled() {
        auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>();
        return scene && scene->IsReadyForGameplay();
    }

    // The group or special that removes most; false when no tap is taken.
    bool Tap() {
        const GridEntityModel& model = Match().level.resolver->CurrentResolutionStage().model;
        std::vector<std::pair<int, GridIndex>> cells;
        // Sizes are stored negative so that an ascending sort puts the largest first; equal ones
        // keep the model's order. A token without a neighbour of its colour has size 1 and is left
        // out.
        for (const GridEntity& entity : model.Entities())
            if (int size = SizeOfGroup(model, entity); size > 1) cells.push_back({-size, entity.Origin()});
        std::ranges::stable_sort(cells, {}, &std::pair<int, GridIndex>::first);
        return std::ranges::any_of(cells, [&](auto& each) { return Match().OnTapped(each.second); });
    }

private:
    // A special counts as 4, which puts it before groups of two or three and behind those of five
    // or more.
    static int SizeOfGroup(const GridEntityModel& model, const GridEntity& start) {
        auto color = [&](const GridEntity& entity) { return model.GetProperty(Property::MatchCategory, entity); };
        if (start.GridEntityTemplateID != "Token")
            return start.GridEntityTemplateID.ToText().starts_with("Special") ? 4 : 0;
        std::vector<GridIndex> group = {start.Origin()};
        // The list is both the result and the queue: cells found are appended and visited later in
        // the same loop. It grows meanwhile, hence the index instead of an iterator.
        for (std::size_t i = 0; i < group.size(); ++i)
            for (GridIndex step : {GridIndex(1, 0), GridIndex(-1, 0), GridIndex(0, 1), GridIndex(0, -1)}) {
                GridIndex cell = {group[i].x + step.x, group[i].y + step.y};
                if (Contains(group, cell)) continue;
                for (const GridEntity& next : model.At(cell))
                    if (next.GridEntityTemplateID == "Token" && color(next) == color(start)) group.push_back(cell);
            }
        return int(group.size());
    }
};
