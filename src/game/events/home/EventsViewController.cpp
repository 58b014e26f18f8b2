#include "EventsViewController.h"

#include "engine/Screen.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void EventsViewController::UpdateInMenu() {
    if (HomeServices::Current().screen) UpdateMedallions();
    for (const auto& event : service.GetEventsInStateCategory(EventStateCategory::Terminated))
        event->Inbox.ConsumeAllNotifications();
    service.UpdateEvents();
}

void EventsViewController::UpdateMedallions() {
    auto events = QJEventServiceHelper::GetVisibleEventsToShowAsMedallions(service);
    std::erase_if(shown, [&](const Shown& each) {
        if (each.event && std::erase(events, each.event) > 0) return false;
        if (each.medallion) each.medallion->Leave();
        return true;
    });
    for (const Ref<SharedEvent>& event : events)  // that have none yet
        Guard("the medallion of an event", [&] {
            shown.push_back({event, nullptr});
            shown.back().medallion = MakeMedallion(*event);
        });
}

Ref<EventMedallion> EventsViewController::MakeMedallion(SharedEvent& event) const {
    event.DoInitialisationTasks();
    auto medallion =
        LoadScreen<EventMedallion>(EventMedallion::path, &HomeServices::Current().screen->MedallionParent());
    medallion->Setup(&event);
    return medallion;
}

// Until the files of its newest content have come, an event has its former words: perhaps those of the last run, which
// was in another language.  One of them may never come.
bool EventsViewController::IsUpToDate(const SharedEvent& event) {
    constexpr double longestWait = 10;
    const std::string id = event.Id();
    const double now = MainLoop::Current().realTime;
    if (std::ranges::count(service.ListedEventIds(), id) > 0 && !service.AllAssetsInstalledForEvent(id))
        return now - outdated.emplace(id, now).first->second > longestWait;
    if (outdated.erase(id) > 0) service.RefreshEventsFromContentEngine();
    return true;
}

void EventsViewController::OnHomeIdle() {
    if (IsLoginUnderWay()) return;  // it brings the words of this run, which may be in another language
    (void)std::ranges::any_of(shown, [this](const Shown& each) {
        return each.event && each.medallion && IsUpToDate(*each.event) && each.medallion->OpenForNews();
    });
}

void EventsViewController::OnMenuDestroyed() {
    shown.clear();
    for (const auto& event : service.GetAllEvents())
        if (auto shared = event.As<SharedEvent>()) shared->TryFailedBundlesAgain();
    for (const auto& event : QJEventServiceHelper::GetAvailableEvents(service)) event->ReleasePictures();
}
