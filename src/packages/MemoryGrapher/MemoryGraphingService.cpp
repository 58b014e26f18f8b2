/*
 * Samples counts of loaded objects and figures of memory into a list per tracker. HandleUpdate
 * does so at intervals and CaptureEvent at named moments, each under its own remote setting, and
 * both go through the same private Capture. The lists grow for the whole run and can be sent as
 * JSON, one tracker or all together.
 */
#include "MemoryGraphingService.h"

#include "base/SteadyTime.h"
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"

#include <fstream>
#include <malloc.h>
#include <unistd.h>

// Shifting by 20 bits divides by 1,048,576 and rounds down, so 5.5 MB count as 5.
static std::int64_t ToMegaBytes(std::uint64_t bytes) { return std::int64_t(bytes >> 20); }

static std::int64_t ResidentMegaBytes() {
    std::uint64_t pages = 0, residentPages = 0;
    // The first two numbers of statm are the total and the resident size, in pages. If the file
    // can't be read, both stay 0 and so does the result.
    std::ifstream("/proc/self/statm") >> pages >> residentPages;
    return ToMegaBytes(residentPages * std::uint64_t(sysconf(_SC_PAGESIZE)));
}

MemoryGraphingService::MemoryGraphingService()
    : trackers{
          {"SceneObjects", "", [] { return Engine::Current().CountLoaded().sceneObjects; }, {}},
          {"AudioClips", "", [] { return Engine::Current().CountLoaded().audioClips; }, {}},
          {"Textures", "", [] { return Engine::Current().CountLoaded().textures; }, {}},
          {"Memory of the textures", "MB", [] { return ToMegaBytes(Engine::Current().device.TextureBytes()); }, {}},
          {"Memory of the process", "MB", ResidentMegaBytes, {}},
          {"Allocated memory", "MB", [] { return ToMegaBytes(mallinfo2().uordblks); }, {}},
          {"Reserved but not allocated", "MB", [] { return ToMegaBytes(mallinfo2().fordblks); }, {}}} {}

void Tracker::Capture(float time, const std::string& eventID) {
    const std::int64_t value = read();
    // Readings of 50, 50 and 52 at intervals leave two values. An event is stored even if nothing
    // has changed, as its name marks the moment.
    if (eventID.empty() && !trackedValues.empty() && trackedValues.back().value == value) return;
    trackedValues.push_back({time, value, eventID});
}

void MemoryGraphingService::Capture(const std::string& eventID) {
    for (Tracker& tracker : trackers) tracker.Capture(float(SteadyTime()), eventID);
}

void MemoryGraphingService::HandleUpdate(float elapsedSeconds) {
    currentInterval += elapsedSeconds;
    // Counting all objects takes its time, and no sample is ever dropped.
    const float interval = std::max(settings.captureIntervalSeconds, 1.0f);
    // The time also adds up while interval capture is off, so after it is switched on the first
    // sample may come at the next update.
    if (!settings.intervalCaptureEnabled || currentInterval < interval) return;
    // Starting again from zero, instead of subtracting the interval, gives one sample after a long
    // frame and not a burst of them.
    currentInterval = 0;
    Capture("");
}

void MemoryGraphingService::CaptureEvent(const std::string& eventID) {
    if (settings.eventCaptureEnabled) Capture(eventID);
}

static void SendTrackedLogs(const Json& logs) {
    OpenDebugReportMail("Tracker logs", PrintJson(logs, /*indented=*/true));
}

void MemoryGraphingService::SendTrackerLogsAsJson(const Tracker& tracker) { SendTrackedLogs(ToJson(tracker)); }

void MemoryGraphingService::SendMemoryReport() const { SendTrackedLogs({{"trackers", ToJson(trackers)}}); }
