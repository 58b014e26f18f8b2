#pragma once
#include "CrossPromoPopupPage.h"
#include "engine/Template.h"
#include "game/menu/pages/Tab.h"

// Another game on each visit to this page of the main menu.
class MoreGamesTab : public Tab {
public:
    void Created() override;
    void Enable() override;
    void Disable() override;
    void Describe(Fields& fields) override;

private:
    void ShowNext();
    Template<CrossPromoPopupPage> crossPromoPagePrefab;
    Ref<SceneObject> pageRoot;
    Ref<CrossPromoPopupPage> crossPromoPage;
    bool isEnabled = false;
};
