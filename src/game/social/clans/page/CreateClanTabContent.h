#pragma once
#include "ClanPage.h"
#include "game/social/clans/ClanForm.h"

// Where a player founds a clan, for coins.
class CreateClanTabContent : public ClanPage {
public:
    void Opened() override;
    void Describe(Fields& fields) override;

private:
    void OnCreateButtonPressed();
    Task<> Create(ClanPostModel clan);
    bool isCreating = false;
    Ref<ClanForm> clanForm;
    Ref<Label> createText;
};
