/*
 * Ends a mini-game level, won or lost. On a win, CountWin settles the medal and stores the result,
 * and OnLevelComplete reads that medal to choose the prize, so the two have to run in that order.
 * A loss on moves takes the same path as one on time. Both ends send the account, and both can
 * lead to LoadMinigameHomeScene.
 */
#include "MiniGameLevelEnd.h"

#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/level/Match3UIController.h"
#include "game/level/popups/TimeAttackLosePopup.h"

// The current level id must belong to a known mini-game, since value() throws on an empty
// optional.
MiniGameLevelEnd::MiniGameLevelEnd(MatchGameSceneController& scene)
    : LevelEnd(scene),
      miniGames(services.miniGames),
      miniGame(miniGames->TryGetMiniGameData(miniGames->CurrentLevelId()).value()) {}

void MiniGameLevelEnd::SendAccount() {
    MinigameLevelAccountData& account = *services.matchGame.MinigameLevelAccountData;
    account.SetCounts(match.level.account);
    scene.Interface().TimeAttackProgress().RecordMinigameLevelAccountDataProgress(account);
    Fire(MinigameLevelAccountSignal{account});
}

void MiniGameLevelEnd::CountWin() {
    medal = scene.Interface().TimeAttackProgress().Medal();
    if (HasMedals(match.level.setup.data)) medal = std::max(medal, 1);  // a tester may win it before the first
    // A win with medal 0 is stored as result 1, so that it still counts as won.
    miniGames->CompleteMiniGame(miniGame.LevelId, MinigameResult(std::max(medal, 1)));
}

void MiniGameLevelEnd::Celebrate() {
    LevelEnd::Celebrate();
    scene.Interface().MinigameFireworks();
}

void MiniGameLevelEnd::OnLevelComplete(bool) {
    SendAccount();
    if (services.social) services.social->SyncProfile();
    Music(&MusicTriggers::TriggerLevelWonPostHeroModeCelebrationStart);

    IMiniGames::Prize prize = {.medal = medal, .titleKey = miniGame.MinigameTitleLocalizationKey};
    if (const auto& rewards = miniGame.Rewards; !rewards.empty()) {  // the last one serves for better medals
        // With two rewards, medal 3 gives min(3, 2) - 1 = 1, the second reward; medal 0 is raised
        // to 1 and gives the first.
        const RewardPayout& won = rewards[std::min(std::size_t(std::max(medal, 1)), rewards.size()) - 1];
        prize.payout = ItemQuantity{won.name, won.quantity};
    }
    if (auto popup = miniGames->CreateCompletePopup(prize, [this] { LoadMinigameHomeScene(); }))
        CurrentScene().PopupManager->Open(popup);
    else
        LoadMinigameHomeScene();
}

void MiniGameLevelEnd::OnOutOfTime() {
    CountLoss(LevelOutcome::Lost);
    // The account goes out after the loss is counted, because the mini-game's progress listener
    // writes outcome and attempts into it.
    SendAccount();
    miniGames->CompleteMiniGame(miniGame.LevelId, MinigameResult::Failed);
    auto popup = OpenTimeAttackLosePopup();
    popup->RetryPressed.Add(this, [this] { miniGames->TryStartMiniGame(miniGame); });
    popup->QuitPressed.Add(this, &MiniGameLevelEnd::LoadMinigameHomeScene);
}

void MiniGameLevelEnd::LoadMinigameHomeScene() {
    LoadHomeScene({.viewType = TransitionViewType::Minigame,
                   .miniGame = {miniGame.LoadingScreenPrefabName, miniGame.MinigameTitleLocalizationKey}});
}
