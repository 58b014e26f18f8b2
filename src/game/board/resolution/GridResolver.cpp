/*
 * Drives a board from stage to stage: the objectives are evaluated on the closing stage, a copy
 * without its records is appended, the changes are applied to that copy and its rules are looked
 * up anew. Initialize has to come first, since the current stage is the last in a list that is
 * empty until then. Limits on stages, pieces and rule calls end a move that would otherwise run
 * forever, by cutting it short or by a ResolutionError.
 */
#include "GridResolver.h"

#include "game/board/content/BoardContent.h"
#include "game/board/objectives/ObjectiveResolver.h"
#include "game/board/rules/RuleInvocation.h"

// A move of a sound level has some dozens of stages, and hero mode as many for each move that was left.
static constexpr std::size_t mostStagesOfMove = 1000, mostStagesOfHeroMode = 5000, stagesToSettle = 200;
static constexpr int mostRules = 1'000'000, mostNestedRules = 400;
static constexpr int mostPiecesForEachCell = 16;  // on average: a sound level has up to 3

GridResolver::GridResolver(std::shared_ptr<const BoardContent> content, GridLayout layout, ILevel& level)
    : content(std::move(content)),
      Layout(layout),
      level(level),
      GravityModel(layout) {}

void GridResolver::Initialize(const GridEntityModel& model, const GameObjectiveModel& objectives,
                              const GameObjectiveModel& transitionObjectives, const RandomNumberProvider& random) {
    stages = {std::make_shared<GridResolutionStage>(model, objectives, transitionObjectives, random)};
    IndexRules();
}

// Gives the new move its full allowance of stages and rule calls. nestedRules is not reset,
// because each RuleCall takes back its own count.
void GridResolver::DiscardResolutionHistory() {
    stages.erase(stages.begin(), stages.end() - 1);
    rulesRun = 0;
    Spawners.StartNewResolution();
}

static bool HoldsMoreThan(int pieces, const GridEntityModel& model) {
    for ([[maybe_unused]] const GridEntity& piece : model.Entities())
        if (--pieces < 0) return true;
    return false;
}

void GridResolver::AdvanceStage() {
    // This reference outlives the push_back below, since the list holds pointers and the stage
    // itself does not move.
    GridResolutionStage& closing = CurrentResolutionStage();
    EvaluateTokenSubObjectives(*this, closing);
    EvaluateObjectives(*this, closing);
    EvaluateTransitionObjectives(*this, closing);
    level.OnStageClosing(closing);

    // Outside hero mode, activations are cut from the 1001st stage on, and with 1200 stages in the
    // list the next call throws.
    std::size_t mostStages = level.HasHeroModeActivated() ? mostStagesOfHeroMode : mostStagesOfMove;
    if (stages.size() >= mostStages + stagesToSettle) throw ResolutionError("the board does not settle");
    // The limit is for the board as a whole: 9 by 9 cells may hold 1296 pieces, however they are
    // stacked.
    if (HoldsMoreThan(mostPiecesForEachCell * Layout.Width * Layout.Height, closing.model))
        throw ResolutionError("the pieces pile up without end");
    stages.push_back(std::make_shared<GridResolutionStage>(closing));
    ApplyChangesToNewStage();
    IndexRules();
    // Comes after IndexRules, because the cut finds its entities by their Activatable rule.
    if (stages.size() > mostStages) CutActivationsShort();
    level.OnStageOpened(*this);
}

// Nothing goes off any more in this move: the board fills up, and the level goes on.
void GridResolver::CutActivationsShort() {
    GridEntityModel& model = CurrentResolutionStage().model;
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::Activatable))
        for (auto mark : {Property::Activated, Property::SingleStageVolatileActivated}) {
            if (!model.GetProperty(mark, entity)) continue;
            model.SetProperty(mark, entity, false);
            // Only the first mark is logged; once runaway is filled, further marks are still
            // cleared, but silently.
            if (!runaway.empty()) continue;
            runaway = "the board does not settle: " + entity.GridEntityTemplateID.ToText() + " stays activated";
            Log(LogLevel::Error, runaway);
        }
}

// Looks up which rules each entity has now, then lets those rules speak that switch others off.
void GridResolver::IndexRules() {
    GridEntityModel& model = CurrentResolutionStage().model;
    model.IndexRules([&](Name templateID) { return content->library.GetGridEntityDefinition(templateID); });
    TryInvokeRuleOnAll(*this, GridEntityRuleID::DisablesRules);
    TryInvokeRuleOnAll(*this, GridEntityRuleID::EntityContainer);
    // The property is read after both rule passes, so a value they set already counts in this
    // stage.
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::Damageable))
        if (model.GetProperty(Property::DisableDamageableRule, entity))
            model.DisableRule(entity, GridEntityRuleID::Damageable);
}

GridEntity GridResolver::CreateGridEntity(Name templateID, const GridIndexList& cells) {
    return {.ID = {nextID++}, .GridEntityTemplateID = templateID, .GridIndices = cells};
}

std::optional<int> GridResolver::GetScore(Name templateID, ScoreType type) const {
    auto found = content->scores.find({templateID.ToText(), type});
    return found == content->scores.end() ? std::nullopt : std::optional(found->second);
}

// Both checks stand before the counters go up: when a constructor throws, its destructor does not
// run, and a raised nestedRules would never come down again.
GridResolver::RuleCall::RuleCall(GridResolver& resolver, const GridEntity& entity, GridEntityRuleID rule)
    : resolver(resolver) {
    auto fail = [&](const char* what) {
        throw ResolutionError(fmt::format("{}, {}: {}", entity.GridEntityTemplateID.ToText(), rule, what));
    };
    if (resolver.rulesRun == mostRules) fail("the rules of this move never end");
    if (resolver.nestedRules == mostNestedRules) fail("the rules call each other without end");
    ++resolver.rulesRun;
    ++resolver.nestedRules;
}
