#include "TutorialPromptController.h"

#include "engine/Screen.h"
#include "engine/Widgets.h"

void TutorialPromptDisplay::SetLocalizedText(const std::string& key) { text->LocaliseWithKey(key); }

void TutorialPromptController::Show(const std::string& textKey, WidgetPosition position, Vec2 offset,
                                    bool skipAnimation) {
    if (!widget) {
        auto places = LoadScreen<TutorialPromptPositionData>("Tutorial/Prefabs/TutorialPromptCanvas", &Object());
        display = LoadScreen<TutorialPromptDisplay>("Tutorial/Prefabs/TutorialPromptTemplate", &Object());
        widget.emplace(places);
    }
    display->SetLocalizedText(textKey);
    widget->CreateWidget(display, position, offset, SlideInDirection::Right);
    isShown = isMoving = true;
    widget->ShowWidget(skipAnimation, [this] { isMoving = false; });
}

void TutorialPromptController::Dismiss(bool skipAnimation) {
    if (!std::exchange(isShown, false)) return;
    isMoving = true;
    widget->DismissWidget(skipAnimation, [this] { isMoving = false; });
}
