#include "DebugMenu.h"

#include "engine/Screen.h"
#include "engine/Widgets.h"

void DebugMenu::Init(const DebugMenuSettings& settings) {
    for (const std::string& path : settings.rootPagePrefabs)
        if (auto page = LoadScreen<DebugMenuPage>(path, view->Content(), false)) pages.push_back(page);
    std::ranges::stable_sort(pages, {}, [](auto& page) { return ToLower(page->GetID()); });
    for (auto& page : pages) {
        auto button = LoadScreen<Button>(settings.buttonPrefab, buttonRoot.Get());
        button->Object().name = page->GetID();
        button->Object().GetInChildren<Label>()->text = page->GetID();
        button->click.Add(this, [this, page] { OpenPage(page->GetID()); });
    }
    Back();
}

void DebugMenu::OpenPage(const std::string& id) {
    bool isList = id.empty();
    title->text = isList ? "Debug Menu" : id;
    buttonRoot->SetActive(isList);
    backButton->SetActive(!isList);
    for (auto& page : pages) {
        bool wasOpen = page->Object().IsActiveSelf(), isOpen = page->GetID() == id;
        page->Object().SetActive(isOpen);
        if (isOpen)
            page->OnPageOpened();
        else if (wasOpen)
            page->OnPageClosed();
    }
    view->SetOffset({});
}

void DebugMenu::Describe(Fields& fields) {
    fields("view", view).Required();
    fields("buttonRoot", buttonRoot).Required();
    fields("backButton", backButton).Required();
    fields("title", title).Required();
    fields.Operation("Back", &DebugMenu::Back);
}
