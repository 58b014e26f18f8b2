#pragma once
#include "LevelEnd.h"

// Of the main progression and of the league after it: a win counts in all events, and is shown on a screen of its own.
class MainLevelEnd : public LevelEnd {
public:
    explicit MainLevelEnd(MatchGameSceneController& scene) : LevelEnd(scene) {}

private:
    void CountWin() override;
    void OnLevelComplete(bool isSkipped) override;
    void TellOfLoss() override;
    bool IsLevelAutoPlayable() const override { return ShouldAutoplayAfter(services.levels.LevelIndex() - 1); }

    int NumberOfStars() const;
    bool ShouldAutoplayAfter(int level) const;
    void GiveToEvents(int stars);
    void GiveToRecipe(int stars);
    void CatchUpLevelReward();
    void ShowLevelCompletePopup(bool isSkipped);

    int numberOfStarsAfterLevelWon = 0;  // the events have those already
};
