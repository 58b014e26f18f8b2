#pragma once
#include "engine/Template.h"
#include "game/menu/pages/TabBarIconPresenter.h"
#include "game/menu/pages/TabBarIconView.h"

class Tab;

// The bar below the pages, with a button for each of them.
class TabBar : public Component {
public:
    Event<int> ScrollToTab;

    void AddButton(Tab& tab, std::unique_ptr<TabBarIconPresenter> presenter);  // at the right end
    void Highlight(int tabIndex);
    void SetTabBarIconsState(bool areShown) { tabBarButtonRoot->SetActive(areShown); }

    void Describe(Fields& fields) override;

private:
    void OnButtonPressed(int tabIndex) { ScrollToTab.Raise(tabIndex); }

    Template<TabBarIconView> tabBarIconPrefab;
    Ref<SceneObject> tabBarButtonRoot;
    std::vector<std::unique_ptr<TabBarIconPresenter>> tabBarIcons;
};
