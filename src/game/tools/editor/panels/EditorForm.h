#pragma once
#include "engine/Scene.h"

#include <deque>

// What a control shows, and what it calls when the designer has changed it.
template<class T> struct FormValue {
    T value;
    std::function<void(T)> set;
};

// Builds a panel line by line, in the column on its object.  Controls join the line that was begun last, and are named
// by its caption:  form.Line("Moves").Number(moves, 1, 999);
class EditorForm : public Component {
public:
    using Action = std::function<void()>;

    void Clear();
    // Whether the designer is in the middle of using a control.  A form must not be built anew then.
    static bool IsInUse();
    static void DropKeyboardFocus();  // which applies what was typed

    void Heading(const std::string& text);
    Ref<class Label> Note(const std::string& text);
    EditorForm& Line(const std::string& caption = "");

    EditorForm& Caption(const std::string& text, float width);
    EditorForm& Number(FormValue<int> number, int min, int max);
    EditorForm& Stepper(FormValue<int> number, int min, int max);  // a number between a minus and a plus
    EditorForm& Text(FormValue<std::string> text);
    EditorForm& Choice(std::vector<std::string> options, FormValue<int> index);
    EditorForm& Choice(std::vector<std::string> options,
                       FormValue<std::string> chosen);  // which need not be among them
    EditorForm& Switch(FormValue<bool> isOn);
    EditorForm& Button(const std::string& caption, Action action, const std::string& colour = "blue");
    EditorForm& Remove(Action action);  // a small cross
    void Space();                       // as wide as a button
    SceneObject& PictureRoom();
    Ref<class TextEntry> LastEntry() const;

    template<class T> EditorForm& EnumChoice(FormValue<T> chosen) {
        return Choice(NamesOf(T()).names, {int(chosen.value), [=](int index) { chosen.set(T(index)); }});
    }

private:
    SceneObject& Add(const char* file, const std::string& name);
    SceneObject& AddEntry(const char* file, const std::string& text);
    void On(auto& event, Action action);

    Ref<SceneObject> line;
    std::deque<Action> actions;
};
