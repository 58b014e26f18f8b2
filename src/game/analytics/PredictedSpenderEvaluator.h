#pragma once
#include "game/save/Player.h"

// Fires the PredictedSpenderSignal, once for each player, when someone in their first 24 hours behaves like players who
// go on to buy.  It looks whenever a save is requested, and counts the coins that are spent.
class PredictedSpenderEvaluator : public Tracked {
public:
    explicit PredictedSpenderEvaluator(Player& player);

    std::function<bool()> isSocialNetworkLinked = [] { return false; };
    bool MeetsCriteria() const;

private:
    bool DoAnyCriteriaSatisfy() const;
    void TrySendEvent();
    void UpdateCoinsSpent(const std::string& item, int quantity);

    Player& player;
};
