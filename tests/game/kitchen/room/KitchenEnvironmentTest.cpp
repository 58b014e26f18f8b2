/*
 * Runs the zoom and shake routines of the home screen's scenery and compares a text snapshot of
 * four layers before and after. A test takes the snapshot at rest first, so that equal text later
 * means that position, horizontal scale and horizontal pivot came back.
 */
#include "engine/Engine.h"
#include "game/RunningGame.h"
#include "game/kitchen/room/KitchenEnvironmentController.h"

// The scenery of the real home screen.
struct KitchenEnvironment : RunningGame {
    void SetUp() override {
        OpenHome();
        scenery = MainMenu().KitchenEnvironmentController;
        ASSERT_TRUE(scenery);
    }
    std::string Places() {
        std::string text;
        for (const char* name : {"environments", "backgroundEnvironmentRoot", "zorbelLayer", "frontEnvironmentRoot"}) {
            Ref<SceneObject> layer = Find(name);
            text += fmt::format("{:.1f} {:.1f} {:.2f} {:.1f}, ", layer->x, layer->y, layer->scaleX, layer->pivot.x);
        }
        return text;
    }
    void Run(Routine routine, float seconds) {
        const Routine& running = scenery->StartRoutine(std::move(routine));
        Wait(seconds);
        // Stops the routine even if it has not finished, so a later movement may have to start
        // from a half-done one.
        running.Stop();
    }
    Ref<KitchenEnvironmentController> scenery;
};

TEST_F(KitchenEnvironment, IsAtRestAfterEachMovement) {
    const std::string rest = Places();
    Run(scenery->ZoomIn(0), 0.05f);
    EXPECT_GT(Find("frontEnvironmentRoot")->scaleX, 1.1f) << "at once, and it stays zoomed in";
    EXPECT_EQ(Find("frontEnvironmentRoot")->pivot.x, 0.5f);
    Run(scenery->ZoomOut(0.5f), 0.7f);
    EXPECT_EQ(Places(), rest);
    Run(scenery->PlayScreenShake(40, 0.3f), 0.5f);
    EXPECT_EQ(Places(), rest);
}

TEST_F(KitchenEnvironment, ZoomsFromItsRestAfterAMovementThatWasStopped) {
    const std::string rest = Places();
    Run(scenery->ZoomIn(1), 0.5f);
    EXPECT_NE(Places(), rest);
    // Has to end at the rest from before the stopped zoom, not where the layers stood when this
    // began.
    Run(scenery->ZoomOut(0.1f), 0.3f);
    EXPECT_EQ(Places(), rest);
}
