/*
 * Steps two small effects frame by frame: one turns an object by the way it has moved since the
 * last frame, the other shows a short-lived glow on an image.
 */
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/effects/RotateToFaceDirectionOfMovement.h"
#include "game/framework/effects/UIGemGlowComponent.h"

#include <gtest/gtest.h>

TEST(SmallViews, AFlyingThingPointsBackAlongItsWay) {
    Engine engine;
    SceneObject& thing = SceneObject::Create("thing");
    thing.Add<RotateToFaceDirectionOfMovement>();
    engine.Step();
    // The second entry repeats the first place: without movement there is no direction, so the
    // rotation stays at 90.
    for (auto [x, y, rotation] : {std::tuple{10.f, 0.f, 90.f}, {10, 0, 90}, {10, -10, 0}, {0, -10, -90}}) {
        thing.x = x, thing.y = y;
        engine.Step();
        EXPECT_NEAR(thing.rotation, rotation, 0.01);
    }
}

TEST(SmallViews, AGemGlowsOnce) {
    Engine engine;
    SceneObject& gem = SceneObject::Create("gem");
    auto& glow = gem.Add<UIGemGlowComponent>();
    // The image is set through the component's field list, as loaded data would set it.
    Field target = Fields(glow).fields.front();
    target.type->refer(target.value, &gem.Add<Image>());
    for (float expected : {0.5f, 0.0f}) {
        glow.StartShowUIGlow();
        float brightest = 0;
        // The glow is a temporary child, so its peak has to be caught on the way. The second start
        // must create none, which leaves the peak at 0.
        for (int i = 0; i < 20; ++i, engine.Step())
            if (auto copy = gem.Find("glow")) brightest = std::max(brightest, copy->alpha);
        EXPECT_NEAR(brightest, expected, 0.05);
        EXPECT_FALSE(gem.Find("glow"));
    }
}
