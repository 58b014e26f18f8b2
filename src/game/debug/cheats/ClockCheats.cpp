/*
 * Adds two groups of rows, one for the game's clock and one for the overridden end of the session.
 * Each has a live label with the time and its offset, buttons that move it, and a toggle.
 * AddTimeSteps builds the buttons for both and takes the actions as plain function pointers, so
 * only free functions or lambdas without captures fit.
 */
#include "ClockCheats.h"

#include "game/framework/LocalSaveData.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/framework/time/TimeUtils.h"
#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/DebugMenuSystem/DebugTexts.h"

static std::string ClockText(DateTime time, Duration offset) {
    // The sign is written apart and the span made positive, so an offset of -90 seconds shows as a
    // minus before the text for 90 seconds.
    return fmt::format("Current time: {} \nCurrent offset: {}{}", DebugTexts::Time(time), offset < 0s ? "-" : "",
                       LocalizationManager::LocalizeTimeSpan(abs(offset), TimeFormatType::LongHourMinuteSecond));
}

static void AddTimeSteps(DebugRows& rows, void (*jump)(std::int64_t seconds), void (*reset)()) {
    using namespace TimeUtils;
    static constexpr std::pair<const char*, int> steps[] = {
        {"1 week", kWeekinSeconds},     {"1 day", kDayInSeconds},
        {"1 hour", kHourInSeconds},     {"10 minutes", 10 * kMinuteInSeconds},
        {"1 minute", kMinuteInSeconds}, {"30 seconds", 30}};
    rows.BeginGrid();
    // Each step gives two buttons: "+10 minutes" calls jump(600) and "-10 minutes" calls
    // jump(-600).
    for (auto [name, seconds] : steps) {
        rows.AddButton(fmt::format("+{}", name), [=] { jump(seconds); });
        rows.AddButton(fmt::format("-{}", name), [=] { jump(-seconds); });
    }
    rows.AddButton("Reset", reset);
}

void AddClockControls(DebugRows& rows) {
    using namespace TimeUtils;
    rows.AddLiveLabel([] { return ClockText(GetDateTimeUtcNow(), std::chrono::seconds(GetDebugTimeOffset())); });
    // Steps add up: pressing "+1 hour" twice from 0 leaves an offset of 7200.
    AddTimeSteps(
        rows, [](std::int64_t seconds) { SetDebugTimeOffset(GetDebugTimeOffset() + seconds); },
        [] { SetDebugTimeOffset(0); });
    rows.AddToggle("Save offset across sessions", LocalSaveData::DebugTimeOffsetSaved.Get(), [](bool isOn) {
        // The flag must change first, so that setting the offset again already meets the new
        // choice.
        LocalSaveData::DebugTimeOffsetSaved.Set(isOn);
        SetDebugTimeOffset(GetDebugTimeOffset());  // or the next start would bring an older one back
    });
}

void AddSessionEndControls(DebugRows& rows) {
    using namespace TimeUtils;
    rows.AddLiveLabel([] { return ClockText(GetEndSessionOverrideDateTime(), GetDebugSessionEndTimeOffset()); });
    AddTimeSteps(rows, AddToDebugSessionEndTimeOffset, ResetDebugSessionEndTimeOffset);
    rows.AddToggle("Override the session's end", LocalSaveData::DebugSessionEndTimeOffsetSaved.Get(),
                   SetDebugTimeOffsetSavedAcrossSessions);
}
