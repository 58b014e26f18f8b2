#pragma once
#include "ClanPage.h"
#include "engine/Widgets.h"
#include "game/menu/pages/ScrollableTab.h"

class ClanController;
class TabButton;
class TabButtonGroup;

// The page of the main menu with all about clans.  Which of its tabs there are depends on whether the player has a
// clan.
class SocialTab : public ScrollableTab {
public:
    void Setup(std::function<bool()> isOnline);
    void TryShowChatTab();  // if he has a clan

    void PreLoad() override;
    void Focused(FocusState state) override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    enum class View { Unknown, Locked, Offline, NotInClan, InClan };
    View NextView() const;
    void Show(View next);
    void UpdateOpenPage();
    void OnClanChanged();
    void TryReconnectToGM();

    Ref<ClanController> clans;
    std::function<bool()> isOnline;
    View view = View::Unknown;
    View viewBehind = View::Unknown;  // the last one but Offline, whose notice leaves all behind it as it was
    Ref<ClanPage> openPage;
    Ref<TabButtonGroup> tabs;
    std::vector<Ref<TabButton>> tabsWithoutClan, tabsInClan;
    Ref<TabButton> chatTab;
    Ref<SceneObject> lockedView, offlineView, pages;
    Ref<Label> lockedText;
};
