/*
 * Turns a stream of frame times into frame counts per second, and those into a mean and
 * percentiles. Only finished seconds enter the figures; the one still being counted does not.
 */
#include "FrameRateRingBuffer.h"

#include <numeric>

void FrameRateRingBuffer::Start(double now) {
    seconds.clear();
    accumulatedFramesCount = 0;
    endOfSecond = now + 1;
    isRunning = true;
}

void FrameRateRingBuffer::Update(double now) {
    if (!isRunning) return;
    for (; now >= endOfSecond; ++endOfSecond) {  // several at once after a time in the background
        // The first pass stores the count and the others 0: with an end at 11 and a frame at 13.5,
        // that gives the count, 0, 0 and a new end at 14.
        seconds.push_back(std::exchange(accumulatedFramesCount, 0));
        if (seconds.size() > capacity) seconds.pop_front();
    }
    ++accumulatedFramesCount;
}

void FrameRateRingBuffer::UpdateDiagnostics(PerformanceDiagnostic& diagnostic) const {
    std::vector<int> ranked;
    std::ranges::copy_if(seconds, std::back_inserter(ranked), [](int frames) { return frames > 0; });
    if (ranked.empty()) return;
    std::ranges::sort(ranked);
    auto percentile = [&](float part) {
        return float(ranked[std::size_t(std::nearbyint(float(ranked.size()) * part))]);
    };
    // Empty seconds add nothing to the sum, so the ranked ones suffice for it; 60, 60 and 0 give a
    // mean of 40.
    diagnostic = {.meanFPS = float(std::accumulate(ranked.begin(), ranked.end(), 0)) / float(seconds.size()),
                  .percentile1FPS = percentile(0.01f),
                  .percentile5FPS = percentile(0.05f),
                  .percentile50FPS = percentile(0.5f)};
}
