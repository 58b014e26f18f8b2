/*
 * Takes a piece of text through being created, shown, dismissed and shown again by a widget
 * controller, and checks its place and which callbacks are heard. A widget must be created before
 * it can be shown, and a motion reports at its end unless another one breaks it off. The second
 * test checks that offsets count from a fixed place.
 */
#include "game/framework/widgets/ContainerWidgets.h"
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"

#include <gtest/gtest.h>

TEST(ContainerWidgets, SlideInFromTheSide) {
    RegisterTypesOnce();
    Engine engine;
    auto canvas = LoadScreen<TutorialPromptPositionData>("Tutorial/Prefabs/TutorialPromptCanvas");
    SceneObject& text = SceneObject::Create("text");
    Ref<ContainableUIComponent> contents = &text.Add<ContainableUIComponent>();
    std::string heard;
    auto note = [&heard](const char* what) { return [&heard, what] { heard += what; }; };
    auto frames = [&](float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) engine.Step();
        return text.Position().x;
    };
    {
        // The controller has a scope of its own so that it ends before the checks below, while the
        // Ref to the contents lives on and can be seen to go empty.
        UIWidgetController controller(canvas);
        controller.ShowWidget(false, note("?"));  // there is nothing to show
        controller.CreateWidget(contents, WidgetPosition::TopCentre, {0, -100}, SlideInDirection::Right);
        // The start is 1080 + 492 = 1572, which is 1032 to the right of the centre at 540. From
        // the left it is -492, the same distance on the other side.
        EXPECT_EQ(text.Position(), (Vec2{1080 + 984 / 2, 1400}));
        controller.ShowWidget(false, note("shown "));
        // Showing what is already on its way in does not start it again, and this callback is
        // never heard.
        controller.ShowWidget(false, note("?"));
        EXPECT_GT(frames(0.1f), 540);
        EXPECT_EQ(frames(0.5f), 540);
        EXPECT_EQ(controller.GetPromptTransform(), Ref(&text));
        controller.DismissWidget(false, note("gone "));
        frames(0.1f);
        controller.ShowWidget(true, note("back "));  // breaks off the way out
        EXPECT_EQ(frames(0.5f), 540);
        EXPECT_EQ(text.Parent()->alpha, 1);
        controller.DismissWidget(true);
        EXPECT_EQ(text.Parent()->alpha, 0) << "or a wider window would show it";
        controller.CreateWidget(contents, WidgetPosition::MiddleCentre, {}, SlideInDirection::Left);
        EXPECT_EQ(text.Position().x, -984 / 2);
    }
    EXPECT_FALSE(contents) << "it ends with the controller";
    EXPECT_EQ(heard, "shown back ");
}

TEST(ContainerWidgets, TheActionTextMovesFromItsOwnPlace) {
    RegisterTypesOnce();
    Engine engine;
    Ref<SceneObject> canvas = LoadObject("Tutorial/Prefabs/TutorialPromptCanvas"), text = canvas->Find("actionText");
    Ref<TutorialActionTextController> controller = canvas->Get<TutorialActionTextController>();
    controller->SetVisibility(true);
    EXPECT_TRUE(text->IsActive());
    // The offsets do not add up: 30 gives 280, and after the reset 50 gives 300, not 330.
    for (float offset : {30.0f, 50.0f}) {
        controller->ResetActionTextPosition();
        controller->SetOffset({0, offset});
        EXPECT_EQ(text->y, 250 + offset);
    }
}
