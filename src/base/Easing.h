#pragma once
// Easing curves: each maps a time from 0 to 1 to a progress, which may overshoot.
#include "Fields.h"

ENUM(TweenType, Linear = 0, Sine_EaseIn = 1, Sine_EaseOut = 2, Sine_EaseInOut = 3, Quad_EaseIn = 4, Quad_EaseOut = 5,
     Quad_EaseInOut = 6, Cubic_EaseIn = 7, Cubic_EaseOut = 8, Cubic_EaseInOut = 9, Quart_EaseIn = 10,
     Quart_EaseOut = 11, Quart_EaseInOut = 12, Quint_EaseIn = 13, Quint_EaseOut = 14, Quint_EaseInOut = 15,
     Expo_EaseIn = 16, Expo_EaseOut = 17, Expo_EaseInOut = 18, Circ_EaseIn = 19, Circ_EaseOut = 20, Circ_EaseInOut = 21,
     Back_EaseIn = 25, Back_EaseOut = 26, Back_EaseInOut = 27, Bounce_EaseIn = 28, Bounce_EaseOut = 29,
     Bounce_EaseInOut = 30);

namespace EasingUtil {
float tweenTo(float time, TweenType type);  // a number that is no type: Sine_EaseInOut

float linear(float t);
float sineEaseIn(float t), sineEaseOut(float t), sineEaseInOut(float t);
float quadEaseIn(float t), quadEaseOut(float t), quadEaseInOut(float t);
float cubicEaseIn(float t), cubicEaseOut(float t), cubicEaseInOut(float t);
float quartEaseIn(float t), quartEaseOut(float t), quartEaseInOut(float t);
float quintEaseIn(float t), quintEaseOut(float t), quintEaseInOut(float t);
float expoEaseIn(float t), expoEaseOut(float t), expoEaseInOut(float t);  // their ends are off by up to 0.001
float circEaseIn(float t), circEaseOut(float t), circEaseInOut(float t);
float backEaseIn(float t), backEaseOut(float t), backEaseInOut(float t);
float bounceEaseIn(float t), bounceEaseOut(float t), bounceEaseInOut(float t);
float quadraticIn(float t), quadraticOut(float t), quadraticInOut(float t);

float elasticEaseIn(float t, float period), elasticEaseOut(float t, float period);
float elasticEaseInOut(float t, float period);  // a period of 0 is 0.45
float easeIn(float t, float rate), easeOut(float t, float rate), easeInOut(float t, float rate);

float bounceTime(float t);
float spring(float t);                                              // swings to its end
float BezierLocation(float a, float b, float c, float d, float t);  // of a cubic curve with these control values
}

// How a thing gets from one place to another, where data says so.
ENUM(EaseMethod, Linear, Spring, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseInCubic, EaseOutCubic, EaseInOutCubic,
     EaseInQuart, EaseOutQuart, EaseInOutQuart, EaseInQuint, EaseOutQuint, EaseInOutQuint, EaseInSine, EaseOutSine,
     EaseInOutSine, EaseInExpo, EaseOutExpo, EaseInOutExpo, EaseInCirc, EaseOutCirc, EaseInOutCirc, EaseInBack,
     EaseOutBack, EaseInOutBack, EaseInElastic, EaseOutElastic, EaseInOutElastic, EaseInBounce, EaseOutBounce,
     EaseInOutBounce);
float Ease(EaseMethod method, float t);
