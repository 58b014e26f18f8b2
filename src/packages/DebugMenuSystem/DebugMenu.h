#pragma once
#include "DebugMenuPage.h"
#include "DebugMenuSettings.h"

class DebugMenuService;

ENUM(DebugMenuState, PasswordSection, LandingPage, ViewingPage);

// The overlay in which testers look into the running game: a password panel, a landing page with a search, and the
// pages, of which one is open at a time.  A page has no rows while it is closed, so it costs next to nothing.
class DebugMenu : public Component {
public:
    void Init(DebugMenuService& service, const DebugMenuSettings& settings);

    void Show();                           // does nothing unless the menu is enabled
    void Close();                          // an open page is closed only when the menu is next shown
    void Hide();                           // and forgets that the password was given
    void OpenPage(const std::string& id);  // throws std::invalid_argument when there is none
    void Back();

    DebugMenuState State() const { return state; }
    Ref<DebugMenuPage> CurrentPage() const { return current ? current->component : nullptr; }
    std::vector<DebugPageSettings> Pages() const;
    void Describe(Fields& fields) override;

private:
    struct Page : DebugPageSettings {
        Ref<DebugMenuPage> component;
    };
    Ref<DebugMenuPage> CreatePage(const std::string& name, const std::string& className);
    const Page* Find(const std::string& id) const;
    std::vector<FilteredListView::Entry> EntriesBelow(const std::string& parent);
    void SetState(DebugMenuState next);
    void SubmitPassword();
    void Escape();

    Ref<DebugMenuService> service;
    std::vector<Page> pages;
    const Page* current = nullptr;
    Ref<DebugMenuPage> landingPage;
    DebugMenuState state = DebugMenuState::PasswordSection;

    Ref<ScrollView> view;
    Ref<SceneObject> pageRoot, topPanel, hideButton, backButton, passwordPanel;
    Ref<Label> title;
    Ref<TextEntry> passwordField;
};
