/*
 * Builds debug rows, most of them loaded from screen files, and appends them to one column.
 * SetUpRows must come first, because the other methods work on the column it stores. While
 * `buttons` is set, further buttons join that line; every other kind of row goes through NextLine,
 * which empties it, so the rows stand in the order of the calls.
 */
#include "DebugRows.h"

#include "engine/Layout.h"
#include "packages/DebugMenuSystem/rows/DebugButtonLines.h"
#include "packages/DebugMenuSystem/rows/DebugIntValueEditorMenuItem.h"
#include "packages/DebugMenuSystem/rows/DebugMenuLabel.h"
#include "packages/DebugMenuSystem/rows/MultiStepItem.h"
#include "packages/DebugMenuSystem/rows/SliderField.h"

void DebugRows::SetUpRows(SceneObject& parent) {
    column = &parent;
    parent.width = width;
    // The height follows the rows, so the column grows and shrinks as they are added and cleared.
    parent.fit = Fit::Height;
    auto& layout = parent.Add<Column>();
    layout.spacing = DebugButtonLines::spacing;
    layout.padding = {0, 12};
    layout.align = Place::Stretch;
}

void DebugRows::ClearRows() {
    // The loop runs over a copy of the list, so destroying a row cannot disturb the iteration.
    // BeginGrid then drops the reference to a button line that has just been destroyed and
    // restores the default grouping.
    for (SceneObject* row : auto(column->Children())) row->Destroy();
    BeginGrid();
}

void DebugRows::Begin(Group next) {
    group = next;
    // A line takes its column count and height when it is created. Dropping the open one makes the
    // next button start a line with the new group's values.
    buttons = nullptr;
}

SceneObject& DebugRows::NextLine() {
    // Forgetting the open button line makes a button added after this row start a new line below
    // it, instead of joining the line above.
    buttons = nullptr;
    return *column;
}

template<class T> Ref<T> DebugRows::AddItem(const char* file, const std::string& name) {
    auto item = AddScreen<T>(std::string("Prefabs/UI/Popups/Debug/") + file);
    item->Object().name = name;
    return item;
}

// ---- Buttons ----

Ref<DebugMenuButton> DebugRows::AddButton(const std::string& caption, std::function<void()> action) {
    // Only the first button of a run creates a line; those after it find `buttons` set and are
    // placed in the same object.
    if (!buttons) {
        buttons = &SceneObject::Create("buttons", column.Get());
        buttons->width = width;
        buttons->fit = Fit::Height;
        buttons->Add<DebugButtonLines>().Setup(group.columns, group.height);
    }
    return DebugMenuButton::Create(DebugMenuButton::buttonPath, caption, std::move(action), *buttons);
}

Ref<DebugMenuButton> DebugRows::AddLink(const std::string& caption, std::function<void()> action) {
    // A link takes a whole line of its own and, unlike a button, ends the run of buttons before
    // it.
    return DebugMenuButton::Create(DebugMenuButton::linkPath, caption, std::move(action), NextLine());
}

// ---- Texts ----

void DebugRows::AddHeading(const std::string& text) {
    auto heading = AddScreen("Prefabs/UI/Popups/Debug/DebugMenuHeading");
    heading->name = heading->GetInChildren<Label>(true)->text = text;
}

Ref<Label> DebugRows::AddLabel(const std::string& text) {
    auto label = AddItem<DebugMenuLabel>("DebugMenuLabel", "label");
    label->text = text;
    return label;
}

Ref<Label> DebugRows::AddLiveLabel(std::function<std::string()> read) {
    // The first read happens here, before the function is moved away in the next step, so the
    // label has its text from the start.
    auto label = AddLabel(read());
    label.As<DebugMenuLabel>()->read = std::move(read);
    return label;
}

// ---- Values ----

Ref<ToggleItem> DebugRows::AddToggle(const std::string& caption, bool current, std::function<void(bool)> onChanged) {
    auto toggle = AddItem<ToggleItem>("ToggleItem", caption);
    toggle->Initialise(caption, current, std::move(onChanged));
    return toggle;
}

Ref<Slider> DebugRows::AddSlider(const std::string& caption, float current, float min, float max,
                                 std::function<void(float)> onChanged) {
    auto field = AddItem<SliderField>("SliderField", caption);
    field->Initialise(caption, current, min, max, std::move(onChanged));
    // Callers get the inner slider, not the row around it, so that they can work with its value
    // directly.
    return field->slider;
}

void DebugRows::AddIntValueEditor(const std::string& caption, int current, int min, int max,
                                  std::function<void(int)> onSet) {
    AddItem<DebugIntValueEditorMenuItem>("DebugIntValueEditorMenuItem", caption)
        ->Initialise(caption, current, min, max, std::move(onSet));
}

void DebugRows::AddMultiStepItem(const std::string& caption, int current, std::vector<int> steps,
                                 std::function<int(int)> apply) {
    AddItem<MultiStepItem>("MultiStepItem", caption)->Initialise(caption, current, std::move(steps), std::move(apply));
}

Ref<ButtonWithStringClanValue> DebugRows::AddChoice(const std::string& caption, std::vector<std::string> values,
                                                    const std::string& initial) {
    auto choice = AddItem<ButtonWithStringClanValue>("ButtonWithStringClanValue", caption);
    choice->Init(caption, std::move(values), initial);
    return choice;
}

Ref<DebugTextField> DebugRows::AddTextField(const std::string& hint, std::function<void(std::string)> onSubmitted) {
    auto field = AddItem<DebugTextField>("DebugTextField", hint);
    field->entry->hint = hint;
    // This may be empty. A caller whose callback needs the field itself can leave it out and
    // assign it to the returned field, as AddConnectivityControls does.
    field->onSubmitted = std::move(onSubmitted);
    return field;
}

Ref<FilteredListView> DebugRows::AddList(std::vector<FilteredListView::Entry> entries) {
    auto list = AddItem<FilteredListView>("FilteredListView", "list");
    list->SetupContent(std::move(entries));
    return list;
}
