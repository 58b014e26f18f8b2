/*
 * Presents a won level. Initialise has to run before Show, which reads the result to choose
 * between the slow and the quick row of stars. Both are the coroutine ShowStars, and they share
 * shownStars, so a skip goes on from the star that was reached.
 */
#include "LevelCompletePopup.h"

#include "RewardRow.h"
#include "base/RandomNumberProvider.h"
#include "engine/Widgets.h"
#include "game/framework/LocalisationUtils.h"

void LevelCompletePopup::Initialise(const Result& newResult) {
    result = newResult;
    // Without headers the title keeps the text it has.
    if (!headers.empty())
        titleText->LocaliseWithKey(headers[std::size_t(RandomNumberProvider().Next(int(headers.size())))],
                                   {result.level});
    scoreValueText->text = LocalisationUtils::GetLocalisedDouble(result.score);
    auto metaGame = Services().metaGame;
    itemsToWin->Show(metaGame ? metaGame->GetItemsToWin({WinLossRewardIconFlag::All}) : std::vector<IMetaGame::Item>());
}

void LevelCompletePopup::Show() {
    AbstractPopupController::Show();
    if (result.isSkipped)
        SkipAnimation();
    else
        stars = StartRoutine(ShowStars(false));
}

Routine LevelCompletePopup::ShowStars(bool isSkipping) {
    if (!isSkipping) co_await Seconds(starAwardInitialWait);
    Ref<::Animator> animators[] = {star1, star2, star3};
    // Three animators set the limit. By default the stars come after about 0.5, 0.75 and 1 second.
    // Each is counted before its wait, so stopping there does not trigger it twice.
    while (shownStars < std::min(result.stars, 3)) {
        animators[shownStars++]->SetTrigger("ShowStar");
        co_await Seconds(isSkipping ? 0.05f : starAwardInterval);
    }
}

void LevelCompletePopup::SkipAnimation() {
    // Only the first call does anything; another would restart the quick row and its trigger.
    if (std::exchange(hasSkipped, true)) return;
    // The slow row must stop first, or two coroutines would advance the same count.
    if (!stars.IsEnded()) StopRoutine(stars);
    TriggerAnimation("Skipped");
    stars = StartRoutine(ShowStars(true));
}

void LevelCompletePopup::PlayButtonPressed() {
    if (!IsClosing()) OnCloseButtonPressed();
}

void LevelCompletePopup::InitWithSpoofData() {
    Initialise({.level = 128, .score = 48250, .stars = 3});
    // Replaces the items that Initialise has just shown with samples.
    itemsToWin->Show({{"coin", 50}, {"cash", 1}, {"cupcake", 12}});
    Show();
}

void LevelCompletePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("titleText", titleText).Required();
    fields("scoreValueText", scoreValueText).Required();
    fields("star1", star1).Required();
    fields("star2", star2).Required();
    fields("star3", star3).Required();
    fields("itemsToWin", itemsToWin).Required();
    fields("headers", headers);
    fields("starAwardInitialWait", starAwardInitialWait);
    fields("starAwardInterval", starAwardInterval);
    fields.Operation("PlayButtonPressed", &LevelCompletePopup::PlayButtonPressed);
    fields.Operation("SkipAnimation", &LevelCompletePopup::SkipAnimation);
}
