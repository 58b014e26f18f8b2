#pragma once
#include "ClanListEntry.h"
#include "ClanPage.h"

// The clans that the server recommends to a player who has none.
class RecommendedClanTabContent : public ClanPage {
public:
    void Created() override;
    void PreLoad() override { UpdateInfo(); }
    void Opened() override { UpdateInfo(); }
    void OnClanChanged() override;
    void Describe(Fields& fields) override;

private:
    void UpdateInfo();
    Routine loading;
    Ref<ListView> clans;
    Template<ClanListEntry> row;
};
