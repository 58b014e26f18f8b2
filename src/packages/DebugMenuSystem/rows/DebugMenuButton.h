#pragma once
#include "engine/Widgets.h"

// A button with a caption and an action.  It moves in real time, since testers may have stopped the game's.
class DebugMenuButton : public Button {
public:
    static constexpr auto buttonPath = "Prefabs/UI/Popups/Debug/DebugMenuButton";
    static constexpr auto linkPath = "Prefabs/Debug/DebugMenuPageButton";
    static Ref<DebugMenuButton> Create(const char* path, const std::string& caption, std::function<void()> action,
                                       SceneObject& parent);

    void SetCaption(const std::string& text);
    // For one that crashes, quits or wipes: it turns red, and the test that presses every control leaves it out.
    void MarkDangerous();
    bool IsDangerous() const { return isDangerous; }
    float CaptionWidth() const { return captionWidth; }

    void Animate(float) override;
    void Describe(Fields& fields) override;

private:
    void OnButtonPressed();
    Ref<Label> caption;
    float captionWidth = 0;
    bool isDangerous = false;
    std::function<void()> action;
};
