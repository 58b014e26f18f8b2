#pragma once
#include "game/match/LevelAccountData.h"
#include "game/match/MatchGameControllerProvider.h"
#include "game/match/MinigameLevelAccountData.h"

class Match3UIController;
class MatchGameController;
class MatchGameSceneController;

// The cook who watches the level from his window.
class IInGameZorbel {
public:
    virtual ~IInGameZorbel() = default;
    virtual void ShowZorbel() = 0;                                                    // in front of the popups
    virtual void StopVoice() {}                                                       // what he said last
    virtual void TriggerTutorialAnimationChange(const std::string& /*parameter*/) {}  // of his animator
};

// How the rest of the game reaches the level that is played:  LevelServices::Current().matchGame.  Without one the
// slots are empty.
class MatchGameRefs {
public:
    Ref<::MatchGameSceneController> MatchGameSceneController;
    Ref<::Match3UIController> Match3UIController;
    Ref<IInGameZorbel> InGameZorbelAnimationController;  // he puts himself here
    ::MatchGameControllerProvider MatchGameControllerProvider;
    ::MatchGameController* MatchGameController() const { return MatchGameControllerProvider.Current(); }

    // These outlast their scene.  The first is of the last level that was no mini-game, the second of the last one.
    const ::LevelAccountData* LevelAccountData() const;
    std::optional<::MinigameLevelAccountData> MinigameLevelAccountData;

private:
    friend ::MatchGameSceneController;
    std::optional<::LevelAccountData> lastLevelAccountData;
};
