/*
 * Shows a smoothed frame time and its rate in a label, and creates or destroys that counter in
 * step with settings.showFPS.
 */
#include "FPSUtils.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/application/ApplicationSettings.h"

void FPSCounter::Update(float) {
    float now = Engine::Current().realDelta;
    // Goes a tenth of the way to the new time: 16 ms followed by 26 ms gives 17 ms. The first
    // reading is taken whole.
    deltaTime = deltaTime == 0 ? now : std::lerp(deltaTime, now, 0.1f);
    float rate = 1 / std::max(deltaTime, 0.0001f);
    text->text = fmt::format("{:.1f} ms ({:.0f} fps)", deltaTime * 1000, rate);
    // 17 ms is about 58.8 frames a second, which falls just short of green.
    text->color = Color::FromText(rate >= 59 ? "#C2F35A" : rate >= 50 ? "#FFCB2B" : "#FB5361");
}

void FPSCounter::Describe(Fields& fields) { fields("text", text).Required(); }

FPSUtils::FPSUtils(ApplicationSettings& settings) : settings(settings) {
    if (settings.showFPS) TryCreateFPSCounter();
}

void FPSUtils::TryCreateFPSCounter() {
    if (!fpsCounter) fpsCounter = LoadObject("Prefabs/Debug/FPSCounter");
    settings.showFPS = true;
}

void FPSUtils::ToggleFPSCounter() {
    if (!settings.showFPS) return TryCreateFPSCounter();
    settings.showFPS = false;
    if (fpsCounter) fpsCounter->Destroy();
}
