#pragma once
#include "Template.h"
#include "Widgets.h"

class DropdownList;
class DropdownOption;

// A button that shows one of several options, and opens a list to choose another (data/Frames/Dropdown.xml).  The list
// lies above everything else, so no scroll view or popup cuts it off.
class Dropdown : public Button {
public:
    Event<int> changed;  // the index of the option; only when the player has chosen another one

    void SetOptions(std::vector<std::string> options);  // texts or keys of localised texts; the first is selected
    const std::vector<std::string>& Options() const { return options; }
    void SetValue(int index);  // clamps it; raises no event
    int Value() const { return value; }
    std::string SelectedOption() const;  // empty without options

    void Choose(int index);  // as if the player had
    void Close();
    bool IsOpen() const;

    void Created() override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    void Open();
    std::vector<std::string> options;
    int value = 0;
    Ref<Label> label;
    Template<DropdownList> listPrefab = {"Prefabs/UI/Widgets/DropdownList"};
    Ref<DropdownList> list;
};

// The open list of a Dropdown.  It covers the screen, and closes at a touch beside its panel or at the back key.
class DropdownList : public TouchTarget {
public:
    static bool IsAnyOpen();  // then the back key is the list's, for the whole of this frame's Update

    void Show(Dropdown& dropdown);
    void TouchBegan(Vec2) override { Object().Destroy(); }
    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void PlaceBeside(const Rect& button);
    Ref<SceneObject> panel;
    Ref<ScrollView> view;
    Template<DropdownOption> optionPrefab;
};

// A row of that list.
class DropdownOption : public Button {
public:
    void Show(Dropdown& dropdown, int index);
    void Describe(Fields& fields) override;

private:
    Ref<Label> label;
    Ref<SceneObject> highlight;
};
