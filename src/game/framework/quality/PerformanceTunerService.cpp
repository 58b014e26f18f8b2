#include "PerformanceTunerService.h"

void PerformanceTunerService::SetCurrentAnnotation(TunerScene scene) {
    if (tuner) tuner->SetCurrentAnnotation(scene);
}

void PerformanceTunerService::Start(TunerLoading loading, TunerScene scene) {
    if (tuner) eventHandle = tuner->StartRecordingLoadingTime(loading, scene);
}

void PerformanceTunerService::StopRecordingLauncherSceneLoading() {
    if (tuner) tuner->StopRecordingLoadingTime(eventHandle);
}
