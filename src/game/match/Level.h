#pragma once
#include "GameStateModel.h"
#include "LevelAccountData.h"
#include "LevelSeeding.h"
#include "MatchContent.h"
#include "MatchGameControllerProvider.h"

#include "base/StateMachine.h"

// Looks at each stage when it closes, for an event or for analytics, and may file claims in it.  It is called on the
// thread that resolves the move.
struct IObjectiveTracker {
    virtual ~IObjectiveTracker() = default;
    virtual void TrackProgress(GridResolutionStage& stage, LevelAccountData& account) = 0;
    virtual void Reset() {}  // on the main thread, when the level is left
};

// A level, and what the player takes into it.
struct LevelSetup {
    RawLevelData data;
    std::set<std::string> selectedPreGameBoosts, advertPreGameBoosts;
    std::set<std::string> activeInfinitePreGameBoosts;  // cost nothing now
    bool arePreGameBoostsPaid = false;                  // by the attempt before this one
    std::map<std::string, int> activeWinStreakBoosts;   // how many of each; players get none in timed levels
    std::vector<GridIndex> highlightedTiles;            // by the level's tutorial
    std::optional<CollectibleCurrency> collectibleCurrency;
    std::string collectibleCurrencyPicture;
    std::vector<IObjectiveTracker*> trackers;   // they outlive the level
    Ref<MatchGameControllerProvider> provider;  // may be empty
    bool shouldSaveCompleteTutorials = true;    // an editor's trial run sets it to false
    std::string levelID;                        // empty for a level that no library lists
    std::string fileName;                       // of the level
    std::int64_t seed = 0;                      // 0: from the clock
};

// All that the rules of one level hold: its board, its states, how it runs out, its score.  While a move is resolved it
// belongs to the thread that does so, and the main thread looks at its GameStateModel alone.
class Level final : public GameStateModel, public ILevel {
public:
    Level(std::shared_ptr<const MatchContent> content, LevelSetup setup);  // throws DataError: the level is refused

    const std::shared_ptr<const MatchContent> content;
    LevelSetup setup;
    LevelAccountData account;
    std::unique_ptr<GridResolver> resolver;
    StateMachine states;

    bool TryDecrementMoves();  // false: the account counts the move, but there is no limit to take it from
    bool HasHeroModeActivated() const override { return HeroModeRequested; }
    void SetResultsInAccount();  // score, stars and goals as they are now

    // What the states are told between moves.
    bool RequestWin = false, RequestLose = false, ReadyForHeroMode = false, HeroModeRequested = false;
    bool isTimeAttackTargetMet = false, isBronzeTargetMet = false;
    int NumHeroMovesRemaining = 0;
    std::map<std::string, int> playOnBoosts;

    // What they tell.
    bool canGameStart = false, AreAllHeroModeActionsScheduled = false;

    std::atomic<bool> isAbandoned = false;  // by the main thread, at any time: a move that is being resolved ends

private:
    std::optional<bool> TryGetRocketOrientation(GridIndex cell) override { return rocketOrientations.Take(cell); }
    void OnSuccessfulMove() override;
    void OnBoostUsed(const std::string& boost) override;
    void OnMatchEnded() override { events.Post(events.OnMatchEnded); }
    void AddScore(int score) override;
    void OnSpecialMatched(Name templateID) override { account.RegisterSpecialMatched(templateID); }
    void OnSpecialCreated(Name templateID) override;
    void OnStageClosing(GridResolutionStage& stage) override;
    void OnStageOpened(GridResolver& resolver) override;

    RocketOrientations rocketOrientations;
};

// The states of a level and what leads from one to the next.
void RegisterGameStates(Level& level);
