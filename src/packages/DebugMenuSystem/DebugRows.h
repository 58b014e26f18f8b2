#pragma once
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "packages/DebugMenuSystem/rows/ButtonWithStringClanValue.h"
#include "packages/DebugMenuSystem/rows/DebugMenuButton.h"
#include "packages/DebugMenuSystem/rows/DebugTextField.h"
#include "packages/DebugMenuSystem/rows/FilteredListView.h"
#include "packages/DebugMenuSystem/rows/ToggleItem.h"

// Builds the rows of a debug page or of a debug popup, from top to bottom.  Texts are shown as they stand, without
// markup, and a row's object is named by its caption.  No callback hears of the value that its row begins with.
class DebugRows {
public:
    static constexpr float width = 940;

    // Buttons that follow each other share lines as far as their captions fit; all other rows take a line each.
    void BeginGrid() { Begin({.columns = 2}); }  // as at the beginning
    void BeginRow() { Begin({.columns = 8}); }
    void BeginLargeGrid() { Begin({.columns = 2, .height = 132}); }
    void BeginLargeRow() { Begin({.columns = 8, .height = 132}); }
    Ref<DebugMenuButton> AddButton(const std::string& caption, std::function<void()> action);
    Ref<DebugMenuButton> AddLink(const std::string& caption, std::function<void()> action);  // leads somewhere else

    void AddHeading(const std::string& text);
    Ref<Label> AddLabel(const std::string& text);
    Ref<Label> AddLiveLabel(std::function<std::string()> read);  // in every frame

    Ref<ToggleItem> AddToggle(const std::string& caption, bool current, std::function<void(bool)> onChanged);
    Ref<Slider> AddSlider(const std::string& caption, float current, float min, float max,
                          std::function<void(float)> onChanged);
    // Applies nothing until "Set" is pressed.  The bounds are only advice: `onSet` must bear any number.
    void AddIntValueEditor(const std::string& caption, int current, int min, int max, std::function<void(int)> onSet);
    // A count between a minus and a plus button for each step.  `apply` takes a step and returns the new count.
    void AddMultiStepItem(const std::string& caption, int current, std::vector<int> steps,
                          std::function<int(int)> apply);
    Ref<ButtonWithStringClanValue> AddChoice(const std::string& caption, std::vector<std::string> values,
                                             const std::string& initial = "");
    Ref<DebugTextField> AddTextField(const std::string& hint, std::function<void(std::string)> onSubmitted = nullptr);
    Ref<FilteredListView> AddList(std::vector<FilteredListView::Entry> entries);

    // A row of one's own, from a screen file.  It is stretched to `width` and keeps its height.
    template<class T = SceneObject> Ref<T> AddScreen(const std::string& path) {
        return LoadScreen<T>(path, &NextLine());
    }

    void ClearRows();

protected:
    void SetUpRows(SceneObject& parent);  // makes it the column that holds the rows

private:
    struct Group {
        int columns = 2;
        float height = 100;
    };
    void Begin(Group next);
    SceneObject& NextLine();
    template<class T> Ref<T> AddItem(const char* file, const std::string& name);

    Ref<SceneObject> column, buttons;  // the latter is empty unless the last row is a button
    Group group;
};
