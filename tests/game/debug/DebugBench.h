#pragma once
#include "game/RunningGame.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

// The running game, used as a tester uses it: rows are found by their captions, "Coins/+10" inside another one.  They
// are looked for in the debug menu while that is shown, else in the current popup.
struct DebugBench : RunningGame {
    using RunningGame::RunningGame;

    static DebugMenuService& Service() { return *ServiceManager::Get<DebugMenuService>(); }
    static DebugMenu& Menu() { return Service().Menu(); }
    void OpenPage(const std::string& id) {
        Menu().Show();
        Menu().OpenPage(id);
        Step();
    }

    SceneObject& Front() { return Menu().IsActive() ? Menu().Object() : CurrentPopup()->Object(); }
    Ref<SceneObject> Row(const std::string& captions) {  // empty when none is shown
        Ref<SceneObject> object = &Front();
        for (const std::string& caption : Split(captions, "/"))
            object = object ? ShownBelow(*object, caption) : nullptr;
        return object;
    }
    std::string Texts() {  // of all that is shown, a line each
        std::string texts;
        for (auto& label : Front().GetAll<Label>()) texts += label->Words() + "\n";
        return texts;
    }

    // Scrolls to the row and taps it with a finger, so an exception of its action is logged as in the game.
    void Click(const std::string& captions) { Click(*Row(captions)); }
    void Click(SceneObject& row) {
        game.engine.Root().LayOut();  // and no frame, in which a page that changes could take the row away
        if (auto view = row.GetInParents<ScrollView>()) {
            float below = view->Object().Bounds().Center().y - row.Bounds().Center().y;
            view->SetOffset({0, std::clamp(view->Offset().y + below, 0.0f, view->Range().y)});
        }
        Hold(row.Bounds().Center(), 0);
    }
    void Hold(Vec2 point, float seconds) {  // the screen has the canvas's size
        SendTouch(TouchPhase::Began, point);
        for (float end = time + seconds; time < end;) SendTouch(TouchPhase::Stationary, point);
        SendTouch(TouchPhase::Ended, point);
        Step();
    }
    void HoldCorner(const std::string& holdButton) {
        Hold(Find(holdButton)->Bounds().Center(), 0.8f);
        Wait(0.75f);  // a popup that sells something takes no press before that
    }
    void SendTouch(TouchPhase phase, Vec2 point) {
        game.engine.input.touches = {{.phase = phase, .position = point}};
        Step();
        game.engine.input.touches.clear();
    }
    void Type(const std::string& captions, const std::string& text, bool submits = false) {  // in place of its text
        auto entry = Row(captions)->GetInChildren<TextEntry>();
        entry->SetFocus(true);
        entry->SetText(text);
        entry->changed.Raise(text);
        if (submits) game.engine.input.keys = {Key::Enter};
        Step();
        game.engine.input.keys.clear();
        Step();
    }

private:
    static Ref<SceneObject> ShownBelow(SceneObject& parent, const std::string& name) {
        for (SceneObject* child : parent.Children()) {
            if (!child->IsActiveSelf()) continue;
            if (child->name == name) return child;
            if (auto found = ShownBelow(*child, name)) return found;
        }
        return nullptr;
    }
};

// One session after another on the same device.
struct DebugSessions : testing::Test {
    struct Session : DebugBench {
        using DebugBench::DebugBench;
        void TestBody() override {}
    };
    Session& Restart() {
        session.reset();
        return session.emplace(GameSetup{.player = folder.path + "/player"});
    }
    TemporaryFolder folder;
    std::optional<Session> session;
};

struct ProductionBench : DebugBench {
    ProductionBench() : DebugBench({.environment = GameManagerEnvironment::Production}) {}
};
