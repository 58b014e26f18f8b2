#pragma once
#include "ClanPage.h"

class ListView;
class LongList;

// The members of the player's clan.  Who pulls the list down has the server asked again.
class MyClanTabContent : public ClanPage {
public:
    void Created() override;
    void Opened() override;
    void OnClanChanged() override { UpdateInfo(); }
    void Describe(Fields& fields) override;

private:
    void OnDragEnded();
    void UpdateInfo();
    Ref<ListView> memberList;
    Ref<LongList> members;
};
