#pragma once
#include "base/Base.h"

// What is known of a stretch of time, from the number of frames in each of its seconds.
struct PerformanceDiagnostic {
    float meanFPS = 0, percentile1FPS = 0, percentile5FPS = 0, percentile50FPS = 0;

    void Describe(Fields& fields) {
        fields("meanFPS", meanFPS);
        fields("percentile1FPS", percentile1FPS);
        fields("percentile5FPS", percentile5FPS);
        fields("percentile50FPS", percentile50FPS);
    }
};

// Counts the frames of each second, and remembers the newest seconds.
class FrameRateRingBuffer {
public:
    explicit FrameRateRingBuffer(std::size_t capacity) : capacity(capacity) {}

    void Start(double now);  // anew, without what was counted before
    void Stop() { isRunning = false; }
    bool IsRunning() const { return isRunning; }
    void Update(double now);  // one frame, at that second of real time

    // Seconds without any frame lower the mean, but are left out of the percentiles.  When there is nothing but those,
    // the record stays as it is.
    void UpdateDiagnostics(PerformanceDiagnostic& diagnostic) const;

private:
    const std::size_t capacity;
    std::deque<int> seconds;
    int accumulatedFramesCount = 0;
    double endOfSecond = 0;
    bool isRunning = false;
};
