#pragma once
#include "ClanPage.h"

class ListView;
class LongList;

// The members of the player's clan.
class MyClanTabContent : public ClanPage {
public:
    void Opened() override;
    void OnClanChanged() override { UpdateInfo(); }
    void Describe(Fields& fields) override;

private:
    void UpdateInfo();
    Ref<ListView> memberList;
    Ref<LongList> members;
};
