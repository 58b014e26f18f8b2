/*
 * Carries one timed event from its listing to the final report to the server. UpdateData must come
 * first, as it sets the type and the id under which the saved data is found. Initialise then
 * builds the state machine, which Update and the questions about the current state need. Each
 * Update advances goals and rewards before the states. Once the event is in its last state,
 * ShouldTerminate tells when TerminateEvent is due.
 */
#include "LiveEvent.h"

#include "EventService.h"
#include "LeaderboardModule.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/gamemanager/GmContentEngineService.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.LiveEvent");

// The parts get functions and not the saved data itself, because the id is unknown until
// UpdateData. They must not call them during construction, as service is set last. AddsUpDevices
// is asked at each change, so the answer of the derived type counts.
LiveEvent::LiveEvent(EventService& service)
    : Inbox([this]() -> EventSavedData& { return SavedData(); }),
      Items(
          Components, [this]() -> EventSavedData& { return SavedData(); },
          [this](const auto& change) { AddsUpDevices() ? change() : ChangeOnce("", change); }),
      Progress(*this),
      service(service) {}

EventSavedData& LiveEvent::SavedData() const { return service.PlayerState.GetOrCreateEventData(Id()); }
DateTime LiveEvent::Now() const { return service.Now(); }
Ref<GmContentEngineService> LiveEvent::Server() const { return service.Server(); }

void LiveEvent::ChangeOnce(const std::string& name, const std::function<void()>& change) const {
    service.PlayerState.ChangeOnce(Id(), name, change);
}

// ---- Its data ----

// Of two with the same id the later one counts.  Null without one.
template<class T> static const T* FindLast(const std::vector<T>& all, const std::string& id) {
    auto found = std::ranges::find(all | std::views::reverse, id, &T::rel);
    // The pointer leads into the given list, so it holds only until that list changes.
    return id.empty() || found == all.rend() ? nullptr : &*found;
}

// Entries of the first list win, and the second only fills gaps: {a: 1} with {a: 2, b: 3} gives
// {a: 1, b: 3}. Entries of the second without an id are left out.
template<class T> static std::vector<T> WithWhatIsMissing(std::vector<T> all, const std::vector<T>& others) {
    for (const T& each : others)
        if (!each.rel.empty() && !FindLast(all, each.rel)) all.push_back(each);
    return all;
}

// Texts and files that a refresh leaves out stay as they were, and the others do until all new files are there.
void LiveEvent::UpdateData(const LiveEventType& ofType, const EventModel& listed) {
    // Only the address is kept, so the type must outlive the event.
    type = &ofType;
    const EventModel former = std::exchange(entry, listed);
    const bool areFilesThere = service.AreInstalled(listed.Assets);
    // One missing file holds back all replaced texts and files, so old and new do not mix. With
    // "Old" before and "New" listed under the same id, "Old" stays until the files are there,
    // while an id that is new shows at once. On the first call the former entry is empty, so
    // everything comes from the listing.
    const EventModel &shown = areFilesThere ? listed : former, &other = areFilesThere ? former : listed;
    entry.LocaleText = WithWhatIsMissing(shown.LocaleText, other.LocaleText);
    entry.Assets = WithWhatIsMissing(shown.Assets, other.Assets);
    StartTime = DateTime::FromText(entry.StartAt);
    EndTime = DateTime::FromText(entry.EndAt);
    for (const Json& view : entry.Content.componentViews) Components.Add(view, type->ViewType);
    for (auto& [group, components] : entry.Content.components)
        for (const Json& component : components) Components.Add(component, type->ViewType);
    // Copies goals and rewards out of Components, so these must be filled before. OnDataUpdated
    // comes after it and sees both up to date.
    Progress.Initialise(Components);
    OnDataUpdated();
    // Raised last and only if the merged texts differ, so listeners already read the new ones.
    if (entry.LocaleText != former.LocaleText) service.OnTextsUpdated.Raise();
}

std::string LiveEvent::GetLocalisedText(const std::string& textId) const {
    const LocaleTextModel* found = FindLast(entry.LocaleText, textId);
    return found ? found->text : "";
}

std::string LiveEvent::GetAssetPath(const std::string& assetId) const {
    const AssetsModel* found = FindLast(entry.Assets, assetId);
    return found ? service.InstalledPathOf(*found) : "";
}

bool LiveEvent::CollectItemById(const std::string& itemId, unsigned amount) {
    // What Items turns down makes no news.
    if (!Items.CollectItemById(itemId, amount)) return false;
    Inbox.AddNotification(
        {.Id = itemId, .Type = itemId, .Amount = {int(amount)}, .MergeOnAdd = true, .RemoveConsumedOnAdd = true});
    return true;
}

// ---- Its life ----

void LiveEvent::Initialise() {
    // Not possible in the constructor: the type is not known there, and the virtual States would
    // not reach the derived class's table.
    states.emplace(type->Name, Inbox);
    states->Initialise(States());
    OnInitialise();
}

void LiveEvent::Update() {
    // Goes first, so news of goals and rewards reached in this pass is in the Inbox before the
    // rule that leaves Ending asks for pending notifications.
    Progress.Update();
    TakeUpClaims();
    states->Update();
    OnUpdate();
}

std::vector<FSMState> LiveEvent::States() {
    using enum EventStateCategory;
    // The times are read at each check, so dates moved by a refresh take effect. Both comparisons
    // are strict: at exactly EndTime the event is still active.
    auto isStarted = [this] { return Now() > StartTime; };
    auto isEnded = [this] { return Now() > EndTime; };
    return {
        {EventStates::Loading, Loading, {{EventStates::Announcement, [] { return true; }}}},
        {EventStates::Announcement, Announcement, {{EventStates::Active, isStarted}}},
        {EventStates::Active, Active, {{EventStates::Ending, isEnded}}},
        {EventStates::Ending, Ending, {{EventStates::Terminated, [this] { return !Inbox.HasPendingNotifications(); }}}},
        {EventStates::Terminated, Terminated}};
}

// The running task and its failed attempts are both filed under this name, so ShouldTerminate and
// TerminateEvent must use the same one.
static constexpr auto endReport = "complete-event";

bool LiveEvent::ShouldTerminate() const {
    return Category() == EventStateCategory::Terminated && !Tasks.IsActiveTask(endReport)
           && GetSavedDataOfType<SavedDataEvent>().TerminationTime == DateTime()
           && tasksToRepeat.CanMakeAttempt(endReport, Now());
}

Task<> LiveEvent::TerminateEvent() {
    Ref<LiveEvent> self = this;
    const TaskWrapperResult result =
        co_await Tasks.RunTask(endReport,
                               [server = service.Server(), now = Now(), hasCompleted = HasCompleted(),
                                url = entry.PlayerData.PlayerDataUrl](this auto) -> Task<TaskWrapperResult> {
                                   // The time reported is that of the call, while the one saved
                                   // below is taken after the answer.
                                   const bool isTaken = co_await server->PutEventTerminated(now, hasCompleted, url);
                                   co_return isTaken ? TaskWrapperResult::Succeeded : TaskWrapperResult::Failed;
                               });
    if (!self) co_return;  // it was dropped while the server answered
    debug.Verbose("[EventService] Event '{}' has terminated with wrapperResult: {}", Id(), result);
    if (result == TaskWrapperResult::Succeeded) GetSavedDataOfType<SavedDataEvent>().TerminationTime = Now();
    // Only a failure delays the next attempt. A cancelled task changes nothing here, so the report
    // stays due.
    if (result == TaskWrapperResult::Failed) tasksToRepeat.TrackAttemptFailed(endReport, Now());
}
