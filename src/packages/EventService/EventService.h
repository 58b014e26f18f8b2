#pragma once
#include "LiveEvent.h"
#include "packages/TimeService/ITimeProvider.h"
#include "packages/services/ServiceManager.h"

class ContentEngineService;
class DLCService;
class GameManagerService;
class GmContentEngineService;

// Owns the timed events.  Each entry of the content catalogue whose type the game knows becomes an event once all its
// files are installed, and is dropped when it is no longer listed.  One that is broken, or throws, goes until the next
// refresh, and costs only itself.
class EventService : public IService {
public:
    struct Surroundings {
        Ref<GameManagerService> gameManagerService;
        Ref<ContentEngineService> contentEngineService;
        Ref<DLCService> dlcService;
        Ref<ITimeProvider> timeService;
    };
    explicit EventService(Surroundings surroundings);

    void Register(std::vector<LiveEventType> types);  // once, before the first catalogue is asked for
    EventsPlayerState PlayerState;

    // Takes up the latest catalogue; false while there is none of the server's.
    bool RefreshEventsFromContentEngine();
    void TakeUp(const EventModel& entry);  // one entry; throws DataError
    void UpdateEvents();                   // the main menu calls it in each frame: nothing advances elsewhere

    Event<> OnTextsUpdated;  // an event has other texts than before: in another language, say

    // ---- Finding events, in the order in which they came ----
    std::vector<Ref<LiveEvent>> GetAllEvents() const;
    std::vector<Ref<LiveEvent>> GetEventsInStateCategory(EventStateCategory category) const;
    Ref<LiveEvent> GetEventById(const std::string& id) const;
    template<class T> Ref<T> GetEarliestEventByType() const {  // that has not terminated
        Ref<T> earliest;
        for (const auto& event : events)
            if (auto* found = dynamic_cast<T*>(event.get());
                found && found->Category() != EventStateCategory::Terminated)
                if (!earliest || found->StartTime < earliest->StartTime) earliest = found;
        return earliest;
    }
    void CollectItemById(const std::string& itemId, unsigned amount);  // for all active events

    // ---- Files ----
    std::vector<std::string> ListedEventIds() const;
    bool AllAssetsInstalledForEvent(const std::string& eventId) const;
    bool AreInstalled(const std::vector<AssetsModel>& assets) const;
    std::string InstalledPathOf(const AssetsModel& asset) const;  // empty until it is installed

    // ---- For testers ----
    std::function<void()> takeUpSamples = [] {};    // all events of the calendar, for screens that need one
    std::map<std::string, std::string> localFiles;  // of those events: in place of downloads, by their address

    // ---- For the events ----
    DateTime Now() const { return surroundings.timeService->UtcNow(); }
    Ref<GmContentEngineService> Server() const;
    bool IsOffline() const;  // no request can be sent now
    bool HasServer() const;  // the player has a session and a network, whatever became of the last request

private:
    const EventModel* Listed(const std::string& eventId) const;
    void RequestDownloads();
    void RefreshEvents();
    void Drop(const std::string& eventId);
    void PurgeSavedData();

    const Surroundings surroundings;
    std::vector<LiveEventType> types;
    std::vector<std::unique_ptr<LiveEvent>> events;
    std::string contentUserId;
};
