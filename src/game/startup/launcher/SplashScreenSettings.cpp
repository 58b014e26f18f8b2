/*
 * Plays the splash in sequence: the logo fades in, stands for a while, then the whole splash fades
 * out and is switched off.
 */
#include "SplashScreenSettings.h"

#include "engine/Engine.h"

// Fading from 0 to 1 over 2 seconds gives 0.25 after 0.5. The loop ends short of the target, so
// the last line sets it exactly; 0 seconds jump straight there.
static Routine FadeAlpha(Ref<SceneObject> object, float from, float to, float seconds) {
    for (float elapsed = 0; elapsed < seconds; elapsed += Engine::Current().delta) {
        object->alpha = std::lerp(from, to, elapsed / seconds);
        co_await NextFrame();
    }
    object->alpha = to;
}

Routine SplashScreenSettings::Fade() {
    co_await FadeAlpha(LogoImage, 0, 1, SplashFadeInTime);
    co_await Seconds(SplashScreenShowTime);
    co_await FadeAlpha(SplashCanvasGroup, 1, 0, SplashFadeOutTime);
    SplashCanvasGroup->SetActive(false);
}

void SplashScreenSettings::Describe(Fields& fields) {
    fields("splashCanvasGroup", SplashCanvasGroup).Required();
    fields("logoImage", LogoImage).Required();
    fields("splashFadeInTime", SplashFadeInTime);
    fields("splashScreenShowTime", SplashScreenShowTime);
    fields("splashFadeOutTime", SplashFadeOutTime);
}
