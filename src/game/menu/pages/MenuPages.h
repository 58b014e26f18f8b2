#pragma once
#include "TabBarIconPresenter.h"

class Tab;

// The table of the main menu's pages.  Each begins as a locked page, and its feature replaces the row:
//
//     pages.Set(TabIconType::Social,
//               {.screen = "Prefabs/UI/Pages/SocialPage",
//                .makeButton = [&clans] { return std::make_unique<SocialTabPresenter>(clans); },
//                .initialise = [&clans](Tab& tab) { dynamic_cast<SocialTab&>(tab).Setup(clans); }});
class MenuPages {
public:
    struct Page {
        std::string screen;  // whose root is a Tab
        std::function<std::unique_ptr<TabBarIconPresenter>()> makeButton = [] {
            return std::make_unique<TabBarIconPresenter>();
        };
        std::function<void(Tab&)> initialise = [](Tab&) {};  // on each visit, when all pages and buttons exist
    };
    void Set(TabIconType type, Page page) { pages[type] = std::move(page); }
    const Page& Of(TabIconType type) const;  // throws for a type without a row

private:
    std::map<TabIconType, Page> pages;
};
