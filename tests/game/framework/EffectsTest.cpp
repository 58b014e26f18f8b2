/*
 * Tries out visual effects and camera motions on objects built in code or loaded from test data,
 * stepping the engine and checking positions, opacity, hits and lifetimes. The usual path is to
 * start an effect, look at it halfway and then again after its time is up, when it must stand
 * exactly at its goal or be gone. Several tests also break in midway, by a second order or by
 * hiding the object, since that is where such effects go wrong.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/effects/AnimatedMessagingGameComponent.h"
#include "game/framework/effects/ArcingSelfDestructor.h"
#include "game/framework/effects/DarkenLayerController.h"
#include "game/framework/effects/HideableUIElement.h"
#include "game/framework/effects/ParticleSystemManager.h"
#include "game/framework/effects/PerspectiveSprite.h"
#include "game/framework/effects/ScreenMask.h"
#include "game/framework/layout/CameraController.h"
#include "game/framework/utilities/CoroutineUtils.h"

#include <gtest/gtest.h>

namespace {
struct Effects : testing::Test {
    static void SetUpTestSuite() { RegisterTypesOnce(); }
    Engine engine;
    Effects() { engine.Mount("tests/game/framework/data"); }
    void Frames(float seconds) {
        // A little less than the asked time is the limit, so that rounding cannot add a step: 0.2
        // gives four steps of 0.05.
        for (float time = 0; time < seconds - 0.01f; time += 0.05f) engine.Step(0.05f);
    }
};
}

TEST_F(Effects, EndWithTheirLastParticle) {
    ParticleSystemManager& manager = SceneObject::Create("effects").Add<ParticleSystemManager>();
    SceneObject& token = SceneObject::Create("token");
    token.x = 200;
    auto stays = manager.CreateParticleFX("Sparks", token), follows = manager.CreateChildParticleFX("Sparks", token);
    // The token moves after both effects were made, which tells them apart: one stays at 540 + 200
    // = 740 and the child goes along to 540 + 300 = 840.
    token.x = 300;
    Frames(0.2f);
    EXPECT_EQ(stays->Position().x, 740);
    EXPECT_EQ(follows->Position().x, 840);
    EXPECT_EQ(stays->Get<Particles>()->Count(), 4);
    Frames(0.5f);
    EXPECT_TRUE(stays);  // its second system begins later
    Frames(0.5f);
    EXPECT_FALSE(stays || follows);
    int made = 0;
    while (manager.CreateParticleFX("Sparks", Vec2())) ++made;
    EXPECT_EQ(made, 99) << "of two systems each";
}

TEST_F(Effects, ClipsAskForThemByMessages) {
    Ref<SceneObject> token = LoadObject("Token");
    std::string heard;
    token->Get<AnimatedMessagingGameComponent>()->RegisterMessageCallbacks(
        std::make_shared<AnimatedMessagingGameComponent::Callbacks>(AnimatedMessagingGameComponent::Callbacks{
            {"createParticleFX",
             [&](const std::string& value, SceneObject& object) { heard += object.name + ": " + value; }}}));
    Frames(0.2f);
    // Both the message and its value come from the clip of the loaded object. The callback gets
    // that object as well, so one set of callbacks can serve several.
    EXPECT_EQ(heard, "token: Sparks");
    EXPECT_FALSE(token) << "the clip has ended it";
}

TEST_F(Effects, ArcsArrive) {
    int arrived = 0;
    for (float duration : {0.0f, 1.0f}) {
        Ref<ArcingSelfDestructor> arc = &SceneObject::Create("coin").Add<ArcingSelfDestructor>();
        arc->OnDestroyedEvent.Add(&engine, [&arrived] { ++arrived; });
        arc->Initialise({100, 100}, {900, 100}, {100, 900}, {900, 900}, duration);
        // Even with a duration of 0 the object stands at its start until a frame passes. It does
        // not arrive inside Initialise, so a listener added around that call is not too late.
        EXPECT_EQ(arc->Object().Position(), (Vec2{100, 100}));
        Frames(duration / 2);
        if (duration > 0) EXPECT_GT(arc->Object().Position().y, 300);
        Frames(0.6f);
        EXPECT_FALSE(arc);
    }
    EXPECT_EQ(arrived, 2);
}

TEST_F(Effects, AMaskLetsTouchesThroughItsHoles) {
    SceneObject& button = SceneObject::Create("button");
    button.width = button.height = 100, button.x = 200;
    button.Add<Button>();
    SceneObject& cover = SceneObject::Create("mask");
    cover.anchor = Anchor::FromText("Fill");
    ScreenMask& mask = cover.Add<ScreenMask>();
    EXPECT_EQ(engine.HitAt({740, 960}), Ref(&cover));
    // The cover was made later and lies on top, so it took the touch meant for the button. Now the
    // area of the button, 690 to 790 across, lets touches through, and 540 lies outside it.
    mask.highlighted = &button;
    EXPECT_EQ(engine.HitAt({740, 960}), Ref(&button));
    EXPECT_EQ(engine.HitAt({540, 960}), Ref(&cover));
}

TEST_F(Effects, MotionsEndWhereTheyShall) {
    Ref<SceneObject> object = &SceneObject::Create("object");
    // The component is here just to run the routines. Its own arc is never begun, so it does not
    // end the object.
    ArcingSelfDestructor& host = object->Add<ArcingSelfDestructor>();
    host.StartRoutine(CoroutineUtils::MoveTo(object, {100, 0}, 0.5f));
    Frames(0.25f);
    EXPECT_NEAR(object->x, 50, 20);
    Frames(0.25f);
    EXPECT_EQ(object->x, 100);
    host.StartRoutine(CoroutineUtils::MoveTo(object, {0, 0}, 0));
    // No frame has passed: with a duration of 0 the routine reaches its goal while it is being
    // started.
    EXPECT_EQ(object->x, 0);
    std::vector<float> parts;
    host.StartRoutine(CoroutineUtils::NormalisedTimeFunction(0.2f, [&](float part) { parts.push_back(part); }));
    Frames(1);
    // Four frames of 0.05 fill the 0.2 seconds, and the last part must be exactly 1, or whatever
    // is driven by it would stop short of its goal.
    EXPECT_EQ(parts.size(), 4u);
    EXPECT_EQ(parts.back(), 1);
}

TEST_F(Effects, LidsOpenAboutTheirHinge) {
    SceneObject& object = SceneObject::Create("lid");
    object.width = object.height = 100;
    PerspectiveSprite& lid = object.Add<PerspectiveSprite>();
    lid.perspective.lockBottomSide = true;
    lid.perspective.rotationX = 30;
    Painter painter;
    lid.Draw(painter, object.LocalRect());
    std::string corners;
    for (const Vertex& corner : painter.vertices)
        corners += fmt::format("{:.1f} {:.1f}, ", corner.position.x, corner.position.y);
    // Turned by 30 degrees, half the height shrinks to 50 * cos 30 = 43.3. The locked bottom side
    // keeps its full width of 100, and the far side narrows to 95.
    EXPECT_EQ(corners, "-50.0 -43.3, 50.0 -43.3, 47.5 43.3, -47.5 43.3, ");
}

TEST_F(Effects, ACameraStaysInItsBounds) {
    SceneObject& world = SceneObject::Create("world");
    CameraController& camera = world.Add<CameraController>();
    camera.Translate({100, 0});
    EXPECT_EQ(world.x, 0) << "nothing more is to be seen";
    // The soft bounds reach 740 to each side and the hard ones 840, and half the screen is 540
    // wide. So a push stops at 840 - 540 = 300, and once released the view settles at 740 - 540 =
    // 200. The world moves against the camera, hence the minus signs.
    camera.SetMovementBounds({-740, -960, 1480, 1920}, {-840, -960, 1680, 1920});
    camera.Translate({1000, 0});
    EXPECT_EQ(world.x, -300);
    camera.ResetVelocityValues();
    camera.ApplyVelocity = true;
    Frames(3);
    EXPECT_NEAR(world.x, -200, 1) << "springs back";
    // The inverse finds the place in the world that lies under this screen point. After zooming,
    // the same place must still be there.
    Vec2 place = world.ToScreen().Inverse() * Vec2{800, 1200};
    camera.ZoomTowardsPoint(480, {800, 1200});
    EXPECT_NEAR((world.ToScreen() * place - Vec2{800, 1200}).Length(), 0, 0.1f);
    Frames(0.1f);
    EXPECT_LT(camera.Size(), 480) << "the zoom glides on";
    Frames(1);
    EXPECT_GT(camera.Size(), 240) << "but not beyond its soft bounds";
    bool isThere = false;
    camera.AnimateToPosition({0, 0}, 960, [&] { isThere = true; });
    Frames(1);
    EXPECT_TRUE(isThere);
    EXPECT_EQ(world.scale, 1);
}

TEST_F(Effects, ADarkLayerComesAndGoes) {
    GameRefs refs;
    Ref<SceneObject> scene = LoadObject("Dark");
    // The layer is looked up by name in the current scene, which is why this test needs GameRefs
    // and loads a scene first.
    auto layer = CurrentScene().GetNamedSceneObject<DarkenLayerController>("BoardOverlayDarkening");
    Ref<SceneObject> dark = scene->Find("dark");
    layer->Show();
    Frames(0.5f);
    EXPECT_TRUE(dark->IsActive());
    layer->Show();  // as after the banner of a win: it must not blink
    Frames(0.05f);
    // Showing a layer that is already dark must not start its fade again from nothing.
    EXPECT_EQ(dark->alpha, 1);
    layer->Hide();
    layer->Show();
    layer->Hide();  // the last word counts
    Frames(0.5f);
    EXPECT_FALSE(dark->IsActive());
    layer->Hide();
    Frames(0.05f);
    EXPECT_FALSE(dark->IsActive());
    // The refs are local and end before the fixture's engine, so the scene is taken down while
    // they still exist.
    scene->Destroy();
}

TEST_F(Effects, ElementsMakeRoomForAModeAndComeBackAsTheyWere) {
    SceneObject& screen = SceneObject::Create("screen");
    SceneObject& button = SceneObject::Create("button", &screen);
    SceneObject& notice = SceneObject::Create("notice", &screen);
    SceneObject& absent = SceneObject::Create("absent", &screen);
    button.Add<HideableUICanvasAlpha>();
    // One element refuses touches from the outset, to show that coming back restores the earlier
    // state instead of switching touches on.
    notice.takesTouches = false;
    notice.Add<HideableUICanvasAlpha>();
    absent.Add<HideableUICanvasAlpha>();
    absent.SetActive(false);
    Frames(0.1f);

    // Touches stop at once although the fade takes its time, so that nobody can press what is on
    // its way out. Elements in inactive objects are reached too and jump to their end.
    HideableUIElement::ShowAll(screen, false);
    EXPECT_EQ(absent.alpha, 0) << "nobody sees it fade";
    EXPECT_FALSE(button.takesTouches || button.isInteractable) << "from the first frame on";
    Frames(0.1f);
    EXPECT_NEAR(button.alpha, 0.5f, 0.3f);
    HideableUIElement::ShowAll(screen, true);  // in the middle of it
    button.SetActive(false);
    EXPECT_EQ(button.alpha, 1) << "a fade that nobody sees any more is at its end";
    Frames(0.3f);
    EXPECT_EQ(notice.alpha, 1);
    // The button got its flags back although it was hidden in the middle of the fade. The two
    // flags are restored separately, as the notice is interactable and still takes no touches.
    EXPECT_TRUE(button.takesTouches && button.isInteractable && notice.isInteractable);
    EXPECT_FALSE(notice.takesTouches) << "as it was before";
}
