/*
 * Builds a page of live clock texts, with buttons that change the time service's debug offset and
 * multiplier. The live labels read the same fields that the buttons write, so a press needs no
 * refresh call. If there is no time service, the page ends after one label, and none of the code
 * that uses the service is set up.
 */
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/DebugTexts.h"
#include "packages/TimeService/TimeService.h"

// Leaves out parts that are zero: 90061 gives "1D 1H 1M 1S " and 0 gives an empty text. Division
// rounds towards zero, so a negative value has the sign on its parts: -90 gives "-1M -30S ".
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

// Shows the time service's clock, pushes it forward and makes it run faster.
class TimeServicePage : public DebugMenuPage {
    void OnPageOpened() override {
        service = ServiceManager::Get<TimeService>();
        if (!service) return void(AddLabel("There is no time service."));
        AddLiveLabel([this] { return Clocks(); });
        AddOffset(service->timeOffsetHandler);
        AddMultiplier(service->timeOffsetHandler);
        AddToggle("Keep both after a restart", service->Store()->SaveOffsets,
                  [this](bool isOn) { service->Store()->SaveOffsets = isOn; });
    }

    std::string Clocks() const {
        using DebugTexts::Time;
        const TimeDataStore& store = *service->Store();
        return fmt::format("Game, UTC: {}\nDevice, UTC: {}\nDevice, local: {}\nTime At Last Sync: {}\n"
                           "Uptime At Last Sync: {}\nTime Type: {}\nCurrent Uptime: {}",
                           Time(service->UtcNow()), Time(DateTime::UtcNow()), Time(DateTime::WallClockNow()),
                           Time(store.TimeAtLastSync), store.UptimeAtLastSync, store.TimeType,
                           service->CurrentUptime());
    }

    // The lambdas here and in AddMultiplier capture what `offsets` refers to, not the parameter
    // itself, so they stay valid after the method returns for as long as the service's handler
    // exists.
    void AddOffset(TimeOffsetHandler& offsets) {
        static constexpr std::pair<const char*, int> steps[] = {
            {"1s", 1}, {"10s", 10}, {"1m", 60}, {"10m", 600}, {"1h", 3600}, {"1d", 86400}, {"1w", 604800}};
        AddHeading("Offset");
        AddLiveLabel(
            [&] { return offsets.UptimeDebugOffset ? HumanReadable(offsets.UptimeDebugOffset) : "No Offset"; });
        // One row steps forward and the next back. Presses add up: "+1h" and then "-1m" leave 3600
        // - 60 = 3540 seconds, shown as "59M ".
        for (int sign : {1, -1}) {
            BeginRow();
            for (auto [name, seconds] : steps)
                AddButton(fmt::format("{}{}", sign > 0 ? '+' : '-', name),
                          [&offsets, step = sign * seconds] { offsets.UptimeDebugOffset += step; });
        }
        BeginRow();
        AddButton("Clear the offset", [&] { offsets.UptimeDebugOffset = 0; });
    }

    void AddMultiplier(TimeOffsetHandler& offsets) {
        AddHeading("Multiplier");
        AddLiveLabel([&] {
            return fmt::format("Multiplier Factor: {}\nOffset: {}", offsets.TimeMultiplierFactor,
                               HumanReadable(offsets.TimeMultiplierOffset));
        });
        // These add to the factor rather than set it: from 0, "+2x" and "+1x" make 3.
        for (int step : {-10, -2, -1, 1, 2, 10})
            AddButton(fmt::format("{:+}x", step), [&offsets, step] { offsets.TimeMultiplierFactor += step; });
        BeginRow();
        AddButton("Clear the multiplier", [&] {
            // Factor and offset are separate fields, both shown by the label above, so both are
            // cleared.
            offsets.TimeMultiplierFactor = 0;
            offsets.TimeMultiplierOffset = 0;
        });
    }

    // The live labels reach the service through this member, so it must stay set while they are
    // read.
    Ref<TimeService> service;
};
DEBUG_PAGE(TimeServicePage);
