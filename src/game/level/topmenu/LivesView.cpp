/*
 * Shows the lives, the state they are in, a timer and the number of gifts waiting. A new total or
 * the start of infinite lives leads to UpdateStatusLabel, which stores the state in mode; Update
 * then refreshes the timer each frame from that stored mode. The lives service must be there
 * throughout, while the gift service may be missing.
 */
#include "LivesView.h"

#include "engine/Widgets.h"
#include "game/framework/LocalisationUtils.h"
#include "game/framework/LocalizationManager.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"
#include "game/framework/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/level/services/Counters.h"

using enum PlayerLivesMode;

// The state must be known before the view first asks for it, or this throws.
static PlayerLivesMode LivesState() {
    PlayerLivesMode mode = Services().lives->GetLivesState();
    if (mode == Uninitialised) throw std::out_of_range("the lives are not known yet");
    return mode;
}

static bool AreGrowingBack(PlayerLivesMode mode) { return mode == Empty || mode == BelowMax; }

void LivesView::Initialise() {
    // Infinite lives need their own event, so that the state is refreshed even when no new total
    // arrives through SetCurrency.
    Services().lives->OnInfiniteLivesTriggeredEvent.Add(this, &LivesView::UpdateStatusLabel);
    if (auto gifts = Services().gifts) gifts->OnGiftsUpdatedEvent.Add(this, &LivesView::UpdateInboxLives);
    UpdateInboxLives();
    PopulateView();
}

// Takes off the handlers that Initialise added, so that the services do not call a view that is
// gone.
void LivesView::Shutdown() {
    CurrencyView::Shutdown();
    Services().lives->OnInfiniteLivesTriggeredEvent.Remove(this, &LivesView::UpdateStatusLabel);
    if (auto gifts = Services().gifts) gifts->OnGiftsUpdatedEvent.Remove(this, &LivesView::UpdateInboxLives);
}

void LivesView::SetCurrency(int total) {
    CurrencyView::SetCurrency(total);
    UpdateStatusLabel();
}

void LivesView::UpdateStatusLabel() {
    mode = LivesState();
    // The final branch is for AboveSoftMax: Uninitialised has already thrown, and the other states
    // are named before it.
    states.ShowOnly(AreGrowingBack(mode) ? states.belowMax
                    : mode == AtSoftMax  ? states.atSoftMax
                    : mode == Infinite   ? states.infinite
                                         : states.aboveSoftMax);
    UpdateTimer();
}

void LivesView::Update(float) {
    // The stored mode stays Infinite after the time has run out, so the state is asked for again
    // here, which also picks the next set of objects.
    if (mode == Infinite && Services().lives->InfiniteLivesTimeRemaining() <= 0s)
        UpdateStatusLabel();
    else
        UpdateTimer();
}

// At or above the soft maximum neither branch applies and the label keeps its last text.
void LivesView::UpdateTimer() {
    using LocalizationManager::LocalizeTimeSpan;
    const IPlayerLivesController& lives = *Services().lives;
    if (mode == Infinite)
        livesTimerLabel->text = LocalizeTimeSpan(lives.InfiniteLivesTimeRemaining(), TimeFormatType::Rounded);
    else if (AreGrowingBack(mode))
        livesTimerLabel->text =
            LocalizeTimeSpan(std::chrono::seconds(lives.GetTimeOfNextLifeAward() - TimeUtils::GetUtcNow()),
                             TimeFormatType::CompactMinuteSecond);
}

void LivesView::UpdateInboxLives() {
    int count = Services().gifts ? Services().gifts->GiftCount() : 0;
    // The label is left alone at zero because its indicator is hidden then.
    inboxIndicator->SetActive(count > 0);
    if (count > 0) inboxCountLabel->text = LocalisationUtils::GetLocalisedDouble(count);
}

void LivesView::OnPlusPressed() {
    const LevelServices& services = Services();
    Ref<IHomeScreen> home = services.homeScreen;
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // The press is dropped while the home screen is missing, busy or still booting, or while
    // another popup is open, so popups do not stack up from here.
    if (!home || home->IsBusyExcludingRecipeBook() || !home->BootFlowCompleted() || popups->CurrentPopup()) return;
    // The state is asked for afresh instead of taken from mode. Empty or BelowMax leads to the
    // popup for lives; the other states lead to the inbox, or to nothing without a gift service.
    auto popup = AreGrowingBack(LivesState()) ? services.lives->CreateLivesPopup()
                 : services.gifts             ? services.gifts->CreateLivesInboxPopup()
                                              : nullptr;
    if (popup) popups->LaunchPopup(popup);
}

void LivesView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    states.Describe(fields);
    fields("livesTimerLabel", livesTimerLabel).Required();
    fields("inboxCountLabel", inboxCountLabel).Required();
    fields("inboxIndicator", inboxIndicator).Required();
    fields.Operation("OnPlusPressed", &LivesView::OnPlusPressed);
}
