#include "base/Easing.h"

#include <gtest/gtest.h>

TEST(Easing, CurvesGoFromStartToEndThroughTheirMiddle) {
    struct {
        TweenType type;
        float middle, end = 1, start = 0;
    } cases[] = {{TweenType::Linear, 0.5f},
                 {TweenType::Sine_EaseOut, 0.70711f},
                 {TweenType(23), 0.5f},
                 {TweenType::Quad_EaseOut, 0.75f},
                 {TweenType::Cubic_EaseOut, 0.875f},
                 {TweenType::Quart_EaseIn, 0.0625f},
                 {TweenType::Quint_EaseInOut, 0.5f},
                 {TweenType::Expo_EaseIn, 0.03025f, 0.999f},
                 {TweenType::Expo_EaseInOut, 0.5f, 0.99951f, 0.00049f},
                 {TweenType::Circ_EaseOut, 0.86603f},
                 {TweenType::Back_EaseIn, -0.08770f},
                 {TweenType::Back_EaseOut, 1.08770f},
                 {TweenType::Back_EaseInOut, 0.5f},
                 {TweenType::Bounce_EaseOut, 0.765625f},
                 {TweenType::Bounce_EaseIn, 0.234375f}};
    for (auto& each : cases) {
        SCOPED_TRACE(int(each.type));
        EXPECT_NEAR(EasingUtil::tweenTo(0, each.type), each.start, 1e-5);
        EXPECT_NEAR(EasingUtil::tweenTo(0.5f, each.type), each.middle, 1e-4);
        EXPECT_NEAR(EasingUtil::tweenTo(1, each.type), each.end, 1e-4);
    }
    EXPECT_TRUE(std::isfinite(EasingUtil::elasticEaseInOut(0.3f, 0)));
}

TEST(Easing, FamiliesBeginOrEndInTheirWay) {
    EXPECT_FLOAT_EQ(Ease(EaseMethod::EaseInCubic, 0.5f), 0.125f);
    EXPECT_FLOAT_EQ(Ease(EaseMethod::EaseOutCubic, 0.5f), 0.875f);
    EXPECT_FLOAT_EQ(Ease(EaseMethod::EaseInOutCubic, 0.25f), 0.0625f);
    for (int method = 0; method <= int(EaseMethod::EaseInOutBounce); ++method) {
        EXPECT_NEAR(Ease(EaseMethod(method), 0), 0, 0.002f) << method;
        EXPECT_NEAR(Ease(EaseMethod(method), 1), 1, 0.002f) << method;
    }
}
