/*
 * Builds the pages once from the settings, then switches between the password panel, the landing
 * page and one open page. Init has to run before Show, because it sets the service and the landing
 * page. Each switch goes through SetState, which closes the open page and sets the panels, and
 * OpenPage then opens the next one. The tree of pages exists only as parent ids, which the lists,
 * the search tags and Back follow.
 */
#include "DebugMenu.h"

#include "DebugMenuService.h"

// ---- Pages ----

void DebugMenu::Init(DebugMenuService& owner, const DebugMenuSettings& settings) {
    service = &owner;
    for (const DebugPageSettings& row : settings.pages) {
        if (Find(row.id)) throw DataError(fmt::format("two debug pages are called \"{}\"", row.id));
        // As a parent has to come first, parents can't form a circle, in which EntriesBelow would
        // never end.
        if (!row.parent.empty() && !Find(row.parent))
            throw DataError(fmt::format("the debug page \"{}\" must follow its parent \"{}\"", row.id, row.parent));
        auto page = CreatePage(row.id, row.page);
        // The id is copied because the vector may still move its elements while it grows. The
        // entries are looked up at each opening, so the tester's rights at that moment decide.
        page->addSubPageButtons = [this, page, id = row.id] {
            for (auto& entry : EntriesBelow(id)) page->AddLink(entry.text, entry.action);
            if (page->Object().Children().empty()) page->AddLabel("There is nothing here.");
        };
        pages.push_back({row, page});
    }
    landingPage = CreatePage("landingPage", "");
}

Ref<DebugMenuPage> DebugMenu::CreatePage(const std::string& name, const std::string& className) {
    // A row without a class gets a plain page, which shows just the links to the pages below it.
    std::unique_ptr<Described> created =
        className.empty() ? std::make_unique<DebugMenuPage>() : Types::All().Create(className);
    // The object still belongs to created here, so one of a wrong class is destroyed when the
    // exception is thrown.
    auto* page = dynamic_cast<DebugMenuPage*>(created.get());
    if (!page) throw DataError(className + " is no debug page");
    SceneObject& object = SceneObject::Create(name, pageRoot.Get(), false);
    object.Add(std::unique_ptr<Component>(static_cast<Component*>(created.release())));
    page->SetUpRows(object);
    return page;
}

// The pointer leads into the vector, which grows only in Init. The entries' actions and current
// rely on this.
const DebugMenu::Page* DebugMenu::Find(const std::string& id) const {
    auto found = std::ranges::find(pages, id, &Page::id);
    return found == pages.end() ? nullptr : &*found;
}

std::vector<DebugPageSettings> DebugMenu::Pages() const { return {pages.begin(), pages.end()}; }

// A page is also found by the ids and tags of all the pages below it.
std::vector<FilteredListView::Entry> DebugMenu::EntriesBelow(const std::string& parent) {
    std::vector<FilteredListView::Entry> entries;
    for (const Page& page : pages) {
        // A page that is left out takes all those below it along, and their ids and tags don't
        // reach the parent's entry.
        if (page.parent != parent || (page.needsTester && !AreTestersToolsAllowed())) continue;
        std::vector<std::string> tags = page.tags;
        for (const auto& below : EntriesBelow(page.id)) {
            tags.push_back(below.text);
            tags.insert(tags.end(), below.tags.begin(), below.tags.end());
        }
        entries.push_back({page.id, [this, &page] { OpenPage(page.id); }, std::move(tags)});
    }
    return entries;
}

// ---- Navigation ----

void DebugMenu::Show() {
    const DebugMenuOTASettings& remote = service->RemoteSettings();
    Object().SetActive(remote.enabled);
    if (!remote.enabled) return;
    if (remote.passwordRequired && !DebugMenuStorage::IsDebugPlayer()) return SetState(DebugMenuState::PasswordSection);
    // The landing page is not closed by SetState as other pages are, so without this each Show
    // would add another list.
    landingPage->ClearRows();
    landingPage->AddList(EntriesBelow(""));
    SetState(DebugMenuState::LandingPage);
}

void DebugMenu::Close() { Object().SetActive(false); }

void DebugMenu::Hide() { service->OnHideDebug(); }

void DebugMenu::SetState(DebugMenuState next) {
    using enum DebugMenuState;
    // The pointer is cleared before the page closes, so a call back into the menu from there finds
    // no open page.
    if (current) std::exchange(current, nullptr)->component->Close();
    state = next;
    title->text = "Debug Menu";
    passwordPanel->SetActive(state == PasswordSection);
    passwordField->SetText("");
    passwordField->SetFocus(state == PasswordSection);
    topPanel->SetActive(state != PasswordSection);
    view->Object().SetActive(state != PasswordSection);
    landingPage->Object().SetActive(state == LandingPage);
    hideButton->SetActive(state == LandingPage);
    backButton->SetActive(state == ViewingPage);
    view->SetSpeed({});
    view->SetOffset({});
}

void DebugMenu::OpenPage(const std::string& id) {
    // The page is looked up before anything changes, so an unknown id leaves the open page as it
    // is.
    const Page* page = Find(id);
    if (!page) throw std::invalid_argument(fmt::format("there is no debug page \"{}\"", id));
    SetState(DebugMenuState::ViewingPage);
    current = page;
    title->text = page->id;
    page->component->Open();
}

void DebugMenu::Back() {
    if (!current) return;
    if (current->parent.empty()) return SetState(DebugMenuState::LandingPage);
    OpenPage(current->parent);
}

// From an open page this goes one level up; elsewhere it closes the menu, but does not forget the
// password as Hide does.
void DebugMenu::Escape() { current ? Back() : Close(); }

void DebugMenu::SubmitPassword() {
    const std::string& password = service->RemoteSettings().password;
    // An empty password in the settings matches nothing, not even an empty field.
    bool isRight = !password.empty() && passwordField->text == password;
    passwordField->SetText("");
    if (!isRight) return Hide();
    DebugMenuStorage::SetIsDebugPlayer(true);
    // The player is marked by now, so Show goes past the password to the landing page.
    Show();
}

void DebugMenu::Describe(Fields& fields) {
    fields("view", view).Required();
    fields("pageRoot", pageRoot).Required();
    fields("topPanel", topPanel).Required();
    fields("hideButton", hideButton).Required();
    fields("backButton", backButton).Required();
    fields("title", title).Required();
    fields("passwordPanel", passwordPanel).Required();
    fields("passwordField", passwordField).Required();
    fields.Operation("Close", &DebugMenu::Close).Required();
    fields.Operation("Hide", &DebugMenu::Hide).Required();
    fields.Operation("Back", &DebugMenu::Back).Required();
    fields.Operation("Escape", &DebugMenu::Escape);
    fields.Operation("SubmitPassword", &DebugMenu::SubmitPassword).Required();
}
