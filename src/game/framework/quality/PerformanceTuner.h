#pragma once
// The platform's service that measures frame times and loading times on players' devices.
#include "base/Base.h"

ENUM(TunerScene, Invalid, Launcher, MainMenu, MatchGame, LevelEditor, ForceUpdate, InbetweenScenes, PlayerDataDeletion);
ENUM(TunerResult, Ok, Failed);

struct LoadingTimeMetadata {  // the game loads only from its own package: uncompressed, without a network
    enum class State { ColdStart, InterLevel } state;
};

class IPerformanceTuner {
public:
    using Handle = std::uint64_t;
    virtual ~IPerformanceTuner() = default;

    virtual TunerResult Start() = 0;
    Event<std::string> onReceiveUploadLog;  // the name of the request by which measurements were sent

    virtual TunerResult SetCurrentAnnotation(TunerScene scene) = 0;  // of the frames from now on
    virtual Handle StartLoadingGroup(LoadingTimeMetadata metadata) = 0;
    virtual Handle StartRecordingLoadingTime(LoadingTimeMetadata metadata, TunerScene scene) = 0;
    virtual TunerResult StopLoadingGroup(Handle handle) = 0;
    virtual TunerResult StopRecordingLoadingTime(Handle handle) = 0;
};

// For platforms without such a service.
class DummyPerformanceTuner : public IPerformanceTuner {
public:
    TunerResult Start() override { return TunerResult::Ok; }
    TunerResult SetCurrentAnnotation(TunerScene) override { return TunerResult::Ok; }
    Handle StartLoadingGroup(LoadingTimeMetadata) override { return 0; }
    Handle StartRecordingLoadingTime(LoadingTimeMetadata, TunerScene) override { return 0; }
    TunerResult StopLoadingGroup(Handle) override { return TunerResult::Ok; }
    TunerResult StopRecordingLoadingTime(Handle) override { return TunerResult::Ok; }
};
