/*
 * Starts the platform's tuner on construction and marks the beginning and end of loading for it. A
 * start keeps two handles, one for the group and one for the recording, and the stop hands them
 * back. Another start replaces both, so the stop belongs before it.
 */
#include "PerformanceTunerService.h"

PerformanceTunerService::PerformanceTunerService(std::unique_ptr<IPerformanceTuner> platformTuner)
    : tuner(std::move(platformTuner)) {
    // The tuner is started inside this log message, so removing the message would leave it
    // unstarted. The pointer must not be null.
    Log(LogLevel::Verbose, fmt::format("Android Performance Tuner started with code: {}", tuner->Start()));
    tuner->onReceiveUploadLog.Add(
        this, [](std::string name) { Log(LogLevel::Verbose, "Telemetry uploaded with request name: " + name); });
}

void PerformanceTunerService::StartRecordingLauncherSceneLoading() {
    StartRecording({LoadingTimeMetadata::State::ColdStart}, TunerScene::Launcher);
}

void PerformanceTunerService::StartRecordingMatchGameSceneLoading() {
    StartRecording({LoadingTimeMetadata::State::InterLevel}, TunerScene::InbetweenScenes);
}

void PerformanceTunerService::StartRecording(LoadingTimeMetadata metadata, TunerScene scene) {
    groupHandle = tuner->StartLoadingGroup(metadata);
    eventHandle = tuner->StartRecordingLoadingTime(metadata, scene);
}

void PerformanceTunerService::StopRecordingLauncherSceneLoading() {
    tuner->StopLoadingGroup(groupHandle);
    tuner->StopRecordingLoadingTime(eventHandle);
}
