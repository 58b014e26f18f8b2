#pragma once
#include "GiveawayEntry.h"
#include "game/events/SharedEvent.h"
#include "packages/EventService/GiveawayModule.h"

struct GiveawayProgressionEventSaveData : EventRecord {
    static constexpr auto Name = "GiveawayProgressionEventSaveData";
    int ProgressTowardsNextTicket = 0;
    int SubmittedTickets = 0;  // that the server has counted
    bool IsTerminated = false;
    std::string PlayerName, Email, ConfirmEmail;
    bool MarketingConsent = false;
    bool Entered = false;
    bool PlayedActiveStateAnimation = false;
    std::int64_t NextReminderEpochTime = 0;
    void List(RecordMembers& members) override;
};

// A prize draw.  Who is old enough enters once, with name and e-mail address.  Each few wins make a ticket; the server
// has all of them counted.
class GiveawayProgressionEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "giveaway-progression.event.qj.v1.1", EventName = "GiveawayProgressionEvent",
                          ViewType = "giveaway-progression-event-view-v1";
    GiveawayProgressionEvent(EventService& service, const EventSurroundings& game);
    GMCEventType EventType() const override { return GMCEventType::GiveawayProgressionEvent; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override;
    bool AddsUpDevices() const override { return false; }
    std::vector<MedallionFace> Medallion() override;
    bool IsVisible() const override { return HasReachedVisibilityLevel(/*withoutOne=*/true) && IsInAllowedRegion(); }

    // ---- Who takes part ----
    int RequiredLevel() const { return Components.Criterion("required-level").value_or(-1); }
    bool IsParticipating() const { return Saved().Entered; }
    bool AuthenticatedAndOnline() const;
    Task<GiveawayStatus> RequestRegistrationAsync(GiveawayEntry entry);
    void TerminateCompletedOrEndedEvent();

    // ---- Tickets ----
    int Tickets() const { return Collected(); }
    int MaxTickets() const { return int(Number("MaxNumberOfTicketsRel")); }
    int TicketGoal() const { return int(Number("TicketGoalRel")); }  // wins for a ticket
    int TicketProgress() const { return Saved().ProgressTowardsNextTicket; }
    int ProgressOfLastWin() const;  // the whole goal where it has just made a ticket

    // ---- The reminder of each day ----
    bool CanShowReminderPopup() const;
    void SetNextReminderTime();

    // ---- Its words and pages ----
    std::string TextWithLevel(std::string_view key) const;  // each placeholder is the last level before it opens
    struct CarrouselElement {
        std::string id, title, description, button, address, image;
    };
    int CarrouselCount() const;  // of pages about the prizes, from 0
    CarrouselElement CarrouselPage(int index) const;

    // ---- Collecting ----
    std::vector<EventCollectible> Collectibles() const override;
    std::string GetCollectibleSprite() const override { return Picture("EventPopupTicketImageRel"); }
    int MostCollectibles() const override { return MaxTickets(); }
    bool IsEventFlowRequired() const override;
    Routine ShowCollected(Ref<EventMedallion> medallion) override;
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void LevelEntered(GameProgressionMode mode) override;
    void LevelWon(GameProgressionMode mode) override;

    void AddUserProperties(Json& properties) const override;
    Reached ReachedForAnalytics() const override { return {TicketGoal(), TicketProgress()}; }
    std::vector<std::string> Complaints() const override;

    // ---- For testers ----
    GiveawayProgressionEventSaveData& Saved() const { return GetSavedDataOfType<GiveawayProgressionEventSaveData>(); }
    GiveawayModule Draw;
    void AddTicketProgress(int progress);  // less than 0 takes some away
    void AddTickets(int tickets);
    void SubtractTickets(int tickets);
    void ResetEventSaveDataAndConsumeAllNotifications();

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    void OnUpdate() override;
    bool HasCompleted() const override { return IsEventComplete(); }

    bool IsUserUnderage() const;
    bool IsInAllowedRegion() const;
    bool IsEligible() const;
    bool IsNotYetEligible() const { return CanBegin() && !IsEligible(); }
    bool CanBegin() const;
    bool CanEnter() const { return CanBegin() && IsEligible(); }
    bool CanGoOn() const { return CanBegin() && IsParticipating(); }
    bool CanBeComplete() const { return CanGoOn() && IsEventComplete(); }
    bool IsOpen() const { return !IsOver(); }
    bool IsEventComplete() const { return Tickets() >= MaxTickets(); }
    // A clock that was ahead may have noted an end that is still to come.
    bool IsEventTerminated() const { return Saved().IsTerminated && (IsEventEnded() || IsEventComplete()); }
    bool IsMissed() const { return IsEventEnded() && !IsParticipating(); }
    bool IsOver() const { return IsEventTerminated() || IsMissed(); }

    void GiveTickets(int tickets, AddingCollectibles how);
    Task<> SyncTickets();
    Task<bool> SendTickets();
    void Save(const char* reason) const;

    bool isRegistering = false, isSyncing = false;
    bool wasLevelPlayed = false;  // in this run
    DateTime nextSync;
    std::set<std::string> allowedRegions;
};
