#pragma once
#include "game/framework/Service.h"

ENUM(TunerScene, Invalid, Launcher, MainMenu, MatchGame, LevelEditor, ForceUpdate, InbetweenScenes, PlayerDataDeletion);
ENUM(TunerLoading, ColdStart, InterLevel);

// What the platform has to measure frames and loading times of players' devices.
class IPerformanceTuner : public Tracked {
public:
    virtual void SetCurrentAnnotation(TunerScene scene) = 0;  // of the frames from now on
    virtual std::uint64_t StartRecordingLoadingTime(TunerLoading loading, TunerScene scene) = 0;
    virtual void StopRecordingLoadingTime(std::uint64_t handle) = 0;
};

// Tells it which scene is shown, and when loading begins and ends.
class PerformanceTunerService : public Service {
public:
    explicit PerformanceTunerService(Ref<IPerformanceTuner> tuner = nullptr) : tuner(tuner) {}  // none: nobody measures

    void SetInitialSettings() { SetCurrentAnnotation(TunerScene::Launcher); }
    void SetCurrentAnnotation(TunerScene scene);
    void StartRecordingLauncherSceneLoading() { Start(TunerLoading::ColdStart, TunerScene::Launcher); }
    void StartRecordingMatchGameSceneLoading() { Start(TunerLoading::InterLevel, TunerScene::InbetweenScenes); }
    void StopRecordingLauncherSceneLoading();

private:
    void Start(TunerLoading loading, TunerScene scene);
    Ref<IPerformanceTuner> tuner;
    std::uint64_t eventHandle = 0;
};
