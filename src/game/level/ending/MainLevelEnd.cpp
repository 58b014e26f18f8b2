/*
 * Ends a level of the main progression. The win is handled in two steps: CountWin credits events
 * as soon as the level is won, and OnLevelComplete, after the celebration, adds the stars gained
 * since, saves, and opens the popup that leads on. numberOfStarsAfterLevelWon links the two, so
 * that no star is credited to the events twice.
 */
#include "MainLevelEnd.h"

#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/level/LevelAccounts.h"
#include "game/level/popups/LevelCompletePopup.h"

using enum GmcEventCollectibleType;

int MainLevelEnd::NumberOfStars() const { return match.level.scoreController.GetNumberOfStars(); }

bool MainLevelEnd::ShouldAutoplayAfter(int level) const {
    return services.firstTimeUser && services.firstTimeUser->ShouldAutoplayNextLevel(level);
}

// ---- Won ----

void MainLevelEnd::CountWin() {
    // Kept even without events, and before hero mode can raise the score.
    numberOfStarsAfterLevelWon = NumberOfStars();
    if (!services.events) return;
    for (auto [type, quantity] : {std::pair{LevelWon, 1},
                                  {FirstTryCompletionPoints, 0},
                                  {CompetitiveRacePoints, 0},
                                  {Stars, numberOfStarsAfterLevelWon}})
        services.events->AddCollectedItemsToAllRelevantEvents(type, quantity);
}

void MainLevelEnd::OnLevelComplete(bool isSkipped) {
    scene.ShowingLevelCompletePopup = true;
    CloseLevelAccount(match.level);
    int stars = services.levels.LastPlayedLevelNumStarsWon = NumberOfStars();
    if (services.metaGame) services.metaGame->StarsWon(scene.CurrentProgression);
    GiveToEvents(stars);
    GiveToRecipe(stars);
    // Asked for after the events and the recipe have their stars, so that the save is made with
    // them credited.
    services.player->RequestWriteProgressSaveDataToExternal("On Complete Level",
                                                            {.immediate = true, .forceOfflineSave = true});
    SendAccount();
    if (services.social) services.social->SyncProfile();
    ShowLevelCompletePopup(isSkipped);
    Music(&MusicTriggers::TriggerLevelWonPostHeroModeCelebrationStart);
}

void MainLevelEnd::GiveToEvents(int stars) {
    Ref<ILiveEvents> events = services.events;
    if (!events) return;
    events->SubmitProgressToEvent();
    // With 2 stars at the win and 3 after hero mode, 1 more is added; with 3 both times, nothing.
    if (int more = stars - numberOfStarsAfterLevelWon; more > 0)
        events->AddCollectedItemsToAllRelevantEvents(Stars, more);
}

void MainLevelEnd::GiveToRecipe(int stars) {
    Ref<IRecipeEvent> recipes = services.recipeEvent;
    if (!recipes || !recipes->IsActive()) return;
    std::string dish = recipes->GetLastDishId();
    // With no last dish, the stars go to the one featured on the main menu; if that is empty too,
    // none are given.
    if (dish.empty()) dish = recipes->FeaturedDishIdShownOnMainMenu();
    if (!dish.empty()) recipes->GiveStars(dish, stars);
}

void MainLevelEnd::ShowLevelCompletePopup(bool isSkipped) {
    auto popup = LoadScreen<LevelCompletePopup>(LevelCompletePopup::PopupPath);
    popup->OnPopupClosed.Add(this, &MainLevelEnd::OnLevelCompletePopupComplete);
    popup->Initialise({match.level.scoreController.score, NumberOfStars(), isSkipped});
    if (services.autobot == AutobotMode::Balancing) {
        popup->leavesBackdrop = false;  // the bot goes on in this scene
    } else if (ShouldAutoplayAfter(services.levels.LevelIndex())) {
        // Comes before the popup opens, because its button reloads the level and bypasses the home
        // screen.
        CatchUpLevelReward();
        popup->SetFTUEButtonAction([this] { ReloadScene(); });
    } else {
        popup->OnPopupClosed.Add(this, [this] { LoadHomeScene(); });
    }
    CurrentScene().PopupManager->Open(popup);
}

// Level rewards are normally created on the home screen, which a new player skips between the first levels.
void MainLevelEnd::CatchUpLevelReward() {
    Ref<ILevelRewards> rewards = services.rewards;
    if (!rewards) return;
    int level = services.player->ReachedLevel();
    // A reward is created only if the progression isn't at this level yet, none waits to be
    // redeemed, and the level grants one. The sync below runs in either case.
    if (rewards->LevelRewardProgression() != level && !rewards->HasUnredeemedLevelReward()
        && rewards->IsRewardLevel(level))
        rewards->CreateLevelReward(level);
    rewards->SyncLevelRewardProgress();
}

// ---- Lost ----

void MainLevelEnd::TellOfLoss() {
    // Trackers are reset before the base class tells the meta game of the loss.
    if (services.events) services.events->ResetTrackers();
    LevelEnd::TellOfLoss();
}
