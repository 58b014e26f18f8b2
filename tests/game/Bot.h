#pragma once
#include "base/BackgroundWork.h"
#include "engine/Widgets.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

// What the start-up has made, for tests that look behind the screens.
template<class T> T& Made() { return Project().InitializationController->startup.Get<T>(); }

// Plays a game by the names of its buttons, frame by frame.  The game has run its start-up and shows no scene yet.
struct Bot {
    explicit Bot(GameSetup setup = {}, bool startsServices = true) : game(std::move(setup)) {
        if (!startsServices) return;
        DownloadOnlyWhatIsNeeded();
        game.StartServices();
    }

    // All packs together are 100 MB, and tests keep their folders in memory.
    void DownloadOnlyWhatIsNeeded() { game.Initialization().bodies.erase("PermitBackgroundDownloads"); }

    Game game;
    float time = 0;           // of the game
    float frame = 1 / 60.0f;  // how long one lasts

    // In seconds of the game, which do not pass while anything is under way in the background.
    template<class Condition> bool WaitFor(Condition condition, float seconds = 20) {
        for (float end = time + seconds; !condition(); Step())
            if (time >= end) return false;
        return true;
    }
    // Never gives up: a server that speaks by itself may take any time.
    void StepUntil(const std::function<bool()>& condition) {
        for (; !condition(); Step()) BackgroundWork::AwaitNextEnd(1ms);
    }
    void Wait(float seconds) {
        for (float end = time + seconds; time < end;) Step();
    }
    // One frame.  No time passes in it while anything is under way in the background, unless a finger moves.
    void Step() {
        const float seconds = game.engine.input.touches.empty() ? BackgroundWork::SecondsOfFrame(frame) : frame;
        game.engine.Step(seconds);
        time += seconds;
        if (auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>(); scene && scene->IsPlaying())
            while (scene->Controller().IsResolving()) scene->Controller().Update();  // which takes no time of the game
    }

    // Null while it isn't there, is switched off, or lies below something else.
    Ref<Button> ButtonInReach(const std::string& key) {
        auto object = ObjectIdentifier::Find(key);
        auto hit = object ? game.engine.HitAt(object->Position()) : nullptr;
        auto button = object ? object->Get<Button>() : nullptr;
        const bool canBeTouched =
            button && button->interactable && object->IsInteractable() && hit && hit->GetInParents<Button>() == button;
        return canBeTouched ? button : nullptr;
    }
    // As soon as it is in reach; throws when that does not come about.
    void Press(const std::string& key) {
        Ref<Button> button;
        if (!WaitFor([&] { return bool(button = ButtonInReach(key)); }))
            throw std::runtime_error("nobody can press " + key);
        button->Press();
        Step();
    }

    // "coins total" is the object "total" below the object "coins".  Empty when there is none.
    Ref<SceneObject> Find(const std::string& names) {
        Ref<SceneObject> object = &game.engine.Root();
        for (const std::string& name : Split(names, " ")) object = object ? object->Find(name) : nullptr;
        return object;
    }
    std::string TextOf(const std::string& names) {
        return Find(names)->Get<Label>()->Words();
    }  // as the player reads it
    bool ComesTo(const std::string& scene) {
        return WaitFor([&] {
            return game.engine.scenes.ActiveName() == scene && !Project().TransitionService->IsTransitioning();
        });
    }

    MatchGameSceneController& Scene() { return *game.engine.Root().GetInChildren<MatchGameSceneController>(); }
    MatchGameController& Match() { return Scene().Controller(); }
    bool IsSettled() {
        auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>();
        return scene && scene->IsReadyForGameplay();
    }

    // The groups and specials, beginning with what brings the goals nearest, at a glance.
    std::vector<GridIndex> GoodCells() {
        const GridEntityModel& model = Match().level.resolver->CurrentResolutionStage().model;
        std::vector<std::pair<int, GridIndex>> cells;
        for (const GridEntity& entity : model.Entities())
            if (int worth = WorthOfTap(model, entity); worth > 0) cells.push_back({-worth, entity.Origin()});
        std::ranges::stable_sort(cells, {}, &std::pair<int, GridIndex>::first);
        std::vector<GridIndex> best;
        for (const auto& [worth, cell] : cells) best.push_back(cell);
        return best;
    }
    // The best one that is taken; false when there is none.
    bool Tap() {
        return std::ranges::any_of(GoodCells(), [&](GridIndex cell) { return Match().OnTapped(cell); });
    }

    // ---- A finger.  Places are pixels of the screen, from its lower left corner. ----
    void Frame(std::vector<Touch> touches) {
        game.engine.input.touches = std::move(touches);
        Step();
        game.engine.input.touches.clear();
    }
    void Finger(TouchPhase phase, Vec2 place) { Frame({{0, phase, place}}); }
    void TouchAt(Vec2 place) {
        Finger(TouchPhase::Began, place);
        Finger(TouchPhase::Ended, place);
    }
    void Drag(Vec2 from, Vec2 by, int frames = 8) {  // without lifting the finger
        Finger(TouchPhase::Began, from);
        for (int i = 1; i <= frames; ++i) Finger(TouchPhase::Moved, from + by * (float(i) / float(frames)));
    }
    void Swipe(Vec2 from, Vec2 by) {
        Drag(from, by);
        Finger(TouchPhase::Ended, from + by);
    }
    void PressBack() {
        game.engine.input.keys = {Key::Back};
        Step();
        game.engine.input.keys.clear();
    }

private:
    bool IsWanted(const GridEntityModel& model, const GridEntity& entity) {
        for (auto& objective : Match().level.resolver->CurrentResolutionStage().objectives.Objectives)
            for (const GridEntityData& entry : objective.Entries())
                if (!objective.IsMet() && entry.TemplateID == entity.GridEntityTemplateID
                    && model.Matches(entity, entry.Properties))
                    return true;
        return false;
    }
    int WorthOfTap(const GridEntityModel& model, const GridEntity& start) {
        if (start.GridEntityTemplateID.ToText().starts_with("Special")) return 8;
        if (start.GridEntityTemplateID != "Token") return 0;
        auto color = [&](const GridEntity& entity) { return model.GetProperty(Property::MatchCategory, entity); };
        std::vector<GridIndex> group = {start.Origin()}, blockers;
        for (std::size_t i = 0; i < group.size(); ++i)
            for (CoordinateOffset step : {CoordinateOffset{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
                for (const GridEntity& next : model.At(group[i] + step)) {
                    bool isToken = next.GridEntityTemplateID == "Token";
                    auto& list = isToken ? group : blockers;
                    bool counts = isToken ? color(next) == color(start) : IsWanted(model, next);
                    if (counts && !Contains(list, next.Origin())) list.push_back(next.Origin());
                }
        int size = int(group.size());
        return size < 2 ? 0 : size * (IsWanted(model, start) ? 2 : 1) + 3 * int(blockers.size()) + (size > 4 ? 4 : 0);
    }
};
