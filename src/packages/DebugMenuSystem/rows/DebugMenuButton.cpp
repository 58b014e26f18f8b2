/*
 * Loads a button from a screen file, gives it its caption and action, and connects its click to
 * OnButtonPressed, which runs the action if there is one.
 */
#include "DebugMenuButton.h"

#include "engine/Engine.h"
#include "engine/Screen.h"

Ref<DebugMenuButton> DebugMenuButton::Create(const char* path, const std::string& caption, std::function<void()> action,
                                             SceneObject& parent) {
    auto button = LoadScreen<DebugMenuButton>(path, &parent);
    button->SetCaption(caption);
    button->action = std::move(action);
    button->click.Add(button.Get(), &DebugMenuButton::OnButtonPressed);
    return button;
}

void DebugMenuButton::SetCaption(const std::string& text) {
    Object().name = caption->text = text;
    // Measured here once for each caption, so a layout can ask for the width without measuring
    // again. Text set on the label directly would leave it out of date.
    captionWidth = caption->PreferredSize(0)->x;
}

void DebugMenuButton::MarkDangerous() {
    isDangerous = true;
    Object().Get<Image>()->picture = "small-coral";
    caption->style = "Coral";
}

void DebugMenuButton::OnButtonPressed() {
    if (action) action();
}

// The delta passed in is ignored in favour of the engine's real one.
void DebugMenuButton::Animate(float) { Button::Animate(Engine::Current().realDelta); }

void DebugMenuButton::Describe(Fields& fields) {
    Button::Describe(fields);
    fields("caption", caption).Required();
}
