#pragma once
#include "engine/Widgets.h"

// A caption and a switch; a tap anywhere on the row flips it.  It has no clip, so it works while time stands still.
class ToggleItem : public TouchTarget {
public:
    void Initialise(const std::string& caption, bool current, std::function<void(bool)> onChanged);
    bool IsOn() const { return isOn; }
    void SetValue(bool value);  // as a tester would: a change is reported

    void TouchEnded(Vec2 point) override;
    void Describe(Fields& fields) override;

private:
    void Show(bool value);
    bool isOn = false;
    std::function<void(bool)> onChanged;
    Ref<Label> display;
    Ref<Image> track;
    Ref<SceneObject> knob;
};
