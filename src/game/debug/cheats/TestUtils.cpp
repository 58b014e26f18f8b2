/*
 * Puts the player at a chosen point of the game, with the progress that belongs to it.
 * SetLevelNumber is the base of the larger jumps: it refuses during a level, and they stop there,
 * before anything else has changed. After it they add stars, kitchen, first hour and tutorials,
 * and end with ReturnHome, which loads the scene where the result shows. SetLevelNumber saves on
 * its own, so a jump that changes more asks for another save or relies on the saves of the calls
 * it makes.
 */
#include "TestUtils.h"
#include "KitchenJumps.h"

#include "LevelCheats.h"
#include "engine/Engine.h"
#include "game/account/AccountServices.h"
#include "game/account/leaving/PlayerDeletion.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/events/endofcontent/QJEventService.h"
#include "game/framework/Refs.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/progression/recipechallenge/RecipeEventController.h"
#include "game/save/Player.h"
#include "game/save/models/FTUEModel.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

// Asks for an immediate write, since the jumps go on to change the scene.
static void Save(const char* reason) {
    Project().Player->RequestWriteProgressSaveDataToExternal(reason, {.immediate = true});
}

static TutorialController& Tutorials() { return *LevelServices::Current().tutorials.As<TutorialController>(); }
static FTUEController& FirstHour() { return *LevelServices::Current().firstTimeUser.As<FTUEController>(); }

// Empty without the event feature, so callers must test it.
static Ref<EndOfContentEvent> EndOfContent() {
    auto events = LevelServices::Current().metaGame->TryGetFeature<QJEventService>();
    return events ? events->EndOfContent() : nullptr;
}

// Receipts and redeemed rewards are cleared together; if one stayed, part of what lies ahead could
// count as paid.
void TestUtils::ForgetPayments() {
    Project().Player->Inventory.ForgetReceipts();
    Project().Player->Model<RewardDepotModel>()->Redeemed.clear();
}

bool TestUtils::SetLevelNumber(int level) {
    if (LevelCheats::PlayedLevel()) {
        Log(LogLevel::Warn, "The player's progress can't be changed while he plays a level");
        return false;
    }
    if (level < 1) return false;
    // Has to come before the level is set, because the event chooses the levels while the player
    // is in it.
    LeaveEndOfContentEvent();
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    // With 100 levels, a wish for 150 becomes 101, one past the last.
    level = std::min(level, levels.GetLevelCount() + 1);  // that is: all are won
    if (!levels.SetLevelIndex(level)) return false;
    Project().Player->SetLevelToPlay(level);
    ForgetPayments();
    Project().Player->Model<MetaProgressModel>()->LevelRewardProgression = level;
    // A kitchen whose tasks aren't linked to the level keeps its progress here; SkipIntro and
    // FullSkip start it anew themselves.
    if (auto kitchen = KitchenCustomizationController::Find(); kitchen && kitchen->TaskLevelProgressLinked)
        KitchenJumps(*kitchen).BeginAnew();

    constexpr int firstAfterFirstHour = 4, firstWithRecipeBook = 19;
    // Level 3 sets no flags, levels 4 to 18 close the first hour, and from 19 on the introduction
    // of the recipe book is marked as seen too. A jump back to a lower level doesn't clear the
    // flags; FullReset does that with its own reset.
    if (level >= firstAfterFirstHour) {
        FTUEModel& firstHour = FirstHour().Flags();
        firstHour.AfterLevel4 = firstHour.Finished = true;
    }
    Tutorials().CompleteTutorialUntilLevel(level);
    if (level >= firstWithRecipeBook) Tutorials().SetTutorialComplete(TutorialIdentifiers::RecipeBookIntroduction);
    Save("a tester's jump");
    return true;
}

void TestUtils::GiveStars(int stars) {
    auto event = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
    const std::string dish = event ? event->DishToCook() : "";
    if (dish.empty()) return;
    // Gives the difference alone: with 66 wanted and 60 there, 6 are added. If the dish already
    // has as many or more, nothing happens.
    if (const int missing = stars - event->GetStarsForDish(dish); missing > 0) event->GiveStars(dish, missing);
}

// Clears everything first and then completes again what belongs to the levels reached, so the
// order can't be turned round.
void TestUtils::ResetAllTutorials() {
    Tutorials().ResetAllTutorials();
    Tutorials().CompleteTutorialUntilLevel(Project().Player->ReachedLevel());
}

// A change of scene that is still under way comes first.
static Task<> OpenHome() {
    while (Project().TransitionService->IsTransitioning()) co_await NextFrame();
    Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
}

// With neither a home scene nor a level scene the game is still starting, and no change of scene
// is begun. Otherwise OpenHome runs on by itself, and this call returns before the scene has
// changed.
void TestUtils::ReturnHome() {
    ServiceManager::Get<DebugMenuService>()->CloseDebugMenu();
    const bool isStarting =
        !MainMenu().MainMenuSceneController && !LevelServices::Current().matchGame.MatchGameSceneController;
    if (!isStarting) (void)OpenHome();
}

// The tutorials are reset once more at the end without completing those of earlier levels, unlike
// in ResetAllTutorials, because the first hour is to be played from its beginning.
void TestUtils::FullReset(int level, int stars) {
    if (!SetLevelNumber(level)) return;
    GiveStars(stars);
    FirstHour().Reset();
    FirstHour().Flags().SeenMiniProfilePopup = true;
    if (auto kitchen = KitchenCustomizationController::Find()) {
        KitchenJumps(*kitchen).ResetAllTasks();
        // Locks every look, defaults included, and then selects the dirty ones, so the kitchen is
        // left with its dirt alone.
        KitchenJumps(*kitchen).ShowDirtyLooks(/*resetUnlocks=*/true);
        KitchenJumps(*kitchen).SetCash(2);
    }
    Tutorials().ResetAllTutorials();
    ReturnHome();
}

void TestUtils::SkipIntro() {
    if (!SetLevelNumber(3)) return;
    GiveStars(6);
    // Called even if SetLevelNumber has done so, because that depends on whether tasks and levels
    // are linked.
    if (auto kitchen = KitchenCustomizationController::Find()) KitchenJumps(*kitchen).BeginAnew();
    FirstHour().SkipKitchenFTUE();
    // The save inside SetLevelNumber came before the stars and the kitchen, so the state is
    // written again.
    Save("the intro was skipped");
    ReturnHome();
}

// Later lessons are still to come.
static void SkipFirstHour() {
    FirstHour().SkipFTUE();
    for (const char* lesson : {TutorialIdentifiers::NameAndPortrait, TutorialIdentifiers::CabinetCustomization,
                               TutorialIdentifiers::CounterCustomization})
        Tutorials().SetTutorialComplete(lesson);
}

void TestUtils::FullSkip() {
    // Level 23 is past both thresholds in SetLevelNumber, so the first hour and the recipe book
    // are already marked there.
    if (!SetLevelNumber(23)) return;
    GiveStars(66);
    if (auto kitchen = KitchenCustomizationController::Find()) KitchenJumps(*kitchen).BeginAnew();
    SkipFirstHour();
    Save("the first hour was skipped");
    ReturnHome();
}

void TestUtils::LeaveEndOfContentEvent() {
    if (Ref<EndOfContentEvent> event = EndOfContent(); event && event->IsVisible()) event->End();
}

void TestUtils::BeginEndOfContentEvent() {
    Ref<EndOfContentEvent> event = EndOfContent();
    // The barrier is the last level before the event, so the player is put one past it: a barrier
    // of 100 gives 101. If the event is missing or the jump is refused, nothing more happens.
    if (!event || !SetLevelNumber(event->GetBarrier() + 1)) return;
    if (auto kitchen = KitchenCustomizationController::Find()) KitchenJumps(*kitchen).BeginAnew();
    SkipFirstHour();
    // Must follow the jump, since SetLevelNumber ends an event that is visible.
    EndOfContent()->BeginForTesters();
    Save("the end of content was reached");
    ReturnHome();
}

// Whatever still writes files until the game has ended writes them for nothing: they are wiped after that.
void TestUtils::ResetSaveData(AfterWipe next) {
    // If the folder can't be marked, the game goes on and neither quits nor restarts.
    if (!PlayerDeletion::Mark(AccountServices::Current().playerFolder)) return;
    next == AfterWipe::Restart ? Engine::Current().Restart() : Engine::Current().Quit();
}
