#pragma once
#include "GravityModel.h"
#include "GridResolutionStage.h"
#include "game/board/ILevel.h"
#include "game/board/rules/Spawners.h"

struct BoardContent;
enum class ScoreType;

enum class PlayerInputResult { FailureBlocked, FailureInvalid, FailureNoMatch, SuccessRegular, SuccessBoost };

// The tap that a move began with.
struct PlayerInputActionData {
    PlayerInputResult result = PlayerInputResult::FailureBlocked;
    GridEntity Entity;  // none: nothing there can be tapped
    ::GridIndex GridIndex;

    bool RegularSucceeded() const { return result == PlayerInputResult::SuccessRegular; }
    bool BoostSucceeded() const { return result == PlayerInputResult::SuccessBoost; }
    bool AnySucceeded() const { return RegularSucceeded() || BoostSucceeded(); }
};

struct AutoSpreadStateData {
    bool ShouldSpread = false;
    std::vector<Name> IgnoreTemplateIDsList;  // spread no more in this move
};

struct ResolutionError : std::runtime_error {  // data whose rules never come to an end
    using std::runtime_error::runtime_error;
};

// One board in play: turns what happens on it into stages.  Rules, gravity and spawners file records in the current
// stage; AdvanceStage closes it and opens the next one with the records applied.
class GridResolver {
public:
    GridResolver(std::shared_ptr<const BoardContent> content, GridLayout layout, ILevel& level);
    GridResolver(const GridResolver&) = delete;

    // The first stage begins as a copy of these.
    void Initialize(const GridEntityModel& model, const GameObjectiveModel& objectives,
                    const GameObjectiveModel& transitionObjectives, const RandomNumberProvider& random);

    GridResolutionStage& CurrentResolutionStage() { return *stages.back(); }
    const GridResolutionStage& CurrentResolutionStage() const { return *stages.back(); }
    const GridResolutionStage& FirstResolutionStage() const { return *stages.front(); }
    const GridResolutionStage* PreviousResolutionStage() const {
        return stages.size() < 2 ? nullptr : stages[stages.size() - 2].get();
    }
    const std::vector<std::shared_ptr<GridResolutionStage>>& AllResolutionStages() const { return stages; }

    void AdvanceStage();
    void DiscardResolutionHistory();  // a new move begins: only the current stage stays
    void RenewCurrentStage() {
        stages.back() = std::make_shared<GridResolutionStage>(*stages.back());
    }  // for its readers

    GridEntity CreateGridEntity(Name templateID, const GridIndexList& cells);  // with the next id, not yet on the board
    std::optional<int> GetScore(Name templateID, ScoreType type) const;

    class RuleCall {  // held while a rule runs; throws ResolutionError when no sound data would run so many
    public:
        RuleCall(GridResolver& resolver, const GridEntity& entity, GridEntityRuleID rule);
        RuleCall(const RuleCall&) = delete;
        ~RuleCall() { --resolver.nestedRules; }

    private:
        GridResolver& resolver;
    };

    const std::shared_ptr<const BoardContent> content;
    const GridLayout Layout;
    ILevel& level;
    RandomNumberProvider unrepeatedRandom;  // for the few draws that do not belong to the move

    ::GravityModel GravityModel;
    BoardSpawners Spawners;
    std::optional<PlayerInputActionData> PlayerAction;  // of the move being resolved, or the last one
    std::optional<GridIndex> tapActionData;             // waits to be applied
    AutoSpreadStateData AutoSpreadState;
    bool ShouldTriggerEndOfMatch = false;
    std::uint64_t DataCounter = 0;  // of the records that playback must not show out of order
    bool MechanicHasTriggeredShuffle = false;
    std::string CurrentSelectedInGameBoost;
    std::string runaway;  // what was logged when a move on this board first had to be cut short

private:
    void ApplyChangesToNewStage();
    void IndexRules();
    void CutActivationsShort();

    std::vector<std::shared_ptr<GridResolutionStage>> stages;
    std::uint32_t nextID = 0;
    int rulesRun = 0, nestedRules = 0;
};
