/*
 * Checks how quality settings for a device reach the engine and the asset caches, and tries the
 * frame rate display and the loading time recorder beside them. Local providers stand in for the
 * remote settings: a test changes their fields, then raises the update event or hands the provider
 * over again, and the quality controller reads them anew. What follows is seen in the engine, in
 * its preferences or in the events of the cleanup controller.
 */
#include "../FrameworkTypes.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/application/ApplicationSettings.h"
#include "game/framework/quality/CachedAssetCleanupController.h"
#include "game/framework/quality/FPSUtils.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/quality/QualityController.h"
#include "packages/AssetBundles/AssetManager.h"

#include <gtest/gtest.h>

TEST(Quality, FollowsTheRemoteSettings) {
    struct Remote : IQualitySettingsProvider {
        std::optional<QualitySettings> settings;
        std::optional<QualitySettings> FindForThisDevice() const override { return settings; }
    } remote;
    Engine engine;
    // Starts at the opposite of the expected value, so the check below proves that the controller
    // has set it.
    engine.isHD = false;
    QualityController controller;
    EXPECT_EQ(controller.GetCurrentQuality(), "HD") << "until something else is known";
    controller.SetRemoteSettingsService(&remote);
    EXPECT_TRUE(engine.isHD);
    // Changing the provider alone does nothing yet; the controller asks again when the event is
    // raised.
    remote.settings = {.name = "old phones", .isHD = false};
    remote.OnRemoteSettingsUpdated.Raise();
    EXPECT_EQ(controller.GetCurrentQuality(), "SD");
    EXPECT_EQ(controller.CurrentSettings().name, "old phones");
    // The level is stored as well, 0 for SD. The default of -1 would show that nothing was
    // written.
    EXPECT_EQ(engine.preferences.GetInt("QJ_CACHED_QUALITY_LEVEL", -1), 0);
}

TEST(Quality, CachesAreDroppedWhereMemoryIsShort) {
    struct Remote : IQualitySettingsProvider {
        QualitySettings settings;
        std::optional<QualitySettings> FindForThisDevice() const override { return settings; }
    } remote;
    Engine engine;
    QualityController quality;
    AssetManager assets;
    CachedAssetCleanupController cleanup(quality, assets);
    std::string requests;
    cleanup.OnCacheCleanupRequested.Add(
        &cleanup, [&](bool isForSceneTransition) { requests += isForSceneTransition ? "scene " : "away "; });
    // The round that must ask for nothing comes first, because the requests are not cleared in
    // between.
    for (bool isMemoryShort : {false, true}) {
        remote.settings = {.shouldKeepAssetsCached = !isMemoryShort, .shouldUnloadAssetsOnShellingOut = isMemoryShort};
        // Passing the same provider again makes the controller take up the changed settings
        // without an update event.
        quality.SetRemoteSettingsService(&remote);
        cleanup.OnSceneTransitionCompleted();
        cleanup.OnWillShellOutOfApp();
        EXPECT_EQ(requests, isMemoryShort ? "scene away " : "");
    }
}

TEST(Quality, TestersSeeTheFrameRate) {
    RegisterTypesOnce();
    Engine engine;
    ApplicationSettings settings{.showFPS = true};
    FPSUtils utils(settings);
    for (int i = 0; i < 3; ++i) engine.Step();
    // A step without an argument lasts a sixtieth of a second, 1000 / 60 = 16.7 ms.
    EXPECT_EQ(engine.Root().GetInChildren<Label>()->text, "16.7 ms (60 fps)");
    utils.ToggleFPSCounter();
    // Switching the counter off removes its label and also writes the choice back to the settings.
    EXPECT_FALSE(engine.Root().GetInChildren<Label>() || settings.showFPS);
}

TEST(Quality, TheTunerStopsWhatItHasStarted) {
    // Groups get handle 1 and recordings handle 2, so a handle given to the wrong stop method
    // would leave its set filled and fail the last check.
    struct Tuner : DummyPerformanceTuner {
        std::set<Handle> groups, recordings;
        Handle StartLoadingGroup(LoadingTimeMetadata) override { return *groups.insert(1).first; }
        Handle StartRecordingLoadingTime(LoadingTimeMetadata, TunerScene) override {
            return *recordings.insert(2).first;
        }
        TunerResult StopLoadingGroup(Handle handle) override { return groups.erase(handle), TunerResult::Ok; }
        TunerResult StopRecordingLoadingTime(Handle handle) override {
            return recordings.erase(handle), TunerResult::Ok;
        }
    };
    GameRefs refs;
    Engine engine;
    auto made = std::make_unique<Tuner>();
    // Taken before the move: the service then owns the tuner, and the reference holds as long as
    // the service lives.
    Tuner& tuner = *made;
    PerformanceTunerService service(std::move(made));
    service.StartRecordingLauncherSceneLoading();
    EXPECT_EQ(tuner.groups.size() + tuner.recordings.size(), 2u);
    service.StopRecordingLauncherSceneLoading();
    EXPECT_TRUE(tuner.groups.empty() && tuner.recordings.empty());
}
