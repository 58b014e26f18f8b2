/*
 * Decides on each Update which view the clan tab should have, and rebuilds it only when that
 * changes. NextView derives the view from the connection and the clan data, Show sets notices,
 * tabs and captions to match, and UpdateOpenPage tells the old page that it is closed and the new
 * one that it is opened. Setup must come first, as Update doesn't look for a view without clans.
 */
#include "SocialTab.h"

#include "game/framework/widgets/TabButtonGroup.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanFlow.h"

void SocialTab::Setup(std::function<bool()> online) {
    clans = SocialServices::Current().clans;
    isOnline = std::move(online);
    clans->OnCurrentClanInfoUpdated.Add(this, &SocialTab::OnClanChanged);
    tabs->changed.Add(this, &SocialTab::UpdateOpenPage);
}

// While an answer is awaited, also that of a login, it is believed what was last known.
SocialTab::View SocialTab::NextView() const {
    if (clans->IsLevelLocked()) return View::Locked;
    const bool isOpen = view != View::Offline;
    // Offline is harder to leave than to avoid. An open view stays while an answer is awaited, or
    // on older knowledge when online; once Offline shows, only isOnline together with
    // HasUpdatedOnline brings the clan views back.
    const bool isKnown = isOnline() && (clans->HasUpdatedOnline() || (clans->IsKnownFromBefore() && isOpen));
    const bool isAwaited = SocialServices::Current().isConnecting() || clans->IsFetching();
    if (!isKnown && !(isAwaited && isOpen)) return View::Offline;
    return clans->CurrentClanId().empty() ? View::NotInClan : View::InClan;
}

void SocialTab::Update(float seconds) {
    ScrollableTab::Update(seconds);
    if (!clans) return;
    if (const View next = NextView(); next != view) Show(next);
}

void SocialTab::Show(View next) {
    const bool wasOffline = std::exchange(view, next) == View::Offline, isOffline = view == View::Offline;
    // viewBehind is left alone while offline. InClan, Offline, InClan thus gives isOther false and
    // keeps the selected tab, whereas InClan, Offline, NotInClan selects the first tab.
    const bool isOther = !isOffline && std::exchange(viewBehind, view) != view;
    const bool hasTabs = viewBehind == View::NotInClan || viewBehind == View::InClan;
    lockedView->SetActive(view == View::Locked);
    offlineView->SetActive(isOffline);
    pages->alpha = isOffline ? 0 : 1;
    pages->takesTouches = !isOffline;
    tabs->Object().SetActive(hasTabs && !isOffline);
    if (view == View::Locked) lockedText->LocaliseWithKey("Info[Clans_LevelTooLow]", {clans->Settings().unlockLevel});
    // A child only reads there, and gives lives.
    for (const Ref<Label>& caption : chatTab->Object().GetAll<Label>(/*inactiveToo=*/true))
        caption->text = clans->MayWrite() ? "Heading[Clans_Chat]" : "Info[Items_Life]";
    const auto& available = viewBehind == View::InClan ? tabsInClan : tabsWithoutClan;
    // front() needs an entry, so neither list of tabs may be empty.
    const Ref<TabButton> selected = isOther ? available.front() : tabs->CurrentSelectedTab();
    tabs->Setup(hasTabs ? selected : nullptr, /*interactable=*/true, available);
    FindScrollLists();
    // The page kept open behind the notice may get no new Opened, so it is told to load here.
    if (wasOffline && !isOffline && openPage) openPage->PreLoad();
    UpdateOpenPage();
}

// Behind the notice nothing is opened that could only fail.
void SocialTab::UpdateOpenPage() {
    if (view == View::Offline && IsFocused()) return;
    // Without focus next is null, which closes the open page. The same page again is no change, so
    // Show and tabs->changed may both lead here.
    const Ref<ClanPage> next = IsFocused() ? Object().GetInChildren<ClanPage>() : nullptr;
    if (next == openPage) return;
    if (openPage) openPage->Closed();
    openPage = next;
    if (openPage) openPage->Opened();
}

void SocialTab::PreLoad() {
    if (Ref<ClanPage> page = Object().GetInChildren<ClanPage>()) page->PreLoad();
}

void SocialTab::OnClanChanged() {
    if (openPage) openPage->OnClanChanged();
}

void SocialTab::Focused(FocusState state) {
    ScrollableTab::Focused(state);
    if (clans) UpdateOpenPage();
}

void SocialTab::TryShowChatTab() {
    // Asks viewBehind, so that it works behind the offline notice too.
    if (viewBehind == View::InClan) chatTab->InvokeOnPressed();
}

void SocialTab::TryReconnectToGM() {
    if (isOnline())  // only the answer about his clan is missing
        return void(SocialServices::Current().clanFlow->EndsInSight(clans->RefreshCurrentClan()));
    SocialServices::Current().reconnect();
}

void SocialTab::Describe(Fields& fields) {
    ScrollableTab::Describe(fields);
    fields("tabs", tabs).Required();
    fields("tabsWithoutClan", tabsWithoutClan).Required();
    fields("tabsInClan", tabsInClan).Required();
    fields("chatTab", chatTab).Required();
    fields("lockedView", lockedView).Required();
    fields("lockedText", lockedText).Required();
    fields("offlineView", offlineView).Required();
    fields("pages", pages).Required();
    fields.Operation("TryReconnectToGM", &SocialTab::TryReconnectToGM).Required();
}
