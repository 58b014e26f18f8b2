#pragma once
#include "packages/CommunicationServices/Utils/BackOff.h"
#include "packages/EventService/LeaderboardModule.h"

class SharedEvent;
struct EventSurroundings;

struct LeaderboardEventSaveData : EventRecord {
    static constexpr auto Name = "LeaderboardEventSaveData";
    int cachedRank = 0;  // the last one that was known: of the player, or of his clan where the event ranks clans
    void List(RecordMembers& members) override { members.Latest("cachedRank", cachedRank); }
};

// Keeps the ranks of an event's LeaderboardModule up to date.  No call waits for the server, and the event may make
// each in every frame: it does what is due.
class BoardFeed : public Tracked {
public:
    BoardFeed(SharedEvent& event, const EventSurroundings& game) : event(event), game(game) {}

    // ---- Taking part ----
    bool IsReachable() const;  // the player is logged in and online
    void Register();           // until the server has taken it
    bool IsRegistered() const { return Board().IsRegistered(); }
    bool HasComeTooLate() const { return registration == LeagueRegistrationStatus::FailedLeaderboardEnded; }
    void Publish() { (void)PublishAndRefresh(); }  // has the player's points sent, and the ranks fetched
    void Enter();                                  // the same, if he is not among them yet

    // ---- The ranks ----
    void Update();  // has them fetched once a minute; after the event's end until they are final
    void AskAgain() { nextRefresh = {}; }
    Task<> Refresh();  // joins one that runs
    bool IsRefreshing() const { return !refreshing.IsEnded(); }
    std::function<Task<bool>()> alsoFetch;  // what else the event needs with each refresh; false: it has not come
    std::function<int()> rankToKeep;        // which the save remembers, if it isn't the player's; 0: not known
    Duration betweenRegistrations = 2s;
    std::vector<ScoreModel> Scores() const;  // best first; while the event runs, with the player's newest count
    static void RaiseOwnScore(std::vector<ScoreModel>& scores, int count);  // if it is higher than the server knows
    int Place() const;                                                      // the player's; 0 while it is not known
    bool IsFinal() const;  // the event is over, and the ranks were asked for and have come after its end
    Event<> Changed;

private:
    LeaderboardModule& Board() const;
    int OwnRank() const;
    Task<> TryToRegister();
    Task<> PublishAndRefresh();
    Task<> Fetch();

    SharedEvent& event;
    const EventSurroundings& game;
    LeagueRegistrationStatus registration = LeagueRegistrationStatus::Success;
    Task<> registering, refreshing;
    DateTime nextRegistration, nextRefresh, lastRequest;
    bool hasAnswer = false;  // to the last request, with ranks
    BackOffTracker<std::string> failures = BackOffTracker<std::string>::CreateBackOffTrackerFullJitter(2, 60);
};
