/*
 * Fills in the result of a won level and plays its stars as a routine that can be stopped and
 * taken up again. Initialise stores the result and must come before Show, which reads it to choose
 * between the full ceremony and the skipped one. The routine keeps its progress in members, so a
 * skip can replace it without repeating a star. Closing may hand the backdrop to the popup
 * manager, and the play button may then open a further popup.
 */
#include "LevelCompletePopup.h"

#include "LevelPopups.h"
#include "RewardRow.h"
#include "engine/Widgets.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"

void LevelCompletePopup::Initialise(const Result& newResult) {
    result = newResult;
    LevelServices& services = LevelServices::Current();
    // Without a meta game both lists are empty, which hides the whole block of items.
    if (services.metaGame)
        ShowItemsToWin(services.metaGame->GetItemsToWin(rewardsToShowOnWin),
                       services.metaGame->GetItemsToWin(pointsToShowOnWin));
    else
        ShowItemsToWin({}, {});
    SetLevelTitle(*titleText, localisationKeyTitle, true);
    DressForLevel(Object(), *this);
    DressSignInPanel(signInPanel);
    SetupGiveawayProgressionEvent();
    scoreValueText->text = LocalisationUtils::GetLocalisedDouble(result.score);
    if (services.firstTimeUser)
        services.firstTimeUser->TryFireFTUEAnalytic(fmt::format("Level{}EndPopup", services.levels.LevelIndex()));
    RefreshClanIfAny();
}

// What the player can spend stands large above the points of events, of which there may be many.
void LevelCompletePopup::ShowItemsToWin(const WinLoseItems& rewards, const WinLoseItems& points) {
    constexpr float largestPoint = 0.66f;
    itemsToWinRoot->SetActive(!rewards.empty() || !points.empty());
    // The prefab has to list at least two rows, rewards first and points second, because they are
    // addressed by position.
    itemsToWinRows[0]->Show(rewards);
    itemsToWinRows[1]->Show(points);
    // This is a cap and not a fixed size: a view at scale 1 comes down to 0.66, one at 0.5 stays
    // as it is.
    for (auto& view : itemsToWinRows[1]->Views()) view->scale = std::min(view->scale, largestPoint);
}

void LevelCompletePopup::SetupGiveawayProgressionEvent() {
    Ref<ILiveEvents> events = LevelServices::Current().events;
    bool isInGiveaway = events && events->IsInGiveaway();
    giveawayProgressBarView->SetActive(isInGiveaway);
    if (!isInGiveaway) return;
    events->ShowGiveawayProgressBar(*giveawayProgressBarView, true);
    if (signInPanel) signInPanel->SetActive(false);  // it stands in the same place
}

// ---- The ceremony ----

void LevelCompletePopup::Show() {
    AbstractPopupWithSignInPanel::Show();
    // Ends a ceremony left from an earlier Show, so that two routines never advance shownStars
    // together.
    StopAllRoutines();
    if (result.isSkipped)
        SkipAnimation();
    else
        StartRoutine(ShowStars(false));
}

// Goes on where an earlier one was stopped.
Routine LevelCompletePopup::ShowStars(bool isSkipping) {
    // A skip drops only this first wait; the stars after it still come starAwardInterval apart.
    if (!isSkipping) co_await Seconds(starAwardInitialWait);
    // The exchange returns the old value, so the views get OnShow once, whichever run arrives here
    // first. A skip during the initial wait finds the flag still false and shows them itself.
    if (!std::exchange(areMetaInfosShown, true))
        for (auto& info : Object().GetAll<ILevelCompleteAnimatedMetaInfo>()) info->OnShow();
    // The count goes up before the wait, so a run stopped in the pause doesn't repeat its star:
    // with 3 stars and 1 shown, the next run triggers only the second and third. The size check
    // covers a result with more stars than animators.
    while (std::cmp_less(shownStars, result.stars) && shownStars < starAnimators.size()) {
        starAnimators[shownStars++]->SetTrigger("ShowStar");
        co_await Seconds(starAwardInterval);
    }
}

void LevelCompletePopup::OnTapped() {
    if (timeShown < skipToTime && Animator->IsPlaying("Entry")) SkipAnimation();
}

void LevelCompletePopup::SkipAnimation() {
    Animator->Play("Skipped");
    ShowZorbel();
    StopAllRoutines();
    StartRoutine(ShowStars(true));
}

void LevelCompletePopup::ShowOverlay() {
    if (manager) manager->ShowOverlay();
}

// Another popup may lie above by now, and needs it.
void LevelCompletePopup::HideOverlay() {
    if (manager && manager->CurrentPopup() == this) manager->HideOverlay();
}

void LevelCompletePopup::ShowZorbel() {
    if (auto zorbel = LevelServices::Current().matchGame.InGameZorbelAnimationController) zorbel->ShowZorbel();
}

// ---- On ----

void LevelCompletePopup::OnCloseButtonPressed() {
    if (leavesBackdrop && manager) {
        // Moved out of this popup before Close, so that it doesn't go away with it; index 0 puts
        // it first among the manager's children.
        backdrop->SetParent(manager->Object());
        backdrop->SetSiblingIndex(0);
    }
    Close(true);
}

void LevelCompletePopup::PlayButtonPressed() {
    if (IsClosing()) return;
    // The action and the manager are taken into locals because closing may destroy this popup, and
    // both are needed afterwards.
    auto playAction = std::move(primaryAction);
    Ref<PopupManager> popups = manager;
    OnCloseButtonPressed();
    if (playAction) popups->Open(LevelServices::Current().firstTimeUser->getNextPopup(std::move(playAction)));
}

void LevelCompletePopup::InitWithSpoofData() {
    Initialise({.score = 48250, .stars = 3});
    titleText->Localise({128});
    // Has to follow Initialise, which has just filled the same rows from the services.
    ShowItemsToWin({{"coin", 50}, {"cash", 1}}, {{"cupcake", 12}, {"target", 3}, {"trophy", 5}});
}

void LevelCompletePopup::Describe(Fields& fields) {
    AbstractPopupWithSignInPanel::Describe(fields);
    DescribeTheme(fields);
    fields("backdrop", backdrop).Required();
    fields("titleText", titleText).Required();
    fields("localisationKeyTitle", localisationKeyTitle);
    fields("scoreValueText", scoreValueText).Required();
    fields("starAnimators", starAnimators).Required();
    fields("starAwardInitialWait", starAwardInitialWait);
    fields("starAwardInterval", starAwardInterval);
    fields("skipToTime", skipToTime);
    fields("itemsToWinRoot", itemsToWinRoot).Required();
    fields("itemsToWinRows", itemsToWinRows).Required();
    fields("rewardsToShowOnWin", rewardsToShowOnWin);
    fields("pointsToShowOnWin", pointsToShowOnWin);
    fields("giveawayProgressBarView", giveawayProgressBarView).Required();
    fields.Operation("PlayButtonPressed", &LevelCompletePopup::PlayButtonPressed).Required();
    fields.Operation("OnTapped", &LevelCompletePopup::OnTapped).Required();
    fields.Operation("ShowOverlay", &LevelCompletePopup::ShowOverlay).Required();
    fields.Operation("HideOverlay", &LevelCompletePopup::HideOverlay).Required();
    fields.Operation("ShowZorbel", &LevelCompletePopup::ShowZorbel).Required();
}
