/*
 * Opening a page walks through the service's events, points shown at each one of type T, and lets
 * ShowEvent add its rows. The Add helpers copy shown into their handlers, so a row stays bound to
 * its event after shown has moved on. They must therefore be called from within ShowEvent, while
 * shown is set.
 */
#pragma once
#include "game/debug/cheats/EventMonitor.h"
#include "game/events/SharedEvent.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Base of the pages for one type of event.  Each event of that type, running or not, gets a heading and the rows of
// ShowEvent.  The service may drop an event while the page is open; its rows then do nothing.
template<class T> class EventDebugPage : public DebugMenuPage {
protected:
    virtual void ShowEvent(T& event) = 0;

    void AddReadout(std::function<std::string(T&)> read) {
        AddLiveLabel([event = shown, read] { return event ? read(*event) : "It was dropped."; });
    }
    void AddAction(const std::string& caption, std::function<void(T&)> action) {  // then shows what it has changed
        AddButton(caption, [event = shown, action, this] {
            // The page is rebuilt even if the event was dropped, which also clears away its rows.
            if (event) action(*event);
            Refresh();
        });
    }
    // The toggle starts from the field's value at this moment and later writes straight to the
    // field, without a rebuild.
    void AddSwitch(const std::string& caption, bool T::* value) {
        AddToggle(caption, (*shown).*value, [event = shown, value](bool isOn) {
            if (event) (*event).*value = isOn;
        });
    }
    void AddCounter(const std::string& caption, std::vector<int> steps, std::function<int(T&)> read,
                    std::function<void(T&, int)> change) {
        // The value is read back after the change, so the row shows what the event made of the
        // step. For a dropped event it shows 0.
        AddMultiStepItem(caption, read(*shown), std::move(steps), [event = shown, read, change](int step) {
            if (!event) return 0;
            change(*event, step);
            return read(*event);
        });
    }

private:
    void OnPageOpened() final {
        Ref<EventService> service = Project().EventService;
        std::vector<Ref<LiveEvent>> events = service ? service->GetAllEvents() : std::vector<Ref<LiveEvent>>();
        // Moves terminated events to the end and keeps the order otherwise: if only the first of
        // A, B, C is terminated, the result is B, C, A.
        std::ranges::stable_partition(events, [](auto& each) { return !each->IsInState(EventStates::Terminated); });
        bool isAny = false;
        for (const Ref<LiveEvent>& event : events) {
            // Empty for an event of another type, which is then skipped.
            shown = event.As<T>();
            if (!shown) continue;
            isAny = true;
            AddHeading(shown->AnalyticName());
            AddReadout([](T& each) {
                return fmt::format("Event ID: {}\nEvent Start Time: {}\nEvent End Time: {}\nTime left: {}\nState: {}",
                                   each.Id(), TimeText(each.StartTime), TimeText(each.EndTime),
                                   TimeLeftUntil(each.EndTime), each.CurrentState().Id);
            });
            ShowEvent(*shown);
        }
        if (!isAny) AddLabel("There is no such event. The page \"Events\" starts one.");
    }

    // Picks the parts by position from a text like 2026-12-31T23:59:59: the month at 5, the day at
    // 8, the year at 0 and the time at 11.
    static std::string TimeText(DateTime time) {  // "12/31/2026 23:59:59"
        const std::string iso = time.ToText();
        return fmt::format("{}/{}/{} {}", iso.substr(5, 2), iso.substr(8, 2), iso.substr(0, 4), iso.substr(11, 8));
    }

    Ref<T> shown;
};
