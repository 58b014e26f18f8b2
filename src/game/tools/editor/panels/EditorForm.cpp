/*
 * Assembles a panel out of small prefabs and ties their events to callbacks. Line starts a row and
 * remembers it, and the controls that follow are put into that row through Add. On stores each
 * callback in the form and gives the event a pointer to it, so callbacks live until Clear.
 * Controls mostly report a change through the setter they were given and count on the form being
 * built again to show the result.
 */
#include "EditorForm.h"

#include "engine/Dropdown.h"
#include "engine/Engine.h"
#include "engine/TextEntry.h"

#include <charconv>

// The file name completes the prefab's path: "Note" loads Prefabs/Debug/LevelEditor/FormNote.
static Ref<SceneObject> LoadFormPart(const char* file, SceneObject& parent) {
    return LoadObject(std::string("Prefabs/Debug/LevelEditor/Form") + file, &parent);
}

static Ref<Label> ShowFormText(SceneObject& part, const std::string& text) {
    Ref<Label> label = part.GetInChildren<Label>();
    label->text = text;
    label->hasMarks = false;
    return label;
}

// The loop ends because a destroyed child leaves the list at once. The remembered line is not
// reset, so after this a new Line must come before any control.
void EditorForm::Clear() {
    while (!Object().Children().empty()) Object().Children().back()->Destroy();
    actions.clear();
}

bool EditorForm::IsInUse() {
    Engine& engine = Engine::Current();
    // Relies on the order of TouchPhase: the phases declared before Ended count as a finger still
    // down.
    auto isDown = [](const Touch& touch) { return touch.phase < TouchPhase::Ended; };
    return std::ranges::any_of(engine.input.touches, isDown) || DropdownList::IsAnyOpen() || TextEntry::IsAnyFocused();
}

void EditorForm::DropKeyboardFocus() {
    // Losing focus runs the deselected callbacks, which can change the level and so the form. An
    // entry later in this list may be gone by then, hence the test.
    for (auto& entry : Engine::Current().Root().GetAll<TextEntry>())
        if (entry) entry->SetFocus(false);
}

void EditorForm::On(auto& event, Action action) {
    // A deque keeps its elements in place when it grows at the end, so earlier pointers stay
    // valid. A vector would move the actions and break them.
    event.Add(this, [kept = &actions.emplace_back(std::move(action))] { (*kept)(); });
}

// ---- Lines ----

void EditorForm::Heading(const std::string& text) { ShowFormText(*LoadFormPart("Heading", Object()), text); }

Ref<Label> EditorForm::Note(const std::string& text) { return ShowFormText(*LoadFormPart("Note", Object()), text); }

EditorForm& EditorForm::Line(const std::string& caption) {
    constexpr float captionWidth = 430;
    line = LoadFormPart("Line", Object());
    line->name = caption;
    return caption.empty() ? *this : Caption(caption, captionWidth);
}

SceneObject& EditorForm::Add(const char* file, const std::string& name) {
    // Needs a line, so Line has to be called before the first control.
    SceneObject& part = *LoadFormPart(file, *line);
    part.name = name;
    return part;
}

// ---- Controls ----

EditorForm& EditorForm::Caption(const std::string& text, float width) {
    SceneObject& caption = Add("Caption", "caption");
    caption.width = width;
    ShowFormText(caption, text);
    return *this;
}

SceneObject& EditorForm::AddEntry(const char* file, const std::string& text) {
    SceneObject& part = Add(file, "entry");
    part.grow = 1;
    part.Get<TextEntry>()->SetText(text);
    return part;
}

// The line must hold at least one entry, since the last one is taken without a check.
Ref<TextEntry> EditorForm::LastEntry() const { return line->GetAll<TextEntry>().back(); }

// What is typed replaces the number, and without any the number comes back.
EditorForm& EditorForm::Number(FormValue<int> number, int min, int max) {
    Ref<TextEntry> entry = AddEntry("Number", std::to_string(number.value)).Get<TextEntry>();
    // The last good number is kept apart from the text, because selecting the entry empties it.
    // The pointer is shared so that copies of the callback see the same number.
    auto shown = std::make_shared<int>(number.value);
    On(entry->selected, [entry] { entry->SetText(""); });
    On(entry->deselected, [=] {
        if (!entry) return;
        // With 20 shown and a range of 1 to 999, typing 5000 gives 999 and calls the setter.
        // Typing nothing, letters or a number too big for an int fails to parse, so 20 comes back
        // and the setter is not called.
        int before = *shown;
        if (std::from_chars(entry->text.data(), entry->text.data() + entry->text.size(), *shown).ec == std::errc())
            *shown = std::clamp(*shown, min, max);
        entry->SetText(std::to_string(*shown));
        if (*shown != before) number.set(*shown);
    });
    return *this;
}

EditorForm& EditorForm::Stepper(FormValue<int> number, int min, int max) {
    auto addStep = [&](const char* sign, int step) {
        SceneObject& button = Add("Step", sign);
        ShowFormText(button, sign);
        // The line is captured under its own name because the member moves on to later rows. The
        // entry is looked up at the click, since it does not exist yet when the minus button is
        // made.
        On(button.Get<::Button>()->click, [=, line = line] {
            int shown = std::atoi(line->GetInChildren<TextEntry>()->text.c_str());
            // A step beyond the range is ignored: at a minimum of 1, minus would give 0 and
            // nothing is called.
            if (shown + step >= min && shown + step <= max) number.set(shown + step);
        });
    };
    addStep("-", -1);
    Number(number, min, max);
    addStep("+", 1);
    return *this;
}

EditorForm& EditorForm::Text(FormValue<std::string> text) {
    Ref<TextEntry> entry = AddEntry("Text", text.value).Get<TextEntry>();
    On(entry->deselected, [=]() mutable {
        // The callback updates its own copy of the value, so leaving the entry again without a
        // change does not call the setter twice.
        if (entry && entry->text != text.value) text.set(text.value = entry->text);
    });
    return *this;
}

EditorForm& EditorForm::Choice(std::vector<std::string> options, FormValue<int> index) {
    Ref<Dropdown> dropdown = Add("Choice", "choice").Get<Dropdown>();
    dropdown->Object().grow = 2;
    dropdown->SetOptions(std::move(options));
    dropdown->SetValue(index.value);
    On(dropdown->changed, [=] { index.set(dropdown->Value()); });
    return *this;
}

EditorForm& EditorForm::Choice(std::vector<std::string> options, FormValue<std::string> chosen) {
    // An unknown value goes in front, so it is shown as it is and stays until another is chosen: C
    // with options A and B gives C, A, B.
    if (std::ranges::count(options, chosen.value) == 0) options.insert(options.begin(), chosen.value);
    int index = int(std::ranges::find(options, chosen.value) - options.begin());
    return Choice(options, {index, [=](int other) { chosen.set(options.at(std::size_t(other))); }});
}

EditorForm& EditorForm::Switch(FormValue<bool> isOn) {
    Ref<::Button> box = Add("Switch", "switch").Get<::Button>();
    box->Object().Find("tick")->SetActive(isOn.value);
    // Sets the opposite of the value the form was built with, and leaves the tick alone. The form
    // must be built anew before another click can switch it back.
    On(box->click, [=] { isOn.set(!isOn.value); });
    return *this;
}

EditorForm& EditorForm::Button(const std::string& caption, Action action, const std::string& colour) {
    SceneObject& button = Add("Button", caption);
    // The colour names both the picture, as in "small-coral", and the label's style, so a new
    // colour needs both.
    button.Get<Image>()->picture = "small-" + colour;
    ShowFormText(button, caption)->style = colour;
    On(button.Get<::Button>()->click, std::move(action));
    return *this;
}

EditorForm& EditorForm::Remove(Action action) {
    On(Add("Remove", "remove").Get<::Button>()->click, std::move(action));
    return *this;
}

void EditorForm::Space() { SceneObject::Create("space", line.Get()).grow = 1; }

SceneObject& EditorForm::PictureRoom() { return *Add("Picture", "picture").Find("room"); }
