#pragma once
#include "FrameRateRingBuffer.h"
#include "packages/services/ServiceManager.h"

class Preferences;

// Measures how smoothly the game runs: in the whole session, and in the match.  What it last saved outlives the run.
class PerformanceTrackerService : public IService {
public:
    explicit PerformanceTrackerService(Preferences& preferences);

    void HandleUpdate(float) override;
    void StartGameplayTracking();
    void StopGameplayTracking() { gameplay.buffer.Stop(); }
    void Save();  // and begins to count anew
    void OnApplicationLoadingComplete();

    const PerformanceDiagnostic& SessionDiagnostics() const { return session.diagnostic; }
    const PerformanceDiagnostic& GamePlayDiagnostics() const { return gameplay.diagnostic; }
    double LoadTime() const { return loadTime; }  // in seconds; 0 until the game has loaded
    void SendReportEmail() const;

private:
    struct Window {
        const char* key;
        FrameRateRingBuffer buffer;
        PerformanceDiagnostic diagnostic;
    };
    void Load(Window& window);
    void Save(Window& window);

    Preferences& preferences;
    double loadTime = 0;
    Window session{"SESSION_PERFORMANCE_DATA", FrameRateRingBuffer(1200), {}};
    Window gameplay{"GAMEPLAY_PERFORMANCE_DATA", FrameRateRingBuffer(300), {}};
};
