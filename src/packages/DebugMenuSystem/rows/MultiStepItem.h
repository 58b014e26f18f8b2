/*
 * Declares a row that keeps no count itself, only its text, and leaves the counting to a function.
 */
#pragma once
#include "engine/Widgets.h"

// A count above buttons that take steps down and up: -100 -10 -1 +1 +10 +100.
class MultiStepItem : public Component {
public:
    // `steps` are sizes without a sign; each makes two buttons.
    void Initialise(const std::string& caption, int current, std::vector<int> steps, std::function<int(int)> apply);
    void Describe(Fields& fields) override;

private:
    void AddStepButton(int step);
    void Show(int count) { display->text = fmt::format("{} {}", count, caption); }
    std::string caption;
    // Takes the signed step and returns the resulting count.
    std::function<int(int)> apply;
    Ref<Label> display;
    Ref<SceneObject> steps;
};
