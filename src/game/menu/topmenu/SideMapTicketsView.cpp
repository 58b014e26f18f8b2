/*
 * Shows the side map's lives in place of the ordinary ones while an event exists and the side map
 * is being played. Initialise does not subscribe to the inventory: Update reads the state, time
 * and count from ISideMapTickets each frame. The picture is refreshed just in Initialise and
 * SetActive.
 */
#include "SideMapTicketsView.h"

#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/menu/ISideMapTickets.h"
#include "game/menu/MenuServices.h"

// Gives null both without the service and without an event, so callers need a single check.
static ISideMapTickets* TicketsOfEvent() {
    Ref<ISideMapTickets> tickets = MenuServices::Current().sideMapTickets;
    return tickets && tickets->HasEvent() ? tickets.Get() : nullptr;
}

// LivesView::SetActive asks this too, which keeps the two counters from being switched on
// together.
bool SideMapTicketsView::ReplacesLives() {
    auto* tickets = TicketsOfEvent();
    return tickets && tickets->IsPlayingSideMap();
}

void SideMapTicketsView::Initialise() {
    UpdateVisuals();
    ShowPicture();
}

// Another event may have begun since the menu was made.
void SideMapTicketsView::SetActive(bool isActive) {
    CurrencyView::SetActive(isActive && ReplacesLives());
    ShowPicture();
}

void SideMapTicketsView::ShowPicture() {
    auto* tickets = TicketsOfEvent();
    const std::string picture = tickets ? tickets->SideMapTicketsViewImageRel() : "";
    // An empty name leaves the present picture in place.
    if (!picture.empty()) ticketsImage->picture = picture;
}

void SideMapTicketsView::UpdateVisuals() {
    auto* tickets = TicketsOfEvent();
    // Without an event the last count and state remain as they were.
    if (!tickets) return;
    switch (tickets->GetSideMapLivesState()) {
        using enum SideMapLivesState;
    case Empty:
    case BelowSoftMax:
        // The time is written just for the two states below the soft maximum.
        livesTimerLabel->text = LocalizationManager::LocalizeTimeSpan(tickets->GetTimeUntilSideMapLifeRegeneration(),
                                                                      TimeFormatType::LongVariable);
        states.ShowOnly(states.belowMax);
        break;
    case AtSoftMax: states.ShowOnly(states.atSoftMax); break;
    case AboveSoftMax: states.ShowOnly(states.aboveSoftMax); break;
    // An empty list switches off the objects of every state; the count below is still set.
    case Unknown: states.ShowOnly({}); break;
    default: throw std::out_of_range("no such state of the side map's lives");
    }
    SetCurrency(tickets->GetSideMapLives());
}

void SideMapTicketsView::OnPlusPressed() {
    const MenuServices& services = MenuServices::Current();
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    auto* tickets = TicketsOfEvent();
    // Any open popup blocks the press, and so do a locked or inactive side map and a completed
    // event.
    if (!services.HomeScreen() || popups->CurrentPopup() || !tickets) return;
    if (tickets->IsActive() && !tickets->SideMapUiLock() && !tickets->IsEventComplete())
        popups->Open(tickets->CreateShopPopup());
}

void SideMapTicketsView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    states.Describe(fields);
    fields("livesTimerLabel", livesTimerLabel).Required();
    fields("ticketsImage", ticketsImage).Required();
    fields.Operation("OnPlusPressed", &SideMapTicketsView::OnPlusPressed);
}
