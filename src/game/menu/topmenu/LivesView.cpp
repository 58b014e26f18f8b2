/*
 * Combines the inventory's count of lives with the mode that the lives controller reports. A
 * change of the count or the start of infinite lives leads to UpdateStatusLabel, which stores the
 * mode and picks the objects to show. Update then refreshes the timer each frame from that stored
 * mode, while the inbox badge follows the gifts separately.
 */
#include "LivesView.h"

#include "SideMapTicketsView.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/IGiftInbox.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/MenuServices.h"

using enum PlayerLivesMode;

// Throws while the mode is Uninitialised, so the lives must be known before Initialise, which gets
// here through PopulateView and SetCurrency.
static PlayerLivesMode LivesState() {
    PlayerLivesMode mode = MenuServices::Current().lives->GetLivesState();
    if (mode == Uninitialised) throw std::out_of_range("the lives are not known yet");
    return mode;
}

static bool AreGrowingBack(PlayerLivesMode mode) { return mode == Empty || mode == BelowMax; }

void LivesView::Initialise() {
    MenuServices::Current().lives->OnInfiniteLivesTriggeredEvent.Add(this, &LivesView::UpdateStatusLabel);
    if (auto gifts = MenuServices::Current().gifts) gifts->OnGiftsUpdatedEvent.Add(this, &LivesView::UpdateInboxLives);
    UpdateInboxLives();
    PopulateView();
}

void LivesView::Shutdown() {
    CurrencyView::Shutdown();
    MenuServices::Current().lives->OnInfiniteLivesTriggeredEvent.Remove(this, &LivesView::UpdateStatusLabel);
    // The gifts are optional, both here and when subscribing.
    if (auto gifts = MenuServices::Current().gifts)
        gifts->OnGiftsUpdatedEvent.Remove(this, &LivesView::UpdateInboxLives);
}

// The menu may ask for all counters at once; this one stays hidden while the tickets take its
// place.
void LivesView::SetActive(bool isActive) { CurrencyView::SetActive(isActive && !SideMapTicketsView::ReplacesLives()); }

void LivesView::SetCurrency(int total) {
    CurrencyView::SetCurrency(total);
    // A new total can also mean a new mode, for example from BelowMax to AtSoftMax.
    UpdateStatusLabel();
}

void LivesView::UpdateStatusLabel() {
    mode = LivesState();
    states.ShowOnly(AreGrowingBack(mode) ? states.belowMax
                    : mode == AtSoftMax  ? states.atSoftMax
                    : mode == Infinite   ? states.infinite
                                         : states.aboveSoftMax);
    UpdateTimer();
}

void LivesView::Update(float) {
    // The mode is stored, so the end of infinite lives has to be noticed here and the mode read
    // again.
    if (mode == Infinite && MenuServices::Current().lives->InfiniteLivesTimeRemaining() <= 0s)
        UpdateStatusLabel();
    else
        UpdateTimer();
}

void LivesView::UpdateTimer() {
    using LocalizationManager::LocalizeTimeSpan;
    const IPlayerLivesController& lives = *MenuServices::Current().lives;
    // In the remaining modes nothing is counted down and the label keeps its last text.
    if (mode == Infinite)
        livesTimerLabel->text = LocalizeTimeSpan(lives.InfiniteLivesTimeRemaining(), TimeFormatType::Rounded);
    else if (AreGrowingBack(mode))
        livesTimerLabel->text =
            LocalizeTimeSpan(std::chrono::seconds(lives.GetTimeOfNextLifeAward() - TimeUtils::GetUtcNow()),
                             TimeFormatType::CompactMinuteSecond);
}

void LivesView::UpdateInboxLives() {
    int count = MenuServices::Current().gifts ? MenuServices::Current().gifts->GiftCount() : 0;
    inboxIndicator->SetActive(count > 0);
    if (count > 0) inboxCountLabel->text = LocalisationUtils::GetLocalisedDouble(count);
}

void LivesView::OnPlusPressed() {
    const MenuServices& services = MenuServices::Current();
    Ref<IHomeScreenContext> home = services.HomeScreen();
    if (!home || !home->TakesFreePresses()) return;
    // The mode is read afresh here. Lives that are growing back lead to the lives popup; otherwise
    // the gift inbox opens, or nothing where there are no gifts.
    auto popup = AreGrowingBack(LivesState()) ? services.lives->CreateLivesPopup()
                 : services.gifts             ? services.gifts->CreateLivesInboxPopup()
                                              : nullptr;
    if (popup) CurrentScene().PopupManager->Open(popup);
}

void LivesView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    states.Describe(fields);
    fields("livesTimerLabel", livesTimerLabel).Required();
    fields("inboxCountLabel", inboxCountLabel).Required();
    fields("inboxIndicator", inboxIndicator).Required();
    fields.Operation("OnPlusPressed", &LivesView::OnPlusPressed);
}
