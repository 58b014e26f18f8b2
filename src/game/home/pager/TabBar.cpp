/*
 * Builds one icon for each tab, passes its presses on to OnButtonPressed, and lights the icon of
 * the chosen tab while turning off the rest.
 */
#include "TabBar.h"

#include "game/menu/pages/Tab.h"

void TabBar::AddButton(Tab& tab, std::unique_ptr<TabBarIconPresenter> presenter) {
    Ref<TabBarIconView> view = tabBarIconPrefab.Create(*tabBarButtonRoot);
    view->Show(tab.TabBarIconSprite, tab.tabBarCaption);
    // The size before the push is the index of this icon, so Highlight expects buttons in tab
    // order.
    presenter->Setup(*view, tab.TabType, int(tabBarIcons.size()));
    presenter->ScrollToTab.Add(this, &TabBar::OnButtonPressed);
    // Taken before the move below, which leaves the local pointer empty; the list owns the
    // presenter.
    tab.TabBarButton = presenter.get();
    tabBarIcons.push_back(std::move(presenter));
}

void TabBar::Highlight(int tabIndex) {
    for (int i = 0; i < int(tabBarIcons.size()); ++i) tabBarIcons[i]->View->Activate(i == tabIndex);
}

void TabBar::Describe(Fields& fields) {
    fields("tabBarIconPrefab", tabBarIconPrefab).Required();
    fields("tabBarButtonRoot", tabBarButtonRoot).Required();
}
