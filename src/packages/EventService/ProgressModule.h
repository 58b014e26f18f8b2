#pragma once
#include "EventComponents.h"

class LiveEvent;

// Complete once all of its rules hold; from then on for ever.
struct Goal {
    std::string Id;
    std::vector<GoalRule> rules;
};

// Claimable once all of its rules hold, and claimed once.
struct EventReward : ComponentRewardsModel {
    std::string Id;
};

// The goals and rewards of one event.  They are made anew whenever the content changes, so keep their ids.
class ProgressModule {
public:
    explicit ProgressModule(LiveEvent& event) : event(event) {}

    // How a type of event understands its rules.  By itself a rule compares what was collected of its item with one
    // constant.  An evaluator without an answer leaves it at that.
    using Parameters = std::map<std::string, int>;
    std::map<std::string, std::function<std::optional<int>(const Parameters&)>> Formulas;  // the number to reach
    std::map<std::string, std::function<std::optional<int>()>> ProgressEvaluators;         // how far the player is
    std::function<bool(const Goal&)> CanCompleteGoal = [](const Goal&) { return true; };

    std::vector<Goal> Goals;
    std::vector<EventReward> Rewards;
    // A rule that only a later version of the game knows is logged, and never holds.
    void Initialise(const EventComponents& components);
    void Update();

    // ---- Goals ----
    std::optional<int> TryGetRuleValue(const GoalRule& rule) const;
    std::optional<int> TryGetProgress(const GoalRule& rule) const;
    bool IsSatisfied(const GoalRule& rule) const;
    bool IsCompleted(const std::string& goalId) const;
    bool AreAllGoalsComplete() const;

    // ---- Rewards ----
    const EventReward* TryGetReward(const std::string& rewardId) const;
    std::vector<Goal> GetGoals(const EventReward& reward) const;  // that its rules name
    bool IsClaimable(const std::string& rewardId) const;
    bool IsClaimed(const std::string& rewardId) const;
    bool Claim(const std::string& rewardId);    // only marks it, and the caller pays; false if it was not claimable
    void Unclaim(const std::string& rewardId);  // for testers

private:
    void Complete(const Goal& goal);
    bool IsSatisfied(const RewardRule& rule) const;
    LiveEvent& event;
};
