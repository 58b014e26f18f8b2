/*
 * Shows the day's dish while it runs, when it is won and when it is lost, and tomorrow's dish
 * between two days. DailyEventPopup::Setup first paints the state the player saw last; when the
 * intro is over, ShowProgress moves on to the present one, for newcomers after a short example.
 * The buttons set the outcome, which Report sends when the popup has closed.
 * DailyEventInactivePopup closes by itself when its countdown runs out.
 */
#include "DailyEventPopup.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "packages/Localisation/LocalisationManager.h"

static Ref<DailyEventController> FindDailyEvent() {
    return LevelServices::Current().metaGame->TryGetFeature<DailyEventController>();
}

// ---- The dish ----

void DailyEventDish::Setup(const DailyEventSettings& day, float completionRatio) {
    // Takes the shorter of the two lists, so a day with fewer or more pictures than the prefab has
    // stages stays within both.
    for (std::size_t i = 0; i < std::min(stages.size(), day.dailyDishSpriteNames.size()); ++i)
        stages[i]->picture = day.dailyDishSpriteNames[i];
    ShowStage(completionRatio);
}

// Stages pile up until the last, which replaces them all. With five stages, stage 3 shows the
// first three, stage 5 shows the fifth alone, and stage 0 shows none.
void DailyEventDish::ShowStage(float completionRatio) {
    const int stage = StageOf(completionRatio), last = int(stages.size());
    for (int i = 1; i <= last; ++i)
        stages[std::size_t(i - 1)]->Object().SetActive(stage >= last ? i == last : i <= stage);
}

// ---- The day's popup ----

// A day that also brings a recipe may have words of its own.
static std::string KeyWithRecipe(const std::string& key) {
    // Turns "Info[X]" into "Info[X_Plural]"; when no such text exists, the plain key is used.
    const std::string withRecipe = Replaced(key, "]", "_Plural]");
    const TextLocalisationManager& texts = ServiceManager::Get<LocalisationManager>()->TextLocalisationManager;
    return texts.TryLookupString(withRecipe, {}) ? withRecipe : key;
}

// Needs a day with settings, which it reads without a check; InitWithSpoofData tests for them
// first.
void DailyEventPopup::Setup(DailyEventController& shown, DailyEventLook look, const std::string& openedFrom) {
    event = &shown;
    context = openedFrom;
    const DailyEventSettings& day = *event->GetCurrentEventSettings();
    // A lost day starts at its final state, so there is nothing left to animate. Otherwise the
    // dish starts where the player last saw it: 0.5 of a goal of 10 shows 5, and ShowProgress
    // fills up from there.
    const float seen = look == DailyEventLook::Lost ? event->GetCompletionRatio() : event->GetLastSeenCompletionRatio();
    dish = LoadScreen<DailyEventDish>(day.dailyDishPrefab, dishContainer.Get());
    dish->Setup(day, seen);
    progressBar->Show(int(seen * float(day.collectibleQuantity)), day.collectibleQuantity);
    // Must be worked out before MarkEventPopupSeen below, or no popup would ever count as new.
    const bool isNew = look == DailyEventLook::Running && !event->HasSeenEventPopup();
    OnIntroFinished.Add(this, [this, needsExample = isNew && event->GetCollectedQuantity() == 0] {
        needsExample ? void(StartRoutine(ShowExample())) : ShowProgress();
    });

    title->text = day.titleLocKey;
    const std::string& words = look == DailyEventLook::Running ? day.infoLocKey
                               : look == DailyEventLook::Won   ? day.winStateLocKey
                                                               : day.loseStateLocKey;
    description->LocaliseWithKey(event->RecipeToWin() ? KeyWithRecipe(words) : words, {day.collectibleQuantity});
    collectible->picture = day.collectibleSprite;
    finishedDish->picture = promisedDish->picture = day.buttonSprite;
    // The promised dish stands in as long as the plate has no stage to show.
    promisedDish->Object().SetActive(DailyEventDish::StageOf(seen) == 0);
    if (look != DailyEventLook::Running) continueButtonText->text = "Prompt[DailyEvent_Serve]";
    newTag->SetActive(isNew);
    rewardsPanel->SetActive(look != DailyEventLook::Lost);
    ShowRewards();
    // The lambda holds its own reference to the controller and counts 0 seconds if that is gone.
    timer->SetupTimerVerbose(
        [shown = event] {
            return Duration(std::chrono::seconds(shown ? shown->GetTimeRemainingForCurrentEvent() : 0));
        },
        TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
    event->MarkEventPopupSeen();
    // Reported on closing, because the outcome is not known before.
    OnPopupClosed.Add(this, &DailyEventPopup::Report);
}

// How a dish becomes full, for who has yet to put anything on it.
Routine DailyEventPopup::ShowExample() {
    promisedDish->Object().SetActive(false);
    // Runs through the stages at 0.3 seconds each and holds the full dish for 1 second, about 2.2
    // seconds in all. ShowProgress then puts the true state back.
    for (const float ratio : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) {
        dish->ShowStage(ratio);
        co_await Seconds(ratio < 1 ? 0.3 : 1);
    }
    ShowProgress();
}

void DailyEventPopup::ShowRewards() {
    if (const Reward* reward = event->GetCurrentEventReward())
        for (const RewardPayout& payout : reward->items)
            rewardTemplate.Create(*rewards)->Show(payout.name, payout.quantity);
    const Recipe* recipe = event->RecipeToWin();
    // Switched both ways, so a medal left visible in the prefab is hidden on a day without a
    // recipe.
    recipeMedal->Object().SetActive(recipe != nullptr);
    if (!recipe) return;
    const std::string medal = Project().RecipeController->GetNextMedallionImage(recipe->dishID);
    // When there is no next medallion image, the picture of the dish takes its place.
    recipeMedal->picture = medal.empty() ? recipe->PictureOfDish() : medal;
}

void DailyEventPopup::ShowProgress() {
    // Runs after the intro or the example, by which time the day's settings may have changed, so
    // they are checked again.
    if (!event || !event->GetCurrentEventSettings()) return;
    // Stored only now, so a popup closed before this point shows the same progress as new the next
    // time.
    event->SetLastSeenCompletionRatio(event->GetCompletionRatio());
    dish->ShowStage(event->GetCompletionRatio());
    promisedDish->Object().SetActive(DailyEventDish::StageOf(event->GetCompletionRatio()) == 0);
    progressBar->FillTo(event->GetCollectedQuantity(), event->GetCurrentEventSettings()->collectibleQuantity, nullptr);
}

void DailyEventPopup::OnCloseButtonPressed() {
    // Changes only the plain outcome, so one already set by the continue button is kept.
    if (outcome == "PopupClosed") outcome = "PopupClosedViaCloseButton";
    AbstractPopupController::OnCloseButtonPressed();
}

void DailyEventPopup::OnContinueButtonPressed() {
    // A second press while the popup closes would raise OnContinue again.
    if (IsClosing()) return;
    outcome = "PopupClosedViaContinueButton";
    // Raised before closing, because the ceremony reads the flag it sets as soon as its wait for
    // the popup ends.
    OnContinue.Raise();
    Close(false);
}

void DailyEventPopup::Report() {
    if (auto firstTimeUser = LevelServices::Current().firstTimeUser)
        firstTimeUser->TryFireFTUEAnalytic("DailyEventViewed");
    // Read at closing time, so the signal is left out if the day has no settings by then.
    const DailyEventSettings* day = event ? event->GetCurrentEventSettings() : nullptr;
    if (day)
        Fire(EventInteractionSignal{"daily_event", context, day->collectibleQuantity, event->GetCollectedQuantity(),
                                    outcome});
}

void DailyEventPopup::InitWithSpoofData() {
    Ref<DailyEventController> today = FindDailyEvent();
    if (!today) return;
    // Acts on the real saved progress: the player's day is begun anew, not a copy of it.
    today->ForceResetEvent();
    if (today->GetCurrentEventSettings()) Setup(*today, DailyEventLook::Running, "DEBUG");
}

void DailyEventPopup::Describe(Fields& fields) {
    // The base class describes its own fields first. Some names below differ from their members:
    // "goalPicture" fills collectible and "countdown" fills timer, so a renamed member must keep
    // its string.
    AbstractPopupController::Describe(fields);
    fields("dishContainer", dishContainer).Required();
    fields("newTag", newTag).Required();
    fields("rewards", rewards).Required();
    fields("rewardsPanel", rewardsPanel).Required();
    fields("rewardTemplate", rewardTemplate).Required();
    fields("title", title).Required();
    fields("description", description).Required();
    fields("continueButtonText", continueButtonText).Required();
    fields("goalPicture", collectible).Required();
    fields("finishedDish", finishedDish).Required();
    fields("promisedDish", promisedDish).Required();
    fields("recipeMedal", recipeMedal).Required();
    fields("progressBar", progressBar).Required();
    fields("countdown", timer).Required();
    fields.Operation("OnContinueButtonPressed", &DailyEventPopup::OnContinueButtonPressed).Required();
}

// ---- Between two days ----

void DailyEventInactivePopup::Setup(DailyEventController& shown) {
    event = &shown;
    const DailyEventSettings* tomorrow = event->GetUpcomingEventSettings();
    // Without a dish for tomorrow, the title, the dish and the timer are left as they are.
    if (!tomorrow) return;
    title->text = tomorrow->titleLocKey;
    // The dish's name is filled in now, while the time becomes "{0}", a gap that the timer fills
    // as it counts down.
    const std::string words = LocalisationUtils::ReplaceNamedParamsFromKeyInText(
        LocalisationUtils::GetLocalisedTextFromKey("Info[DailyEvent_StartsInDescription]"),
        {{"TomorrowThemeName", LocalisationUtils::GetLocalisedTextFromKey(tomorrow->titleLocKey)},
         {"TimeUntilStart", "{0}"}});
    // A ratio of 1 shows tomorrow's dish finished.
    LoadScreen<DailyEventDish>(tomorrow->dailyDishPrefab, dishContainer.Get())->Setup(*tomorrow, 1);
    timer->SetupTimerVerbose(
        [shown = event] {
            return Duration(std::chrono::seconds(shown ? shown->GetTimeRemainingForCurrentEvent() : 0));
        },
        TimeFormatType::LongVariable, "Info[Event_Ended]", words);
}

void DailyEventInactivePopup::Update(float) {
    // At 0 seconds the announced day is due and the text would be out of date. IsClosing keeps
    // Close from being called again on each frame until the popup is gone.
    if (event && event->GetTimeRemainingForCurrentEvent() <= 0 && !IsClosing()) Close(false);
}

void DailyEventInactivePopup::InitWithSpoofData() {
    if (Ref<DailyEventController> today = FindDailyEvent()) {
        today->ForceResetEvent();
        Setup(*today);
    }
}

void DailyEventInactivePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("dishContainer", dishContainer).Required();
    fields("title", title).Required();
    // The timer sits on the description, because its text is the whole sentence and not just the
    // time.
    fields("description", timer).Required();
}
