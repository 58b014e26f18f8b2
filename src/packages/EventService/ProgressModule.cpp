/*
 * Decides which goals of an event are complete and which rewards the player may claim. Initialise
 * copies the rules from the content, and Update tests them against what was collected. The outcome
 * is kept as ids in the event's saved data, so it survives when the lists are made anew, and news
 * of it goes to the Inbox. A reward moves from claimable to claimed only through Claim.
 */
#include "ProgressModule.h"

#include "LiveEvent.h"

static bool Has(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

static bool IsConstant(const GoalRule& rule) { return rule.formulaType == GoalRule::constantType; }

void ProgressModule::Initialise(const EventComponents& components) {
    auto complain = [this](const std::string& rel, const std::string& problem) {
        Log(LogLevel::Error, fmt::format("[EventService] The event '{}', {}: {}", event.Id(), rel, problem));
    };
    Goals.clear();
    for (auto& [rel, goal] : components.goals) {
        for (const GoalRule& rule : goal.rules) {
            if (!rule.HasKnownComparator()) complain(rel, "Unsupported comparator " + rule.comparator);
            if (IsConstant(rule) && rule.values.size() != 1) complain(rel, "a constant has one value");
            // Asks Formulas, so a type of event must register its own before the content arrives,
            // or its rules are logged as unsupported.
            if (!IsConstant(rule) && !Formulas.contains(rule.formulaType))
                complain(rel, "Unsupported rule formula type " + rule.formulaType);
        }
        // A goal with a faulty rule is listed all the same. As long as it is not complete, rewards
        // that ask for all goals are held back.
        Goals.push_back({rel, goal.rules});
    }
    Rewards.clear();
    for (auto& [rel, reward] : components.rewards) {
        for (const RewardRule& rule : reward.rules)
            if (!rule.HasKnownComparator()) complain(rel, "Unsupported comparator " + rule.comparator);
        // The braces fill the inherited part from the content first, then Id.
        Rewards.push_back({reward, rel});
    }
}

void ProgressModule::Update() {
    // Goals go before rewards, so a reward can become claimable in the same pass as its last goal.
    // Completed goals are skipped, so they are announced once and a later drop in progress does
    // not undo them. A goal without rules completes as soon as CanCompleteGoal lets it.
    for (const Goal& goal : Goals)
        if (!IsCompleted(goal.Id) && CanCompleteGoal(goal)
            && std::ranges::all_of(goal.rules, [&](const GoalRule& rule) { return IsSatisfied(rule); }))
            Complete(goal);

    auto& saved = event.GetSavedDataOfType<SavedDataRewards>();
    for (const EventReward& reward : Rewards) {
        // An id in either list has had its notification. Without this check each pass would add
        // another.
        if (Has(saved.Claimable, reward.Id) || Has(saved.Claimed, reward.Id)) continue;
        if (!std::ranges::all_of(reward.rules, [&](const RewardRule& rule) { return IsSatisfied(rule); })) continue;
        saved.Claimable.push_back(reward.Id);
        event.Inbox.AddNotification({.Id = reward.Id, .Type = Notification::RewardClaimable});
    }
}

// ---- Goals ----

std::optional<int> ProgressModule::TryGetRuleValue(const GoalRule& rule) const {
    // Checked before the formula, so values[0] below exists, and a formula registered for
    // constants gets exactly one value.
    if (IsConstant(rule) && rule.values.size() != 1) return std::nullopt;
    auto formula = Formulas.find(rule.formulaType);
    // A formula registered for the constant type goes before the plain value.
    if (formula == Formulas.end()) return IsConstant(rule) ? std::optional(rule.values[0].value) : std::nullopt;
    Parameters parameters;
    // A formula finds its numbers by their ids: the values base 5 and step 2 arrive as {base: 5,
    // step: 2}. A constant's only value is filed under the name of its type instead.
    for (const GoalRule::Value& value : rule.values)
        parameters.emplace(rule.formulaType == GoalRule::constantType ? rule.formulaType : value.id, value.value);
    return formula->second(parameters);
}

std::optional<int> ProgressModule::TryGetProgress(const GoalRule& rule) const {
    // An evaluator's 0 is an answer and is used. Only an empty result falls back to the number
    // collected of the rule's item.
    if (auto evaluator = ProgressEvaluators.find(rule.formulaType); evaluator != ProgressEvaluators.end())
        if (std::optional<int> progress = evaluator->second()) return progress;
    return event.Items.TryGetCollectedItemValue(rule.type);
}

bool ProgressModule::IsSatisfied(const GoalRule& rule) const {
    std::optional<int> target = TryGetRuleValue(rule), progress = TryGetProgress(rule);
    // If either number is missing the rule does not hold, whatever its comparator. Progress comes
    // first: 12 collected towards 10 is Holds(12, 10).
    return target && progress && rule.Holds(*progress, *target);
}

bool ProgressModule::IsCompleted(const std::string& goalId) const {
    return Has(event.GetSavedDataOfType<SavedDataCompletedGoal>().CompletedGoals, goalId);
}

bool ProgressModule::AreAllGoalsComplete() const {
    // True for an event without goals, so a reward that asks only for all goals is then claimable
    // at once.
    return std::ranges::all_of(Goals, [&](const Goal& goal) { return IsCompleted(goal.Id); });
}

// Does not look for the id in the saved list. The caller must have checked IsCompleted, or it is
// added and announced twice.
void ProgressModule::Complete(const Goal& goal) {
    Log(LogLevel::Info, "[EventGoal.Complete] - " + goal.Id);
    event.Inbox.AddNotification({.Id = goal.Id, .Type = Notification::GoalComplete});
    event.GetSavedDataOfType<SavedDataCompletedGoal>().CompletedGoals.push_back(goal.Id);
}

// ---- Rewards ----

bool ProgressModule::IsSatisfied(const RewardRule& rule) const {
    if (rule.comparator == RewardRule::areAllGoalsComplete) return AreAllGoalsComplete();
    // The goal must also be in the present content: one that was completed but is no longer listed
    // does not count. Other comparators give false.
    return rule.comparator == RewardRule::isGoalComplete
           && std::ranges::find(Goals, rule.goalRel, &Goal::Id) != Goals.end() && IsCompleted(rule.goalRel);
}

const EventReward* ProgressModule::TryGetReward(const std::string& rewardId) const {
    auto found = std::ranges::find(Rewards, rewardId, &EventReward::Id);
    // Points into Rewards, so it must not be kept across Initialise, which empties that list.
    return found == Rewards.end() ? nullptr : &*found;
}

std::vector<Goal> ProgressModule::GetGoals(const EventReward& reward) const {
    std::vector<Goal> named;
    // Runs over the goals and not the rules, so a goal named by two rules appears once, in the
    // order of Goals.
    for (const Goal& goal : Goals)
        if (std::ranges::find(reward.rules, goal.Id, &RewardRule::goalRel) != reward.rules.end()) named.push_back(goal);
    return named;
}

bool ProgressModule::IsClaimable(const std::string& rewardId) const {
    return Has(event.GetSavedDataOfType<SavedDataRewards>().Claimable, rewardId);
}

bool ProgressModule::IsClaimed(const std::string& rewardId) const {
    return Has(event.GetSavedDataOfType<SavedDataRewards>().Claimed, rewardId);
}

bool ProgressModule::Claim(const std::string& rewardId) {
    auto& saved = event.GetSavedDataOfType<SavedDataRewards>();
    // Taking the id out is also the test. The first call finds it and returns true, a second finds
    // nothing and returns false, so a caller that pays only on true pays once.
    if (std::erase(saved.Claimable, rewardId) == 0) return false;
    saved.Claimed.push_back(rewardId);
    event.Inbox.AddNotification({.Id = rewardId, .Type = Notification::RewardClaimed});
    return true;
}

void ProgressModule::Unclaim(const std::string& rewardId) {
    // The id does not go back to Claimable here. The next Update puts it there, with a new
    // notification, if the reward is still listed and its rules hold.
    if (std::erase(event.GetSavedDataOfType<SavedDataRewards>().Claimed, rewardId) > 0)
        event.Inbox.ForgetConsumedNotification(rewardId);
}
