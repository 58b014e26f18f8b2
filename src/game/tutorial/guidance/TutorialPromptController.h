#pragma once
#include "engine/Widgets.h"
#include "game/framework/widgets/ContainerWidgets.h"

// The bubble in which Zorbel says what to do.
class TutorialPromptDisplay : public ContainableUIComponent {
public:
    void SetLocalizedText(const std::string& key);
    void Describe(Fields& fields) override { fields("text", text).Required(); }

private:
    Ref<Label> text;
};

// Slides the bubble in and out.  It lets all touches through.
class TutorialPromptController : public Component {
public:
    void Show(const std::string& textKey, WidgetPosition position, Vec2 offset = {}, bool skipAnimation = false);
    void ShowBottomText(float offsetY = 0);  // that a tap goes on; below the bubble, with which it goes
    void Dismiss(bool skipAnimation = false);
    bool IsMoving() const { return isMoving; }
    bool IsShown() const { return isShown; }

private:
    TutorialActionTextController& BottomText() const;

    std::optional<UIWidgetController> widget;
    Ref<TutorialPromptPositionData> places;
    Rect bubble;
    Ref<TutorialPromptDisplay> display;
    bool isShown = false, isMoving = false;
};
