#pragma once
#include "PerformanceTuner.h"
#include "game/framework/application/Service.h"

// Tells the platform's tuner which scene is shown, and when loading begins and ends.
class PerformanceTunerService : public Service {
public:
    explicit PerformanceTunerService(
        std::unique_ptr<IPerformanceTuner> tuner = std::make_unique<DummyPerformanceTuner>());

    void SetInitialSettings() { SetCurrentAnnotation(TunerScene::Launcher); }
    void SetCurrentAnnotation(TunerScene scene) { tuner->SetCurrentAnnotation(scene); }
    void SetCurrentParameters(int) {}  // ignores the level: all are measured together
    void StartRecordingLauncherSceneLoading();
    void StartRecordingMatchGameSceneLoading();
    void StopRecordingLauncherSceneLoading();  // stops whichever recording began last

private:
    void StartRecording(LoadingTimeMetadata metadata, TunerScene scene);
    std::unique_ptr<IPerformanceTuner> tuner;
    IPerformanceTuner::Handle groupHandle = 0, eventHandle = 0;
};
