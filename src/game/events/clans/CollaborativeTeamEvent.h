#pragma once
#include "ClanEvent.h"

struct CollaborativeTeamEventSaveData : EventRecord {
    static constexpr auto Name = "CollaborativeTeamEventSaveData";
    bool EventTerminated = false;  // the player has seen the result, and has his prizes
    int LastSeenProgress = 0;      // of the clan, when the player last looked
    void List(RecordMembers& members) override {
        members.Grows("EventTerminated", EventTerminated);
        members.Grows("LastSeenProgress", LastSeenProgress);
    }
};

// The members of a clan fill one goal together.  Its three chests open one by one for everybody, and at the end the
// best members get a prize, too.
class CollaborativeTeamEvent : public ClanEvent, public IMultiplierEvent {
public:
    static constexpr auto TypeAndVersion = "clan-collaborative-collection.event.qj.v1.10",
                          EventName = "ClanCollabEvent", ViewType = "clan-collaborative-collection-item-view-v1";
    CollaborativeTeamEvent(EventService& service, const EventSurroundings& game);

    GMCEventType EventType() const override { return GMCEventType::CollaborativeTeamEvent; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override {
        return {.optional = HampersIn({"hamperFileNameRel", "hamperFinalFileNameRel"})};
    }
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    std::vector<GMCEventType> RelatedMedallionEventTypes() const override {
        return {GMCEventType::CompetitiveTeamEvent};
    }
    Reached ReachedForAnalytics() const override {
        return IsInClan() ? Reached{Chests().back().stars, ClanStars()} : Reached();
    }
    void AddUserProperties(Json& properties) const override;
    std::vector<std::string> Complaints() const override;

    // ---- The goal of the clan ----
    struct Chest {
        std::string rewardId, goalId;
        int stars = 0;  // that open it; more, the more members take part
    };
    const std::vector<Chest>& Chests() const;  // three
    int ClanStars() const;
    float ChestsFilledBy(int stars) const;  // 1.5: one, and half of the way to the second
    int LastSeenProgress() const { return Saved().LastSeenProgress; }
    void NoteSeen() { Saved().LastSeenProgress = ClanStars(); }
    Task<> PresentChest(std::string rewardId);  // pays it; then the event's popup comes back
    std::vector<RankedRow> Rows() const override;

    // ---- After the end ----
    std::vector<std::string> ClaimablePrizes() const override;  // those of the chests, too
    bool HasOnlyPrizeOfPlace() const;
    bool IsFinished() const override { return Saved().EventTerminated; }
    void Finish() override;

    // ---- Stars ----
    int StarsFor(LevelSelectionUI difficulty) const;
    int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const override;
    std::string GetCollectibleSprite() const override { return Picture("eventCollectableItemImageRel"); }
    bool HasCollectablesToLose() const override { return CanAddCollectibles(); }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    std::string CurrencySprite() const override { return GetCollectibleSprite(); }
    int GetEventCurrencyAmountForDifficulty(LevelSelectionUI difficulty) const override { return StarsFor(difficulty); }

private:
    void OnDataUpdated() override;
    RankRewards::Options RulesOfPlaces() const override;
    void OnUpdate() override;
    bool HasCompleted() const override;
    bool IsForfeited() const override;
    EventRewardLook PrizeLook() const override;
    EventRewardLook PrizeLookOf(const std::string& rewardId) const override;

    int MembersAtStart() const { return std::max(league.ParticipantsCount(), 1); }
    std::vector<Chest> MakeChests() const;
    float ProgressOfNextChest() const;  // as the medallion has it, from 0 to 1
    std::optional<int> StarsAskedFor(const ProgressModule::Parameters& parameters) const;
    bool IsPlaceFinal() const;
    Task<bool> FetchEnd();
    CollaborativeTeamEventSaveData& Saved() const { return GetSavedDataOfType<CollaborativeTeamEventSaveData>(); }

    LeagueLeaderboardModule league{*this, game.boards};
    bool hasLeagueClosedEarly = false;
    mutable std::vector<Chest> chests;
    mutable int membersOfChests = 0;
};
