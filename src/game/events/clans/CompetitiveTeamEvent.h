/*
 * Models a contest between clans as one event of the player, together with the small record that
 * tells whether he is done with it. The ranks live in league, which the popups read directly,
 * while the last known place comes from a second record, LeaderboardEventSaveData. Level screens
 * ask for trophies by difficulty, and the answers for amounts and pictures lead back to
 * TrophiesFor and GetCollectibleSprite, so that these screens agree.
 */
#pragma once
#include "ClanEvent.h"

struct CompetitiveTeamEventSaveData : EventRecord {
    static constexpr auto Name = "CompetitiveTeamEventSaveData";
    bool EventTerminated = false;       // the player has seen the result, and has his prize
    std::optional<int> CachedClanRank;  // only in old saves, in place of LeaderboardEventSaveData
    void List(RecordMembers& members) override {
        members.Grows("EventTerminated", EventTerminated);
        members.StaysHere("CachedClanRank", CachedClanRank).OmitEmpty();
    }
};

// Clans compete: each level that a member wins brings trophies for his clan, and its place pays every member.
class CompetitiveTeamEvent : public ClanEvent, public IMultiplierEvent {
public:
    static constexpr auto TypeAndVersion = "clan-competitive-collection.event.qj.v1.3",
                          EventName = "ClanCompetitiveEvent", ViewType = "clan-competitive-collection-item-view-v1";
    CompetitiveTeamEvent(EventService& service, const EventSurroundings& game);

    GMCEventType EventType() const override { return GMCEventType::CompetitiveTeamEvent; }
    EventKeys Keys() const override;
    EventBundles AssetBundles() const override { return {.optional = HampersIn({"hamperFileNameRel"})}; }
    std::vector<MedallionFace> Medallion() override;
    std::vector<EventCollectible> Collectibles() const override;
    std::vector<GMCEventType> RelatedMedallionEventTypes() const override {
        return {GMCEventType::CollaborativeTeamEvent};
    }
    void AddUserProperties(Json& properties) const override;
    void AddToLevelReport(LevelReport& report) const override;
    std::vector<std::string> Complaints() const override;

    // ---- The clans ----
    int Place() const override { return GetSavedDataOfType<LeaderboardEventSaveData>().cachedRank; }
    std::vector<RankedRow> Rows() const override;
    bool HasRows() const override;
    Task<> ShowMembersOf(std::string clanId);
    // Read from the record and not from the clock: a contest whose time is over stays unfinished
    // until EventTerminated is set.
    bool IsFinished() const override { return Saved().EventTerminated; }
    void Finish() override;

    // ---- Trophies ----
    int TrophiesFor(LevelSelectionUI difficulty) const;
    int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const override;
    std::string GetCollectibleSprite() const override { return Picture("eventCollectableItemImageRel"); }
    // The same condition as for adding: a level that could bring trophies is also one that can
    // lose them.
    bool HasCollectablesToLose() const override { return CanAddCollectibles(); }
    void GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    std::string CurrencySprite() const override { return GetCollectibleSprite(); }
    int GetEventCurrencyAmountForDifficulty(LevelSelectionUI difficulty) const override {
        return TrophiesFor(difficulty);
    }

    // The bases are built before the members, so game can be used here. The body of this event's
    // constructor has not run yet when the module receives the reference.
    CompetitiveClanLeaderboardModule league{*this, game.boards};

private:
    void OnUpdate() override;
    // Never true, so the end of this event has to be read from IsFinished.
    bool HasCompleted() const override { return false; }
    EventRewardLook PrizeLook() const override;

    Task<bool> FetchClans();
    const ClanRankScoreModel* OwnRow() const;  // null: the clan is not among the best
    // Hands out a changeable record although the method is const, so const callers can write to it
    // too.
    CompetitiveTeamEventSaveData& Saved() const { return GetSavedDataOfType<CompetitiveTeamEventSaveData>(); }
};
