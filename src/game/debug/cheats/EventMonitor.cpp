/*
 * Shows the timed events as a small browser inside the debug rows: a list by state with a calendar
 * below it, or the page of one event. Show clears the rows and builds them again from the present
 * state, and which page appears depends on the id the monitor holds. Buttons carry a copy of the
 * monitor, act on the event or the service, and call Show on that copy, so navigation and fetched
 * calendar rows travel from copy to copy. Calendar requests are awaited and redraw the page only
 * if their button is still there.
 */
#include "EventMonitor.h"

#include "game/debug/EventCalendar.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/records/TimeSpan.h"
#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/DebugMenuSystem/DebugTexts.h"

std::string TimeLeftUntil(DateTime time) {
    // A time in the past gives zero instead of a negative span. Fractions of a second are dropped,
    // so 9.9 seconds read as 9.
    const Duration left = std::max(time - TimeUtils::GetDateTimeUtcNow(), Duration());
    return TimeSpan{std::chrono::floor<std::chrono::seconds>(left)}.ToText();
}

namespace {
std::string ShortId(const std::string& id) {  // "chain-offer/730"
    // Keeps the last two parts: "a/b/chain-offer/730" becomes "chain-offer/730". An id without a
    // slash stays whole.
    const std::vector<std::string> parts = Split(id, "/");
    return parts.size() < 2 ? id : parts[parts.size() - 2] + "/" + parts.back();
}

// What the rows show: all events, or one of them.  Each button works on a copy.
class EventMonitor {
public:
    explicit EventMonitor(DebugRows& rows) : rows(rows) {}

    void Show() {
        rows.ClearRows();
        if (!events) return void(rows.AddLabel("There are no events."));
        // An id that finds no event leads to the list, so a page whose event has been dropped
        // falls back to it at the next redraw.
        if (Ref<LiveEvent> event = events->GetEventById(shownId)) return ShowEvent(event);
        ShowEvents();
        ShowCalendar();
    }

private:
    void Show(const std::string& id) {
        shownId = id;
        Show();
    }

    // ---- All events ----

    void ShowEvents() {
        // The callbacks capture *this by value because the monitor made in AddEventMonitor is gone
        // when they run. They are mutable since Show is not const.
        rows.BeginRow();
        rows.AddButton("Refresh from the catalogue",
                       [*this]() mutable { events->RefreshEventsFromContentEngine(), Show(); });
        rows.AddButton("Update", [*this]() mutable { events->UpdateEvents(), Show(); });
        // The categories come in the order the enum's names are listed, and those without events
        // get no heading.
        for (long long value : NamesOf(EventStateCategory()).values) {
            const auto category = EventStateCategory(value);
            const auto inCategory = events->GetEventsInStateCategory(category);
            if (inCategory.empty()) continue;
            rows.AddHeading(fmt::format("{}", category));
            rows.BeginGrid();
            for (const Ref<LiveEvent>& event : inCategory)
                rows.AddLink(fmt::format("{} ({})", ShortId(event->Id()), event->CurrentState().Id),
                             [*this, event]() mutable { Show(event ? event->Id() : ""); });
        }
    }

    using Calendar = std::vector<EventCalendar::Row>;

    void ShowCalendar() {
        rows.AddHeading("Calendar");
        auto calendar = ServiceManager::Get<EventCalendar>();
        // The button for reading is offered as long as no rows are held. Later the start and end
        // buttons bring new rows with their answers.
        if (calendarRows.empty())
            AddCalendarButton("Read the calendar of the local server", [=] { return calendar->Rows(); });
        for (const EventCalendar::Row& row : calendarRows) {
            // Only the start is compared. For a row from 10:00 to 12:00, 09:00 gives one hour to
            // the start and 11:00 one hour to the end; a row starting right now already counts as
            // running.
            const bool isRunning = row.startAt <= TimeUtils::GetDateTimeUtcNow();
            rows.AddLabel(fmt::format("{}: {} {}", row.event, isRunning ? "ends in" : "starts in",
                                      TimeLeftUntil(isRunning ? row.endAt : row.startAt)));
            rows.BeginRow();
            // The lambdas copy the row, as the list it stands in does not live as long as the
            // button.
            AddCalendarButton("Start now: " + row.event, [=] { return calendar->StartNow(row.event, 60); });
            if (isRunning) AddCalendarButton("End now: " + row.event, [=] { return calendar->EndNow(row.event); });
        }
    }
    void AddCalendarButton(const std::string& caption, std::function<Task<Calendar>()> ask) {
        // The callback needs the button that AddButton has yet to return. So it captures a shared
        // box, which is filled after the button is made and read at the press.
        auto self = std::make_shared<Ref<DebugMenuButton>>();
        *self = rows.AddButton(caption, [=, *this] { (void)Take(*this, *self, ask()); });
    }
    // The rows, and the button with them, may be gone by the time of the answer.
    static Task<> Take(EventMonitor monitor, Ref<DebugMenuButton> pressed, Task<Calendar> answer) {
        // The monitor is a parameter by value and lives in the coroutine, so the rows can be
        // stored whatever became of the callback that asked. The button stands for the page: if it
        // is gone, the tester has moved on and nothing is redrawn.
        monitor.calendarRows = co_await answer;
        if (pressed) monitor.Show();
    }

    // ---- One event ----

    void ShowEvent(Ref<LiveEvent> event) {
        rows.AddButton("Back", [*this]() mutable { Show(""); });
        rows.AddHeading(ShortId(event->Id()));
        // The label runs again after this call, so it holds the Ref and tests it before reading.
        rows.AddLiveLabel([event] {
            if (!event) return std::string("It was dropped.");
            return fmt::format("Start time: {}\nEnd time: {}\nCurrent time: {}\nRemaining till start: {}\n"
                               "Remaining till end: {}\nState category: {}\nState: {}",
                               DebugTexts::Time(event->StartTime), DebugTexts::Time(event->EndTime),
                               DebugTexts::Time(TimeUtils::GetDateTimeUtcNow()), TimeLeftUntil(event->StartTime),
                               TimeLeftUntil(event->EndTime), event->Category(), event->CurrentState().Id);
        });
        const AnalyticsModelEvent& content = event->Analytics();
        rows.AddLabel(fmt::format("Package Id: {}\nSegment Id: {}\nExperiment Id: {}\nIteration: {}\nEvent Name: {}\n"
                                  "Experiment Label: {}\nEvent Type Name: {}",
                                  content.package_id, content.segmentId, content.experimentId, content.iteration,
                                  content.eventName, content.experimentLabel, event->Type().Name));
        // Items, rewards and inbox take the Ref because their callbacks use the event later. Goals
        // are only read here, so a plain reference does.
        ShowItems(event);
        ShowGoals(*event);
        ShowRewards(event);
        ShowInbox(event);
        rows.AddHeading("Content");
        ShowCriteria(event->Components);
        for (auto& [rel, group] : event->Components.levelGroups)
            rows.AddLabel(fmt::format("Levels of {}: {}", rel, fmt::join(group.levels, ", ")));
        rows.AddLabel(PrintJson(event->CustomPayload()));
    }

    void ShowCriteria(const EventComponents& content) {
        // Caption, name of the criterion, and unit. A duration of 90 reads "90 secs", and a
        // criterion the event lacks reads "N/A".
        static constexpr std::array<const char*, 3> criteria[] = {{"Visibility Level", "visibility-level", ""},
                                                                  {"Required Level", "required-level", ""},
                                                                  {"Random Seed", "seed-id", ""},
                                                                  {"Event Duration", "event-duration", " secs"}};
        for (auto& [caption, name, unit] : criteria) {
            const std::optional<int> value = content.Criterion(name);
            rows.AddLabel(fmt::format("{}: {}", caption, value ? std::to_string(*value) + unit : "N/A"));
        }
    }

    void ShowItems(Ref<LiveEvent> event) {
        rows.AddHeading("Collected items");
        for (const std::string& item : event->Items.CollectableItemsIds()) {
            const int before = event->Items.TryGetCollectedItemValue(item).value_or(0);
            rows.AddIntValueEditor(item, before, 0, INT_MAX, [=](int wanted) {
                if (!event) return;
                // The count is read again, since the event may have collected more after the row
                // was built. Starting from the old number would miss the wanted one.
                const int now = event->Items.TryGetCollectedItemValue(item).value_or(0);
                // Only the difference is collected: wanted 10 with 4 held adds 6. Unsigned
                // subtraction keeps it from overflowing an int.
                if (wanted > now) event->Items.CollectItemById(item, unsigned(wanted) - unsigned(now));  // no news
                if (wanted < now) event->Items.ConsumeItemById(item, unsigned(now) - unsigned(wanted));
            });
        }
    }

    void ShowGoals(const LiveEvent& event) {
        rows.AddHeading("Goals");
        for (const Goal& goal : event.Progress.Goals) {
            const bool isComplete = event.Progress.IsCompleted(goal.Id);
            std::string text = fmt::format("Goal: '{}' - {}", goal.Id, isComplete ? "(Complete)" : "(Incomplete)");
            for (const GoalRule& rule : goal.rules) {
                // A rule can be without a value, which reads "N/A"; whether it is satisfied is
                // asked separately.
                auto target = event.Progress.TryGetRuleValue(rule);
                text += fmt::format(
                    "\nRule: '{}' - CollectableItem: '{}' - Comparer: '{}' - Value: '{}' - IsSatisfied: '{}'",
                    rule.formulaType, rule.type, rule.comparator, target ? std::to_string(*target) : "N/A",
                    TrueOrFalse(event.Progress.IsSatisfied(rule)));
            }
            rows.AddLabel(text)->color = isComplete ? Color{0, 0, 255, 255} : Color{255, 0, 0, 255};
        }
    }

    // The space at the end parts this item from the next, as the texts are joined without a
    // separator.
    static std::string TextOf(const CreditableItem& item) {
        return fmt::format("{} : {} ", item.currency, item.quantity);
    }

    void ShowRewards(Ref<LiveEvent> event) {
        rows.AddHeading("Rewards");
        for (const EventReward& reward : event->Progress.Rewards) {
            std::string credits;
            // The fallback items of a credit follow it in brackets: "Coin : 100 [ Boost : 1 ] ". A
            // credit without any gets no brackets.
            for (const RewardCredit& credit : reward.credits) {
                credits += TextOf(credit);
                if (credit.fallbackItems.empty()) continue;
                credits += "[ ";
                for (const CreditableItem& item : credit.fallbackItems) credits += TextOf(item);
                credits += "] ";
            }
            // Claimable is tested before claimed, and the same answer decides whether there is a
            // button, so the text and the button agree.
            const bool isClaimable = event->Progress.IsClaimable(reward.Id);
            const char* state = isClaimable                            ? "claimable"
                                : event->Progress.IsClaimed(reward.Id) ? "claimed"
                                                                       : "not ready";
            rows.AddLabel(fmt::format("Id: {} ({})\nType: {}\nCredits: {}\nRewardViewRel: {}\nIAP ID: {}\n"
                                      "Additional Unlock Criteria: {}",
                                      reward.Id, state, reward.type, credits, reward.rewardViewRel, reward.iapId,
                                      reward.additionalUnlockCriteria));
            if (isClaimable)
                rows.AddButton("Claim " + reward.Id, [=, *this, id = reward.Id]() mutable {
                    // The id was copied into the callback, which outlives the loop. Show runs even
                    // without the event, so that the page does not keep stale rows.
                    if (event) event->Progress.Claim(id);
                    Show();
                });
        }
    }

    void ShowInbox(Ref<LiveEvent> event) {
        rows.AddHeading("Inbox");
        for (const Notification& pending : event->Inbox.GetPendingNotifications()) {
            rows.AddLabel(fmt::format("{} ({})", pending.Id, pending.Type));
            // The callback copies the notification for its id. The redraw then asks for both lists
            // again.
            rows.AddButton("Consume " + pending.Id, [=, *this]() mutable {
                if (event) event->Inbox.ConsumeNotification(pending.Id);
                Show();
            });
        }
        for (const Notification& consumed : event->Inbox.GetConsumedNotifications())
            rows.AddLabel(fmt::format("{} ({}), consumed", consumed.Id, consumed.Type));
    }

    // A reference, so all copies of the monitor draw into the same rows, which must outlive their
    // callbacks.
    DebugRows& rows;
    Ref<EventService> events = Project().EventService;
    std::string shownId;
    // Travels with the copies, so going to an event and back keeps the calendar without another
    // request.
    std::vector<EventCalendar::Row> calendarRows;
};
}

void AddEventMonitor(DebugRows& rows) { EventMonitor(rows).Show(); }
