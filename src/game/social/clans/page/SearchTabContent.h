#pragma once
#include "ClanListEntry.h"
#include "ClanPage.h"
#include "engine/TextEntry.h"
#include "packages/gamemanager/ClanQueries.h"

// Searches for clans by name, among those that anybody may join.  With its filters open it also looks for others, and
// by region, language and size.
class SearchTabContent : public ClanPage {
public:
    void Created() override;
    void Opened() override;
    void OnClanChanged() override;
    void Describe(Fields& fields) override;

private:
    void OnSearchButtonPressed();
    void OnAdvancedSearchPressed();
    void OnClearSearchFieldButtonPressed() { clanName->SetText(""); }
    void OnSelectRegionButtonPressed();
    void OnSelectLanguageButtonPressed();
    void OnFewerMembersPressed() { SetMinMembers(minMembers - stepOfMembers); }
    void OnMoreMembersPressed() { SetMinMembers(minMembers + stepOfMembers); }
    void SetMinMembers(int members);
    void UpdateFilters();
    ClansSearchParameters Parameters() const;
    Routine Recommend();
    Routine Search();

    static constexpr int stepOfMembers = 5;
    std::string region, language;
    int minMembers = 1;
    bool hasSearched = false;
    Routine searching;
    Ref<ListView> clans;
    Template<ClanListEntry> row;
    Ref<TextEntry> clanName;
    Ref<SceneObject> filters, results;
    Ref<Toggle> showFull, showPrivate;
    Ref<Label> regionText, languageText, minMembersText;
};
