/*
 * Derives the game's time from the time service, with the device's clock as a fallback, and adds
 * the testers' offset. GetUtcNow caches the seconds for the current frame, and the functions for
 * days, weeks and months build on that cached value. The testers' functions change the offsets in
 * the project's GameTime, store them if asked to, and drop the cached time so that the next
 * reading includes the change.
 */
#include "TimeUtils.h"

#include "engine/Engine.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/Refs.h"
#include "game/framework/application/UpdateController.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/TimeService/TimeService.h"

static DateTime ProviderNow() {
    static const DateTime oldest = DateTime::FromText("2001-01-01");
    auto& provider = Project().GameTime.provider;
    // Looked up again at each call until the service exists, and kept from then on.
    if (!provider) provider = ServiceManager::Get<TimeService>();
    if (!provider) return DateTime::UtcNow();  // the game has only begun to start
    DateTime now;
    try {
        now = provider->UtcNow();
    } catch (const std::exception& error) {
        Log(LogLevel::Error, fmt::format("Error GetUtcNow. TimeService time is {0}, client utc time is {1}, "
                                         "but exception thrown: {2} *** stacktrace ",
                                         now, DateTime::UtcNow(), error.what()));
        return DateTime::UtcNow();
    }
    // A time before 2001 counts as a service without a valid time, and the device's clock stands
    // in.
    if (now >= oldest) return now;
    Log(LogLevel::Error, fmt::format("Error GetUtcDateTimeNow. TimeService time is {0}, client utc time is {1}, "
                                     "year from TimeService is too old",
                                     now, DateTime::UtcNow()));
    return DateTime::UtcNow();
}

std::int64_t TimeUtils::DateTimeToUnixTimestamp(DateTime time) {
    // Rounds instead of cutting off: 1.6 seconds after the epoch gives 2.
    return std::chrono::round<std::chrono::seconds>(time - DateTime::FromEpochSeconds(0)).count();
}

double TimeUtils::SecondsOfThisRun() {
    return Project().UpdateController ? Project().UpdateController->TimeRunning : 0;
}

DateTime TimeUtils::GetDateTimeUtcNow() {
    return ProviderNow() + std::chrono::seconds(Project().GameTime.debugTimeOffset);
}

std::int64_t TimeUtils::GetUtcMillisNow() { return GetDateTimeUtcNow().ToEpochMilliseconds(); }

std::int64_t TimeUtils::GetUtcNow() {
    GameTime& time = Project().GameTime;
    // The exchange stores the current frame and yields the former one, so only the first call in a
    // frame reads the clock.
    if (std::exchange(time.frame, Engine::Current().frame) != Engine::Current().frame)
        time.now = DateTimeToUnixTimestamp(GetDateTimeUtcNow());
    return time.now;
}

// ---- Days ----

std::int64_t TimeUtils::GetPreviousUtcMidnight(std::int64_t utcOffset) {
    std::int64_t time = GetUtcNow() + utcOffset;
    // At 100000 with no offset this gives 86400. With an offset the result stays on the shifted
    // scale, so the offset must be subtracted to get the UTC moment.
    return time - time % kDayInSeconds;
}

std::int64_t TimeUtils::GetNextUtcMidnight(std::int64_t utcOffset) {
    // Lies strictly ahead: at exactly 86400 it gives 172800.
    return GetPreviousUtcMidnight(utcOffset) + kDayInSeconds;
}

std::int64_t TimeUtils::GetLocalOffsetToUtc(bool capToDayDifference) {
    std::int64_t offset =
        std::chrono::round<std::chrono::seconds>(DateTime::WallClockNow() - DateTime::UtcNow()).count();
    // The remainder keeps its sign: -90000 becomes -3600.
    return capToDayDifference ? offset % kDayInSeconds : offset;
}

static std::int64_t SecondsSince(std::int64_t time) { return TimeUtils::GetUtcNow() - time; }
// Counts full spans of 24 hours, not calendar days: 90000 seconds ago gives 1, even if two
// midnights lie between. A moment less than a day ahead gives 0.
std::int64_t TimeUtils::GetDaysSinceDate(std::int64_t time) { return SecondsSince(time) / kDayInSeconds; }
std::int64_t TimeUtils::GetWeeksSinceDate(std::int64_t time) { return SecondsSince(time) / kWeekinSeconds; }
std::int64_t TimeUtils::GetMonthsSinceDate(std::int64_t time) { return SecondsSince(time) / kMonthInSeconds; }

// If today is day 100, a time on day 101 is kept and one on day 102 gives 0.
std::int64_t TimeUtils::UnlessAhead(std::int64_t time) { return GetDayFromTime(time) > GetCurrentDay() + 1 ? 0 : time; }

// ---- For testers ----

static void Keep(const LocalSaveData::Number& stored, const LocalSaveData::Flag& isSaved, std::int64_t offset) {
    if (isSaved.Get()) stored.Set(offset);
    // No longer matches the current frame, so GetUtcNow computes its value anew even within this
    // frame.
    Project().GameTime.frame = -1;
}

void TimeUtils::SetDebugTimeOffset(std::int64_t seconds) {
    // The assignment is an argument, so the offset takes effect whether or not it is stored.
    Keep(LocalSaveData::DebugTimeOffset, LocalSaveData::DebugTimeOffsetSaved,
         Project().GameTime.debugTimeOffset = seconds);
}

std::int64_t TimeUtils::GetDebugTimeOffset() { return Project().GameTime.debugTimeOffset; }

void TimeUtils::AddToDebugSessionEndTimeOffset(std::int64_t seconds) {
    Keep(LocalSaveData::DebugSessionEndTimeOffset, LocalSaveData::DebugSessionEndTimeOffsetSaved,
         Project().GameTime.debugSessionEndTimeOffset += seconds);
}

void TimeUtils::ResetDebugSessionEndTimeOffset() {
    // Adding the negated offset brings it to 0, and the stored copy follows if saving is on.
    AddToDebugSessionEndTimeOffset(-Project().GameTime.debugSessionEndTimeOffset);
}

void TimeUtils::SetDebugTimeOffsetSavedAcrossSessions(bool isSaved) {
    LocalSaveData::DebugSessionEndTimeOffsetSaved.Set(isSaved);
    LocalSaveData::DebugSessionEndTimeOffset.Set(isSaved ? Project().GameTime.debugSessionEndTimeOffset : 0);
}

void TimeUtils::RestoreDebugTimeOffsets() {
    using namespace LocalSaveData;
    if (!AreTestersToolsAllowed()) return;
    if (DebugTimeOffsetSaved.Get()) SetDebugTimeOffset(DebugTimeOffset.Get());
    // This adds where the line before sets, so it relies on the session offset still being 0.
    if (DebugSessionEndTimeOffsetSaved.Get()) AddToDebugSessionEndTimeOffset(DebugSessionEndTimeOffset.Get());
}

Duration TimeUtils::GetDebugSessionEndTimeOffset() {
    return std::chrono::seconds(Project().GameTime.debugSessionEndTimeOffset);
}

// Starts from the provider's time, so the general debug offset has no part in it.
DateTime TimeUtils::GetEndSessionOverrideDateTime() { return ProviderNow() + GetDebugSessionEndTimeOffset(); }
