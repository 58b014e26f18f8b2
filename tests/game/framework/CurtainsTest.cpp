/*
 * Follows the menu's curtains through closing and opening, with sounds and callbacks noted in one
 * list so that their order can be compared. The listener for the closing throws on purpose, and
 * the curtains must still open. Times are part of the notes.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/effects/CurtainsController.h"

#include <gtest/gtest.h>

TEST(Curtains, HideWhatChangesBehindThem) {
    RegisterTypesOnce();
    GameRefs refs;
    Engine engine;
    std::vector<std::string> heard;
    Ref<SceneObject> scene = LoadObject("Assets/Scenes/MainMenuScene");
    Ref<CurtainsController> curtains = MainMenu().CurtainsController;
    engine.sounds.played.Add(scene.Get(), [&heard](std::string sound) { heard.push_back(sound); });
    auto note = [&](const char* what) {
        return [&heard, what, &engine] { heard.push_back(fmt::format("{} after {:.1f}", what, engine.loop.time)); };
    };
    auto closed = note("closed"), opened = note("open");
    curtains->OnCurtainsFinishedClosing.Add(scene.Get(), [&closed] {
        closed();
        throw std::runtime_error("no new kitchen");  // they open all the same
    });
    curtains->OnCurtainsFinishedOpening.Add(scene.Get(), [&opened] { opened(); });
    auto frames = [&](int count) {
        while (count--) engine.Step(0.0625f);
    };
    // The exception thrown above is expected, so the log is silenced until the old sink is put
    // back.
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    curtains->CloseCurtains("gong");
    // 25 frames are 1.56 seconds, just after the closing at 1.5, when the curtains must hold back
    // touches. 40 more lead past the opening at 3.7.
    frames(25);
    EXPECT_TRUE(engine.HitAt({540, 960}));
    frames(40);
    curtains->CloseCurtains();
    SetLogSink(before);
    // The named sound replaces the usual one for the first closing. The first swipe belongs to the
    // opening and the last to the second closing.
    EXPECT_EQ(heard, (std::vector<std::string>{"gong", "closed after 1.5", "ui/swipe", "open after 3.7", "ui/swipe"}));
    scene->Destroy();
    EXPECT_FALSE(MainMenu().CurtainsController);
}
