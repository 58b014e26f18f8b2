/*
 * Connects a tab bar button to its page: Setup gives the view its keys, turns a press into
 * ScrollToTab with the page's index, and shows the first badge. Later badges come through
 * UpdateValueText, which asks the virtual Badge again.
 */
#include "TabBarIconPresenter.h"

#include "TabBarIconView.h"
#include "game/framework/text/LocalisationUtils.h"

// By these, tutorials and bots find the buttons.
static const std::map<TabIconType, std::string> tabButtonKeys = {{TabIconType::Kitchen, "KitchenTabButton"},
                                                                 {TabIconType::Leaderboards, "LeaderboardTabButton"},
                                                                 {TabIconType::Home, "HomeTabButton"},
                                                                 {TabIconType::Social, "ClanTabButton"},
                                                                 {TabIconType::RecipeBook, "RecipeTabButton"}};

void TabBarIconPresenter::Setup(TabBarIconView& view, TabIconType type, int tabIndex) {
    View = &view;
    // Home gets "HomeTabButton" and "HomeTabButtonImage"; a type that is not in the table gets no
    // keys.
    if (auto key = tabButtonKeys.find(type); key != tabButtonKeys.end())
        view.SetKeys(key->second, key->second + "Image");
    view.ButtonDelegate.Add(this, [this, tabIndex] { ScrollToTab.Raise(tabIndex); });
    UpdateValueText();
}

void TabBarIconPresenter::UpdateValueText() {
    // A derived presenter may report a change before Setup has given it a view.
    if (!View) return;
    TabBadge badge = Badge();
    // The exclamation mark wins: number 3 with it shows "!", 3 alone shows the localised number,
    // and 0 or less passes an empty text.
    View->ShowBadge(badge.isExclamation ? "!"
                    : badge.number > 0  ? LocalisationUtils::GetLocalisedDouble(badge.number)
                                        : "");
}
