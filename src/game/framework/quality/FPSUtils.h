#pragma once
#include "engine/Scene.h"

struct ApplicationSettings;
class Label;

// Shows the frame time: green at 60 frames a second, red below 50.
class FPSCounter : public Component {
public:
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> text;
    float deltaTime = 0;  // smoothed
};

// Testers switch the counter on and off.
class FPSUtils : public Tracked {
public:
    explicit FPSUtils(ApplicationSettings& settings);
    void ToggleFPSCounter();

private:
    void TryCreateFPSCounter();
    ApplicationSettings& settings;
    Ref<SceneObject> fpsCounter;
};
