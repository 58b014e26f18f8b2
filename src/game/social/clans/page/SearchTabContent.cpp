/*
 * Lists clans: recommended ones at first, and from the first search on those that the player looks
 * for. Fill starts one of the two routines and remembers it in request, so that retry and Opened
 * can run the same one again. A search sends wanted, which OnSearchButtonPressed takes from the
 * widgets, and doesn't read the widgets itself; changing a filter hence only changes what is shown
 * until the player searches again.
 */
#include "SearchTabContent.h"

#include "game/framework/widgets/ListView.h"
#include "game/social/OwnClan.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanLanguageAndBadgeSelectPopup.h"
#include "game/social/profile/MetaRegionsConfig.h"

static constexpr auto anywhere = "Int";  // which is no filter

void SearchTabContent::Created() {
    clans->retry.Add(this, [this] { Fill(request); });
    clanName->submitted.Add(this, &SearchTabContent::OnSearchButtonPressed);
    clanName->changed.Add(this, [this](const std::string& text) { clearButton->SetActive(!text.empty()); });
}

void SearchTabContent::Opened() {
    const SocialServices& social = SocialServices::Current();
    const int most = social.clans->Settings().fallbackServerValueMaxSizeOfClan;
    // Region, language and the largest size start over on each opening, but a repeated search
    // still sends the stored wanted.
    region = language = anywhere;
    minMembers->Setup(minMembers->Value(), 1, most);
    maxMembers->Setup(most, 0, most);
    filters->SetActive(false);
    UpdateFilters();
    clans->SetEmptyText(social.ownClan->Current() ? "Info[Clans_NoneFound]" : "Info[Clans_NoneFound_NoTeam]");
    // A search ends with its tab, and is then repeated.
    const bool hasSearched = request == &SearchTabContent::Search;
    if (!hasSearched || clans->CurrentState() == ListView::State::Loading) return Fill(request);
    RefreshPendingStatus(*clans);
}

void SearchTabContent::OnSearchButtonPressed() {
    // wanted takes the new parameters and before gets the old ones. Enter and a press on the
    // button both lead here: with "fox" still being searched, a second call with "fox" starts
    // nothing, while "foxes" replaces the search. Once the answer is there, the same parameters
    // search again.
    const ClansSearchParameters before = std::exchange(wanted, Parameters());
    const bool isUnderWay = request == &SearchTabContent::Search && !searching.IsEnded();  // by Enter
    if (!isUnderWay || wanted != before) Fill(&SearchTabContent::Search);
}

void SearchTabContent::OnClearSearchFieldButtonPressed() {
    // Hides the button directly, whether or not SetText also sets off the changed callback. The
    // list stays as it is.
    clanName->SetText("");
    clearButton->SetActive(false);
}

void SearchTabContent::OnClanChanged() { RefreshPendingStatus(*clans); }

void SearchTabContent::OnAdvancedSearchPressed() {
    filters->SetActive(!filters->IsActiveSelf());
    UpdateFilters();
}

void SearchTabContent::UpdateFilters() {
    const MetaRegionsConfig& regions = *SocialServices::Current().regions;
    regionText->text = regions.GetRegionLocalisedName(region);
    languageText->text = regions.GetLanguageLocalisedName(language);
    // The height is negative, as an inset from the top: a belowFilters of 400 gives -400 while the
    // filters are open.
    results->height = -(filters->IsActiveSelf() ? belowFilters : belowEntry);
}

void SearchTabContent::OnSelectRegionButtonPressed() {
    // The choice may come when this tab is gone, so the callback holds a Ref and tests it before
    // use.
    Ref<SearchTabContent> search = this;
    ClanLanguageAndBadgeSelectPopup::Open(ClanSettingOption::eLocale, [search](const std::string& code) {
        if (!search) return;
        search->region = code;
        search->UpdateFilters();
    });
}

void SearchTabContent::OnSelectLanguageButtonPressed() {
    Ref<SearchTabContent> search = this;
    ClanLanguageAndBadgeSelectPopup::Open(ClanSettingOption::eLanguage, [search](const std::string& code) {
        if (!search) return;
        search->language = code;
        search->UpdateFilters();
    });
}

ClansSearchParameters SearchTabContent::Parameters() const {
    ClansSearchParameters wanted;
    wanted.Name = Trimmed(clanName->text);
    // With closed filters only the name counts, and clans that need approval are left out; what is
    // set in the hidden widgets isn't sent.
    if (!filters->IsActiveSelf()) {
        wanted.RequiresApproval = false;
        return wanted;
    }
    const int most = SocialServices::Current().clans->Settings().fallbackServerValueMaxSizeOfClan;
    wanted.Locale = region == anywhere ? "" : region;
    wanted.Language = language == anywhere ? "" : language;
    wanted.MinMembers = minMembers->Value();
    // With most at 50 and showFull off, a picker at 50 sends 49, which leaves full clans out; a
    // picker at 30 sends 30.
    wanted.MaxMembers = maxMembers->Value() == most && !showFull->isOn ? most - 1 : maxMembers->Value();
    if (!showPrivate->isOn) wanted.RequiresApproval = false;
    return wanted;
}

// A later request stops the one before, so that its answer can't replace the newer one.
void SearchTabContent::Fill(Routine (SearchTabContent::*with)()) {
    request = with;
    searching.Stop();
    searching = StartRoutine((this->*request)());
}

Routine SearchTabContent::Search() {
    // A search stopped while it waits leaves the list loading, by which Opened knows that it must
    // be repeated.
    clans->ShowLoading();
    const auto answer = co_await SocialServices::Current().clanFlow->TrySearchClans(wanted);
    if (!answer.IsDone()) co_return clans->ShowFailed();
    ShowClans(*clans, row, answer.data, "Search");
}

void SearchTabContent::Describe(Fields& fields) {
    fields("belowEntry", belowEntry).Required();
    fields("belowFilters", belowFilters).Required();
    fields("clans", clans).Required();
    fields("row", row).Required();
    fields("clanName", clanName).Required();
    fields("clearButton", clearButton).Required();
    fields("filters", filters).Required();
    fields("results", results).Required();
    fields("showFull", showFull).Required();
    fields("showPrivate", showPrivate).Required();
    fields("regionText", regionText).Required();
    fields("languageText", languageText).Required();
    fields("minMembers", minMembers).Required();
    fields("maxMembers", maxMembers).Required();
    fields.Operation("OnSearchButtonPressed", &SearchTabContent::OnSearchButtonPressed).Required();
    fields.Operation("OnAdvancedSearchPressed", &SearchTabContent::OnAdvancedSearchPressed).Required();
    fields.Operation("OnClearSearchFieldButtonPressed", &SearchTabContent::OnClearSearchFieldButtonPressed).Required();
    fields.Operation("OnSelectRegionButtonPressed", &SearchTabContent::OnSelectRegionButtonPressed).Required();
    fields.Operation("OnSelectLanguageButtonPressed", &SearchTabContent::OnSelectLanguageButtonPressed).Required();
}
