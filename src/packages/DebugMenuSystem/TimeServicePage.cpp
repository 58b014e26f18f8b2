/*
 * Shows the time service's clock and lets a tester shift or speed it up. Started fetches the
 * service, Update rewrites the three labels from its store and offset handler, and the operations
 * change the handler's numbers directly. Their effect therefore appears with the next Update,
 * without any notification between them.
 */
#include "TimeServicePage.h"

#include "engine/Widgets.h"
#include "packages/TimeService/TimeService.h"

void TimeServicePage::Started() {
    timeService = ServiceManager::Get<TimeService>();
    if (!timeService) return;
    // The switch takes the stored value before the page subscribes, so this first setting cannot
    // come back through OnSaveModeChanged.
    saveMode->SetIsOn(timeService->Store()->SaveOffsets);
    saveMode->changed.Add(this, &TimeServicePage::OnSaveModeChanged);
}

static std::string Shown(DateTime time) { return Replaced(time.ToText().substr(0, 19), "T", " "); }

// Leaves out parts that are zero: 93784 gives "1D 2H 3M 4S ", with a space at the end, and 0 gives
// an empty text. Division truncates towards zero, so each part of a negative number has its own
// minus: -90 gives "-1M -30S ".
static std::string HumanReadable(std::int64_t seconds) {
    std::string text;
    auto add = [&](std::int64_t value, char unit) {
        if (value != 0) text += fmt::format("{}{} ", value, unit);
    };
    add(seconds / 86400, 'D');
    add(seconds / 3600 % 24, 'H');
    add(seconds / 60 % 60, 'M');
    add(seconds % 60, 'S');
    return text;
}

void TimeServicePage::Update(float) {
    if (!timeService) return;
    const TimeDataStore& store = *timeService->Store();
    const TimeOffsetHandler& offsets = timeService->timeOffsetHandler;
    clock->text =
        fmt::format("Game, UTC: {}\nDevice, UTC: {}\nDevice, local: {}\nTime At Last Sync: {}\n"
                    "Uptime At Last Sync: {}\nTime Type: {}\nCurrent Uptime: {}",
                    Shown(timeService->UtcNow()), Shown(DateTime::UtcNow()), Shown(DateTime::WallClockNow()),
                    Shown(store.TimeAtLastSync), store.UptimeAtLastSync, store.TimeType, timeService->CurrentUptime());
    // Zero needs words of its own, as HumanReadable would leave the label blank.
    currentOffset->text = offsets.UptimeDebugOffset == 0 ? "No Offset" : HumanReadable(offsets.UptimeDebugOffset);
    timeMultiplier->text = fmt::format("Multiplier Factor: {}\nOffset: {}", offsets.TimeMultiplierFactor,
                                       HumanReadable(offsets.TimeMultiplierOffset));
}

// Repeated calls add up, and a negative number takes some of the offset back.
void TimeServicePage::AddOffset(std::int64_t seconds) { timeService->timeOffsetHandler.UptimeDebugOffset += seconds; }
void TimeServicePage::ClearOffset() { timeService->timeOffsetHandler.UptimeDebugOffset = 0; }

void TimeServicePage::UpdateMultiplierFactor(int amount) {
    timeService->timeOffsetHandler.TimeMultiplierFactor += amount;
}
// The factor and the offset are separate numbers. Resetting the factor alone would leave the
// offset in force and on display.
void TimeServicePage::ClearMultiplier() {
    timeService->timeOffsetHandler.TimeMultiplierFactor = 0;
    timeService->timeOffsetHandler.TimeMultiplierOffset = 0;
}

// The page subscribes this only after it has found the service, so no check is needed here.
void TimeServicePage::OnSaveModeChanged(bool isSaved) { timeService->Store()->SaveOffsets = isSaved; }

void TimeServicePage::Describe(Fields& fields) {
    DebugMenuPage::Describe(fields);
    // Required, because Started and Update use these without testing them for null.
    fields("clock", clock).Required();
    fields("currentOffset", currentOffset).Required();
    fields("timeMultiplier", timeMultiplier).Required();
    fields("saveMode", saveMode).Required();
    fields.Operation("AddOffset", &TimeServicePage::AddOffset);
    fields.Operation("ClearOffset", &TimeServicePage::ClearOffset);
    fields.Operation("UpdateMultiplierFactor", &TimeServicePage::UpdateMultiplierFactor);
    fields.Operation("ClearMultiplier", &TimeServicePage::ClearMultiplier);
}
