#pragma once
#include "engine/Scene.h"

// The first moments of the game: the logo fades in on a plain splash screen, which then fades out.  Times in seconds.
struct SplashScreenSettings {
    Ref<SceneObject> SplashCanvasGroup, LogoImage;
    float SplashFadeInTime = 0, SplashScreenShowTime = 0, SplashFadeOutTime = 0;

    Routine Fade();
    void Describe(Fields& fields);
};
