/*
 * Lets the player pick one of several texts from a list that exists only while it is open. Open
 * creates the list under the scene's root, and Show fills it with rows and places it beside the
 * button. A click on a row goes back to Dropdown::Choose, which closes the list, stores the index
 * and raises `changed` if it differs.
 */
#include "Dropdown.h"

#include "Engine.h"

void Dropdown::Created() {
    click.Add(this, &Dropdown::Open);
    SetValue(value);
}

void Dropdown::Disabled() {
    Button::Disabled();
    // The list hangs under the root, not under this button, so it would otherwise stay open
    // without it.
    Close();
}

void Dropdown::SetOptions(std::vector<std::string> newOptions) {
    Close();
    options = std::move(newOptions);
    SetValue(0);
}

void Dropdown::SetValue(int index) {
    // Without options the upper limit is -1, and the outer max makes that 0. std::clamp must not
    // be given such limits.
    value = std::max(0, std::min(index, int(options.size()) - 1));
    if (label) label->text = SelectedOption();
}

std::string Dropdown::SelectedOption() const {
    return std::size_t(value) < options.size() ? options[std::size_t(value)] : "";
}

void Dropdown::Choose(int index) {
    int before = value;
    Close();
    SetValue(index);
    // Compared after clamping: with three options and the last selected, Choose(9) raises nothing.
    if (value != before) changed.Raise(value);
}

void Dropdown::Open() {
    if (list || options.empty()) return;
    list = listPrefab.Create(Engine::Current().Root());
    list->Show(*this);
}

void Dropdown::Close() {
    if (list) list->Object().Destroy();
}

bool Dropdown::IsOpen() const { return bool(list); }

void Dropdown::Describe(Fields& fields) {
    Button::Describe(fields);
    fields("options", options);
    fields("value", value);
    fields("label", label);
    fields("listPrefab", listPrefab);
    fields("changed", changed);
}

// ---- The list ----

bool DropdownList::IsAnyOpen() { return !Engine::Current().Root().GetAll<DropdownList>().empty(); }

void DropdownList::Show(Dropdown& dropdown) {
    SceneObject& rows = *view->Content();
    for (int index = 0; index < int(dropdown.Options().size()); ++index)
        optionPrefab.Create(rows)->Show(dropdown, index);
    // PlaceBeside needs the height of the finished rows, so they are laid out before it.
    rows.LayOut();
    PlaceBeside(dropdown.Object().Bounds());

    // Scrolls the selected row to the middle where the range allows. In rows 400 high, a child at
    // y = -50 is 250 below the top; a view 200 high then gets the offset 150.
    float selectedMiddle = rows.Size().y / 2 - rows.Children()[std::size_t(dropdown.Value())]->y;
    view->SetOffset({0, std::clamp(selectedMiddle - view->Object().Size().y / 2, 0.0f, view->Range().y)});
    rows.Resize({view->Object().Size().x, rows.Size().y});
    Object().LayOut();
}

// Below the button, or above it where more of the list fits there.  The panel's own height is its largest.
void DropdownList::PlaceBeside(const Rect& button) {
    constexpr float margin = 24;
    Rect screen = Object().Bounds().Grown(-margin);
    float border = panel->Size().y - view->Object().Size().y;
    float wanted = std::min(view->Content()->Size().y + border, panel->Size().y);
    float below = button.y - screen.y, above = screen.Max().y - button.Max().y;
    // If 500 is wanted, with 300 below and 700 above, the list opens upwards at its full 500. If
    // 900 is wanted, it is cut to 700 and scrolls.
    bool opensDown = wanted <= below || below >= above;
    panel->Resize({button.width, std::min(wanted, opensDown ? below : above)});
    // The pivot lies on the edge that touches the button, so the position below is that of this
    // edge.
    panel->pivot = {0.5f, opensDown ? 1.0f : 0.0f};
    panel->SetPosition({button.Center().x, opensDown ? button.y : button.Max().y});
}

void DropdownList::LateUpdate(float) {
    // Done after every Update of the frame, so IsAnyOpen still holds when other components look at
    // the same key there.
    if (std::ranges::count(Engine::Current().input.keys, Key::Back) > 0) Object().Destroy();
}

void DropdownList::Describe(Fields& fields) {
    fields("panel", panel).Required();
    fields("view", view).Required();
    fields("optionPrefab", optionPrefab).Required();
}

void DropdownOption::Show(Dropdown& dropdown, int index) {
    label->text = dropdown.Options()[std::size_t(index)];
    highlight->SetActive(index == dropdown.Value());
    click.Add(&dropdown, [&dropdown, index] { dropdown.Choose(index); });
}

void DropdownOption::Describe(Fields& fields) {
    Button::Describe(fields);
    fields("label", label).Required();
    fields("highlight", highlight).Required();
}
