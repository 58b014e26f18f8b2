#pragma once
#include "EndOfContentCycle.h"
#include "ReplayLevels.h"
#include "game/events/leagues/RankedEvent.h"

struct EndOfContentGMCEventSaveData : EventRecord {
    static constexpr auto Name = "EndOfContentGMCEventSaveData";
    bool EventTerminated = false;  // the player has seen the result, and has his prize
    void List(RecordMembers& members) override { members.Grows("EventTerminated", EventTerminated); }
};

// The server's side of the Chef League: it ranks the players of one cycle by their trophies, and pays their places.
// EndOfContentEvent finds it, feeds it and says who is in; its medallion is the VIPLeagueHUD.
class EndOfContentGMCEvent : public RankedEvent {
public:
    static constexpr auto TypeAndVersion = "vantrel.events.end-of-content.event.qj.v1.4",
                          EventName = "EndOfContentGMCEvent", ViewType = "end-of-content-event-view-v1.2";
    using RankedEvent::RankedEvent;

    GMCEventType EventType() const override { return GMCEventType::EndOfContentGMCEvent; }
    std::string AnalyticName() const override { return "EndOfContent"; }
    EventKeys Keys() const override;
    std::vector<EventCollectible> Collectibles() const override {
        return {{.Type = GmcEventCollectibleType::EocTrophies}};
    }
    std::string GetCollectibleSprite() const override { return "trophy"; }
    std::vector<MedallionFace> Medallion() override;
    bool HasMedallion() const override { return false; }
    bool AddsUpDevices() const override { return false; }
    bool IsVisible() const override { return IsInEndOfContent(); }
    bool CanAddCollectibles() const override { return IsInEndOfContent() && !IsEventEnded(); }
    bool IsFinished() const override { return Saved().EventTerminated; }
    void Finish() override;

    bool LiesWithin(const EndOfContentCycle& cycle) const;
    void AddProgress(int trophies);         // of a win; a double reward may multiply them
    void AddMissingTrophies(int trophies);  // that the player has won before this league was found
    const EndOfContentEventData& EventData() const { return levels; }
    void OpenFor(const std::string& context);  // the popup that fits its state

private:
    std::vector<FSMState> States() override;
    void OnDataUpdated() override;
    bool HasCompleted() const override { return false; }
    RankView::Entry EntryOf(const ScoreModel& score) const override;
    EventRewardLook PrizeLook() const override;

    bool IsInEndOfContent() const;
    bool NotInEndOfContent() const { return !IsInEndOfContent(); }
    bool IsParticipating() const { return Collected() > 0 && IsRegistered(); }
    bool CanRegister() const;
    EndOfContentGMCEventSaveData& Saved() const { return GetSavedDataOfType<EndOfContentGMCEventSaveData>(); }

    LeagueLeaderboardModule league{*this, game.boards};
    EndOfContentEventData levels;
};
