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

// How a type calls what its medallion and its notices show.
struct RankedEventLook {
    const char* title;
    const char *medallion, *medallionAtEnd, *background;  // pictures
    const char *ended, *open;                             // words under the medallion
    struct Notice {
        const char *title, *text;
    };
    const char* banner;                                     // of all notices
    const char *offline = nullptr, *offlineName = nullptr;  // what a tap says without a connection, and about what
    Notice started, registering;
    const char* startsIn = nullptr;  // none: the event is not announced
    Notice announced = {};
    const char *endsIn = nullptr, *hasStarted = nullptr;  // words in the notices; none: the game's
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
    // The second text is for those who have won all levels: it speaks of stages.
    std::string TextForPlayer(const char* ofLevels, const char* ofStages) const;

    // ---- After the end ----
    virtual bool IsFinished() const = 0;  // the player has seen the result, and has his prize
    virtual void Finish() = 0;
    bool HasResultToShow() const {
        return Board.IsReachable() && HasRows() && !IsFinished() && !HasFailedToPay && presenting.IsEnded();
    }
    virtual std::vector<std::string> ClaimablePrizes() const;
    Task<> PresentPrizes();  // in hampers, which pay them; then the event is finished

    Reached ReachedForAnalytics() const override { return {1, Place()}; }
    Task<> Refresh() override { return Board.Refresh(); }
    void DoInitialisationTasks() override { (void)Board.Refresh(); }
    std::vector<std::string> Complaints() const override;

protected:
    virtual RankView::Entry EntryOf(const ScoreModel& score) const;  // of the table, without its score
    virtual EventRewardLook PrizeLook() const = 0;
    virtual EventRewardLook PrizeLookOf(const std::string& rewardId) const;  // if not all are presented alike
    // The medallion that most of them have: the player's place while the event runs, and then his prize.
    std::vector<MedallionFace> FacesOf(const RankedEventLook& look, std::function<void(const std::string&)> openBoard);
    void OnDataUpdated() override { Prizes.Read(Progress, RulesOfPlaces()); }
    virtual RankRewards::Options RulesOfPlaces() const { return {}; }  // if not all rewards are for any place
    void OnUpdate() override;
    void ClaimForLaterVersion();  // nobody is told of a prize that only such a one can pay
    bool IsBoardFinal() const { return Board.IsFinal(); }
    bool IsRegistered() const { return Board.IsRegistered(); }
    bool IsClosed() const { return IsEventEnded() || Board.HasComeTooLate(); }  // for who is not registered yet
    bool IsSettled() const { return IsFinished() && !Inbox.HasPendingNotifications(); }
    void PutOnRow(RankedRow& row) const;  // what Rows() adds to each

private:
    Task<> PresentEachPrize();
    Task<> presenting;
};
