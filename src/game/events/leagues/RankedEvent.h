#pragma once
#include "BoardFeed.h"
#include "RankRewards.h"
#include "game/events/SharedEvent.h"
#include "game/framework/widgets/RankView.h"

struct EventRewardLook;

// A row of an event's board, as its table shows it.
struct RankedRow : RankView::Entry {
    std::string scorePicture = {};         // what the score counts
    std::vector<RewardCredit> prize = {};  // of this place
};

// Base of the events that rank players on a board and pay their places.  A type has a LeaderboardModule as a member,
// and the state Registering, in which it calls Board.Register().  README.md shows how one is made.
class RankedEvent : public SharedEvent {
public:
    static constexpr auto Registering = "RegisterToLeagueState";
    RankedEvent(EventService& service, const EventSurroundings& game);

    BoardFeed Board;
    RankRewards Prizes;
    virtual int Place() const { return Board.Place(); }  // for which the event pays; 0 while it is not known
    virtual std::vector<RankedRow> Rows() const;         // best first
    virtual bool HasRows() const;                        // false: the last answer was an error, or none has come
    virtual std::string ScorePicture() const { return GetCollectibleSprite(); }

    // ---- After the end ----
    virtual bool IsFinished() const = 0;  // the player has seen the result, and has his prize
    virtual void Finish() = 0;
    std::vector<std::string> ClaimablePrizes() const;
    Task<> PresentPrizes();  // in hampers, which pay them; then the event is finished

    Reached ReachedForAnalytics() const override { return {1, Place()}; }
    Task<> Refresh() override { return Board.Refresh(); }
    void DoInitialisationTasks() override { (void)Board.Refresh(); }
    std::vector<std::string> Complaints() const override;

protected:
    virtual EventRewardLook PrizeLook() const = 0;
    void OnDataUpdated() override { Prizes.Read(Progress); }
    void OnUpdate() override {
        if (!IsInState(EventStates::Terminated)) Board.Update();
    }
    bool IsBoardFinal() const { return Board.IsFinal(); }
    bool IsRegistered() const { return Board.IsRegistered(); }
    bool IsSettled() const { return IsFinished() && !Inbox.HasPendingNotifications(); }
    void PutOnRow(RankedRow& row) const;  // what Rows() adds to each
};
