#pragma once
#include "LevelEnd.h"

// Of a mini-game: it costs no life, and is won with a medal and its prize.
class MiniGameLevelEnd : public LevelEnd {
public:
    explicit MiniGameLevelEnd(MatchGameSceneController& scene);

private:
    void CountWin() override;
    void Celebrate() override;
    void OnLevelComplete(bool isSkipped) override;
    void OnOutOfMoves() override { OnOutOfTime(); }
    void OnOutOfTime() override;
    void TellOfLoss() override {}  // nobody asks
    void SendAccount() override;
    void LoadMinigameHomeScene();

    const Ref<IMiniGames> miniGames;
    const MiniGameData miniGame;
    int medal = 0;  // 3 is gold; 0: the level has a single goal
};
