// The timed events: their states, the calendar, and all that one event holds.
#include "game/debug/EventCalendar.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/records/TimeSpan.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

namespace {
std::string TimeLeft(DateTime until) {
    const Duration left = std::max(until - TimeUtils::GetDateTimeUtcNow(), Duration());
    return TimeSpan{std::chrono::floor<std::chrono::seconds>(left)}.ToText();
}

std::string ShortId(const std::string& id) {  // "chain-offer/730"
    const std::vector<std::string> parts = Split(id, "/");
    return parts.size() < 2 ? id : parts[parts.size() - 2] + "/" + parts.back();
}
}

class EventMonitorPage : public DebugMenuPage {
    void OnPageOpened() override {
        events = Project().EventService;
        if (!events) return void(AddLabel("There are no events."));
        if (Ref<LiveEvent> event = events->GetEventById(shownId)) return ShowEvent(event);
        ShowEvents();
        ShowCalendar();
    }

    // ---- All events ----

    void ShowEvents() {
        BeginRow();
        AddButton("Refresh from the catalogue", [this] { events->RefreshEventsFromContentEngine(), Refresh(); });
        AddButton("Update", [this] { events->UpdateEvents(), Refresh(); });
        for (long long value : NamesOf(EventStateCategory()).values) {
            const auto category = EventStateCategory(value);
            const auto inCategory = events->GetEventsInStateCategory(category);
            if (inCategory.empty()) continue;
            AddHeading(fmt::format("{}", category));
            BeginGrid();
            for (const Ref<LiveEvent>& event : inCategory)
                AddLink(fmt::format("{} ({})", ShortId(event->Id()), event->CurrentState().Id), [this, event] {
                    shownId = event ? event->Id() : "";
                    Refresh();
                });
        }
    }

    void ShowCalendar() {
        AddHeading("Calendar");
        auto calendar = ServiceManager::Get<EventCalendar>();
        if (rows.empty()) {
            AddButton("Read the calendar of the local server", [=, this] { (void)Take(calendar->Rows()); });
            return;
        }
        for (const EventCalendar::Row& row : rows) {
            const bool isRunning = row.startAt <= TimeUtils::GetDateTimeUtcNow();
            AddLabel(fmt::format("{}: {} {}", row.event, isRunning ? "ends in" : "starts in",
                                 TimeLeft(isRunning ? row.endAt : row.startAt)));
            BeginRow();
            AddButton("Start now: " + row.event, [=, this] { (void)Take(calendar->StartNow(row.event, 60)); });
            if (isRunning) AddButton("End now: " + row.event, [=, this] { (void)Take(calendar->EndNow(row.event)); });
        }
    }

    Task<> Take(Task<std::vector<EventCalendar::Row>> answer) {
        Ref<EventMonitorPage> self = this;
        auto calendar = co_await answer;
        if (!self) co_return;
        rows = std::move(calendar);
        Refresh();
    }

    // ---- One event ----

    void ShowEvent(Ref<LiveEvent> event) {
        AddButton("Back", [this] { shownId.clear(), Refresh(); });
        AddHeading(ShortId(event->Id()));
        AddLiveLabel([event] {
            if (!event) return std::string("It was dropped.");
            return fmt::format("{}: {} ({})\nStarts in {}, ends in {}", event->Type().Name, event->CurrentState().Id,
                               event->Category(), TimeLeft(event->StartTime), TimeLeft(event->EndTime));
        });
        const AnalyticsModelEvent& content = event->Analytics();
        AddLabel(fmt::format("Package {}, iteration {}, segment \"{}\", experiment \"{}\"", content.package_id,
                             content.iteration, content.segmentId, content.experimentId));
        ShowItems(event);
        ShowGoals(*event);
        ShowRewards(event);
        ShowInbox(event);
        AddHeading("Content");
        for (auto& [rel, criterion] : event->Components.criteria) AddLabel(criterion.type + ": " + criterion.value);
        for (auto& [rel, group] : event->Components.levelGroups)
            AddLabel(fmt::format("Levels of {}: {}", rel, fmt::join(group.levels, ", ")));
        AddLabel(PrintJson(event->CustomPayload()));
    }

    void ShowItems(Ref<LiveEvent> event) {
        AddHeading("Collected items");
        for (const std::string& item : event->Items.CollectableItemsIds())
            AddMultiStepItem(item, event->Items.TryGetCollectedItemValue(item).value_or(0), {1, 10, 100},
                             [=](int step) {
                                 if (!event) return 0;
                                 if (step > 0) event->CollectItemById(item, unsigned(step));
                                 if (step < 0) event->Items.ConsumeItemById(item, unsigned(-step));
                                 return event->Items.TryGetCollectedItemValue(item).value_or(0);
                             });
    }

    void ShowGoals(const LiveEvent& event) {
        AddHeading("Goals");
        for (const Goal& goal : event.Progress.Goals) {
            std::string text =
                fmt::format("{}: {}", goal.Id, event.Progress.IsCompleted(goal.Id) ? "complete" : "open");
            for (const GoalRule& rule : goal.rules) {
                auto target = event.Progress.TryGetRuleValue(rule);
                text += fmt::format("\n{} {} {}", rule.type, rule.comparator, target ? std::to_string(*target) : "N/A");
            }
            AddLabel(text);
        }
    }

    void ShowRewards(Ref<LiveEvent> event) {
        AddHeading("Rewards");
        for (const EventReward& reward : event->Progress.Rewards) {
            std::string credits;
            for (const RewardCredit& credit : reward.credits)
                credits += fmt::format(" {}: {}", credit.currency, credit.quantity);
            const bool isClaimable = event->Progress.IsClaimable(reward.Id);
            const char* state = isClaimable                            ? "claimable"
                                : event->Progress.IsClaimed(reward.Id) ? "claimed"
                                                                       : "not ready";
            AddLabel(fmt::format("{} ({}):{} {} {}", reward.Id, state, credits, reward.iapId,
                                 reward.additionalUnlockCriteria));
            if (isClaimable)
                AddButton("Claim " + reward.Id, [=, this, id = reward.Id] {
                    if (event) event->Progress.Claim(id);
                    Refresh();
                });
        }
    }

    void ShowInbox(Ref<LiveEvent> event) {
        AddHeading("Inbox");
        for (const Notification& pending : event->Inbox.GetPendingNotifications()) {
            AddLabel(fmt::format("{} ({})", pending.Id, pending.Type));
            AddButton("Consume " + pending.Id, [=, this] {
                if (event) event->Inbox.ConsumeNotification(pending.Id);
                Refresh();
            });
        }
        for (const Notification& consumed : event->Inbox.GetConsumedNotifications())
            AddLabel(fmt::format("{} ({}), consumed", consumed.Id, consumed.Type));
    }

    Ref<EventService> events;
    std::string shownId;
    std::vector<EventCalendar::Row> rows;
};
DEBUG_PAGE(EventMonitorPage);
