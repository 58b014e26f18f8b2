#include "../FrameworkTypes.h"
#include "engine/Engine.h"
#include "game/framework/ApplicationSettings.h"
#include "game/framework/quality/FPSUtils.h"
#include "game/framework/quality/QualityController.h"

#include <gtest/gtest.h>

TEST(Quality, FollowsTheRemoteSettings) {
    struct Remote : IQualitySettingsProvider {
        std::optional<QualitySettings> settings;
        std::optional<QualitySettings> FindForThisDevice() const override { return settings; }
    } remote;
    Engine engine;
    engine.isHD = false;
    QualityController controller;
    EXPECT_EQ(controller.GetCurrentQuality(), "HD") << "until something else is known";
    controller.SetRemoteSettingsService(&remote);
    EXPECT_TRUE(engine.isHD);
    remote.settings = {.name = "old phones", .isHD = false};
    remote.OnRemoteSettingsUpdated.Raise();
    EXPECT_EQ(controller.GetCurrentQuality(), "SD");
    EXPECT_EQ(controller.CurrentSettings().name, "old phones");
    EXPECT_EQ(engine.preferences.GetInt("QJ_CACHED_QUALITY_LEVEL", -1), 0);
}

TEST(Quality, TestersSeeTheFrameRate) {
    RegisterTypesOnce();
    Engine engine;
    ApplicationSettings settings{.showFPS = true};
    FPSUtils utils(settings);
    for (int i = 0; i < 3; ++i) engine.Step();
    EXPECT_EQ(engine.Root().GetInChildren<Label>()->text, "16.7 ms (60 fps)");
    utils.ToggleFPSCounter();
    EXPECT_FALSE(engine.Root().GetInChildren<Label>() || settings.showFPS);
}
