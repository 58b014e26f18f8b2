#pragma once
#include "SeasonPassTiers.h"
#include "game/events/SharedEvent.h"

struct SeasonPassSaveData : EventRecord {
    static constexpr auto Name = "SeasonPassSaveData";
    bool Terminated = false;  // the season is over, with nothing left to claim
    void List(RecordMembers& members) override { members.Grows("Terminated", Terminated); }
};

// Items that are collected for a whole season complete one tier after another, each with a reward for everybody and one
// for those who have bought the pass.  It has no screens yet, so it waits for its content until it is over.
class SeasonPassEvent : public SharedEvent {
public:
    static constexpr auto TypeAndVersion = "season-pass.event.qj.v1.1", EventName = "SeasonPassEvent",
                          ViewType = "season-pass-event-view-v1";
    using SharedEvent::SharedEvent;

    GMCEventType EventType() const override { return GMCEventType(-1); }  // none that the game asks for
    EventKeys Keys() const override { return {}; }
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    bool IsVisible() const override;

    const std::vector<SeasonPassTier>& Tiers() const { return tiers; }
    bool HasUnclaimedRewards() const;
    bool HasCompleted() const override { return IsEventEnded(); }

    std::function<bool()> IsContentAvailable = [] { return false; };

private:
    std::vector<FSMState> States() override;
    void OnInitialise() override { tiers = SeasonPassTiers(Progress); }

    bool PremiumActive() const { return false; }  // nobody sells it
    bool CanActivate() const { return IsActive() && IsContentAvailable(); }
    bool CanEnd() const { return IsEventEnded() && IsContentAvailable(); }
    bool CanTerminate() const;
    SeasonPassSaveData& Saved() const { return GetSavedDataOfType<SeasonPassSaveData>(); }

    std::vector<SeasonPassTier> tiers;
};
