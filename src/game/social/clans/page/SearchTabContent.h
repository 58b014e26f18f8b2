#pragma once
#include "ClanListEntry.h"
#include "ClanPage.h"
#include "engine/TextEntry.h"
#include "game/framework/widgets/NumberPicker.h"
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
    void OnClearSearchFieldButtonPressed();
    void OnSelectRegionButtonPressed();
    void OnSelectLanguageButtonPressed();
    void UpdateFilters();
    ClansSearchParameters Parameters() const;
    void Fill(Routine (SearchTabContent::*with)());
    Routine Recommend() { return ShowRecommendedClans(clans, row, "Search"); }  // until he searches himself
    Routine Search();

    float belowEntry = 0, belowFilters = 0;  // where the results begin, from the top
    std::string region, language;
    Routine searching;
    Routine (SearchTabContent::*request)() = &SearchTabContent::Recommend;  // the last one
    ClansSearchParameters wanted;                                           // by the last search
    Ref<ListView> clans;
    Template<ClanListEntry> row;
    Ref<TextEntry> clanName;
    Ref<SceneObject> clearButton, filters, results;
    Ref<Toggle> showFull, showPrivate;
    Ref<Label> regionText, languageText;
    Ref<NumberPicker> minMembers, maxMembers;
};
