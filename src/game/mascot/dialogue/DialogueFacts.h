#pragma once
class DialogueConditionsController;
class DialogueTexts;
class GiftController;
class LevelServices;
class PlayerLivesController;
class RewardManager;

// What the mascot knows of levels, rewards and lives.  Features of later rooms add their facts in their start-up steps.
struct DialogueFacts {
    LevelServices& level;
    const RewardManager& rewards;
    const PlayerLivesController& lives;
    const GiftController& gifts;

    void AddTo(DialogueConditionsController& conditions) const;
    void AddTo(DialogueTexts& texts) const;

private:
    int CurrentLevel() const;  // stays at the last one when all are won
    int LevelsToNextGift() const;
};
