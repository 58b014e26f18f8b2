#include "Easing.h"

#include <numbers>

namespace EasingUtil {
static constexpr float pi = std::numbers::pi_v<float>;
static constexpr float overshoot = 1.70158f, overshootBothWays = overshoot * 1.525f;

static float Power(float t, int exponent) { return exponent == 1 ? t : t * Power(t, exponent - 1); }

// The first half rises like `t` to the power, the second half is the first one turned round.
static float BothWays(float t, int exponent) {
    return t < 0.5f ? Power(2 * t, exponent) / 2 : 1 - Power(2 - 2 * t, exponent) / 2;
}

float linear(float t) { return t; }
float sineEaseIn(float t) { return 1 - std::cos(t * pi / 2); }
float sineEaseOut(float t) { return std::sin(t * pi / 2); }
float sineEaseInOut(float t) { return (1 - std::cos(pi * t)) / 2; }
float quadEaseIn(float t) { return t * t; }
float quadEaseOut(float t) { return -t * (t - 2); }
float quadEaseInOut(float t) { return BothWays(t, 2); }
float cubicEaseIn(float t) { return Power(t, 3); }
float cubicEaseOut(float t) { return Power(t - 1, 3) + 1; }
float cubicEaseInOut(float t) { return BothWays(t, 3); }
float quartEaseIn(float t) { return Power(t, 4); }
float quartEaseOut(float t) { return 1 - Power(t - 1, 4); }
float quartEaseInOut(float t) { return BothWays(t, 4); }
float quintEaseIn(float t) { return Power(t, 5); }
float quintEaseOut(float t) { return Power(t - 1, 5) + 1; }
float quintEaseInOut(float t) { return BothWays(t, 5); }
float expoEaseIn(float t) { return t == 0 ? 0 : std::exp2(10 * (t - 1)) - 0.001f; }
float expoEaseOut(float t) { return t == 1 ? 1 : 1 - std::exp2(-10 * t); }
float expoEaseInOut(float t) {
    float u = 2 * t - 1;
    return u < 0 ? std::exp2(10 * u) / 2 : (2 - std::exp2(-10 * u)) / 2;
}
float circEaseIn(float t) { return 1 - std::sqrt(1 - t * t); }
float circEaseOut(float t) { return std::sqrt(1 - (t - 1) * (t - 1)); }
float circEaseInOut(float t) {
    float d = 2 * t;
    return d < 1 ? (1 - std::sqrt(1 - d * d)) / 2 : (std::sqrt(1 - (d - 2) * (d - 2)) + 1) / 2;
}
float backEaseIn(float t) { return t * t * ((overshoot + 1) * t - overshoot); }
float backEaseOut(float t) {
    float u = t - 1;
    return u * u * ((overshoot + 1) * u + overshoot) + 1;
}
float backEaseInOut(float t) {
    float d = 2 * t, u = d - 2;
    if (d < 1) return d * d * ((overshootBothWays + 1) * d - overshootBothWays) / 2;
    return u * u * ((overshootBothWays + 1) * u + overshootBothWays) / 2 + 1;
}
float bounceEaseIn(float t) { return 1 - bounceTime(1 - t); }
float bounceEaseOut(float t) { return bounceTime(t); }
float bounceEaseInOut(float t) { return t < 0.5f ? (1 - bounceTime(1 - 2 * t)) / 2 : bounceTime(2 * t - 1) / 2 + 0.5f; }
float quadraticIn(float t) { return quadEaseIn(t); }
float quadraticOut(float t) { return quadEaseOut(t); }
float quadraticInOut(float t) { return quadEaseInOut(t); }

float elasticEaseIn(float t, float period) {
    if (t == 0 || t == 1) return t;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * pi / period);
}
float elasticEaseOut(float t, float period) {
    if (t == 0 || t == 1) return t;
    return std::exp2(-10 * t) * std::sin((t - period / 4) * pi / period) + 1;
}
float elasticEaseInOut(float t, float period) {
    if (t == 0 || t == 1) return t;
    if (period == 0) period = 0.45f;
    float u = 2 * t - 1, wave = std::sin((u - period / 4) * pi / period);
    return u < 0 ? -std::exp2(10 * u) * wave / 2 : std::exp2(-10 * u) * wave / 2 + 1;
}
float easeIn(float t, float rate) { return std::pow(t, rate); }
float easeOut(float t, float rate) { return std::pow(t, 1 / rate); }
float easeInOut(float t, float rate) {
    return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
}

float bounceTime(float t) {
    auto bounce = [t](double middle, double height) { return float(7.5625 * (t - middle) * (t - middle) + height); };
    if (t < 1 / 2.75) return bounce(0, 0);
    if (t < 2 / 2.75) return bounce(1.5 / 2.75, 0.75);
    if (t < 2.5 / 2.75) return bounce(2.25 / 2.75, 0.9375);
    return bounce(2.625 / 2.75, 0.984375);
}

float spring(float t) {
    float rest = 1 - t;
    return (std::sin(t * pi * (0.2f + 2.5f * Power(t, 3))) * std::pow(rest, 2.2f) + t) * (1 + 1.2f * rest);
}

float BezierLocation(float a, float b, float c, float d, float t) {
    float s = 1 - t;
    return s * s * s * a + 3 * t * s * s * b + 3 * t * t * s * c + t * t * t * d;
}

float tweenTo(float time, TweenType type) {
    switch (type) {
    case TweenType::Linear: return linear(time);
    case TweenType::Sine_EaseIn: return sineEaseIn(time);
    case TweenType::Sine_EaseOut: return sineEaseOut(time);
    case TweenType::Quad_EaseIn: return quadEaseIn(time);
    case TweenType::Quad_EaseOut: return quadEaseOut(time);
    case TweenType::Quad_EaseInOut: return quadEaseInOut(time);
    case TweenType::Cubic_EaseIn: return cubicEaseIn(time);
    case TweenType::Cubic_EaseOut: return cubicEaseOut(time);
    case TweenType::Cubic_EaseInOut: return cubicEaseInOut(time);
    case TweenType::Quart_EaseIn: return quartEaseIn(time);
    case TweenType::Quart_EaseOut: return quartEaseOut(time);
    case TweenType::Quart_EaseInOut: return quartEaseInOut(time);
    case TweenType::Quint_EaseIn: return quintEaseIn(time);
    case TweenType::Quint_EaseOut: return quintEaseOut(time);
    case TweenType::Quint_EaseInOut: return quintEaseInOut(time);
    case TweenType::Expo_EaseIn: return expoEaseIn(time);
    case TweenType::Expo_EaseOut: return expoEaseOut(time);
    case TweenType::Expo_EaseInOut: return expoEaseInOut(time);
    case TweenType::Circ_EaseIn: return circEaseIn(time);
    case TweenType::Circ_EaseOut: return circEaseOut(time);
    case TweenType::Circ_EaseInOut: return circEaseInOut(time);
    case TweenType::Back_EaseIn: return backEaseIn(time);
    case TweenType::Back_EaseOut: return backEaseOut(time);
    case TweenType::Back_EaseInOut: return backEaseInOut(time);
    case TweenType::Bounce_EaseIn: return bounceEaseIn(time);
    case TweenType::Bounce_EaseOut: return bounceEaseOut(time);
    case TweenType::Bounce_EaseInOut: return bounceEaseInOut(time);
    default: return sineEaseInOut(time);
    }
}
}

static float elastic(float t) { return EasingUtil::elasticEaseIn(t, 0.3f); }

float Ease(EaseMethod method, float t) {
    using namespace EasingUtil;
    if (method == EaseMethod::Linear) return t;
    if (method == EaseMethod::Spring) return spring(t);
    // Each begins as its family does, ends so, or both.
    static constexpr float (*families[])(float) = {quadEaseIn, cubicEaseIn, quartEaseIn, quintEaseIn, sineEaseIn,
                                                   expoEaseIn, circEaseIn,  backEaseIn,  elastic,     bounceEaseIn};
    int place = int(method) - int(EaseMethod::EaseInQuad);
    auto family = families[place / 3];
    if (place % 3 == 0) return family(t);
    if (place % 3 == 1) return 1 - family(1 - t);
    return t < 0.5f ? family(2 * t) / 2 : 1 - family(2 - 2 * t) / 2;
}
