/*
 * Ties a live label, a slider from 0 to 4 and a reset button to the main loop's time scale, where
 * 0.5 reads as 50%.
 */
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Slows the game down, stops it or speeds it up.
class TimeScalePage : public DebugMenuPage {
    static double& TimeScale() { return MainLoop::Current().timeScale; }

    void OnPageOpened() override {
        AddLiveLabel([] { return fmt::format("TimeScale: {:.0f}%", TimeScale() * 100); });
        auto slider = AddSlider("Time scale", float(TimeScale()), 0, 4, [](float scale) { TimeScale() = scale; });
        AddButton("Reset", [slider] {
            TimeScale() = 1;
            // The slider holds a value of its own, so it is reset too.
            slider->SetValue(1);
        });
    }
};
DEBUG_PAGE(TimeScalePage);
