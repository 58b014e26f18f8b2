/*
 * Slides a bubble with a translated text in and out, and places a further text that keeps clear of
 * it. The first Show loads the screens, so it must come before ShowBottomText. Show also keeps the
 * bubble's rectangle, against which ShowBottomText tests its own text.
 */
#include "TutorialPromptController.h"

#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"

// Its key words are marked as bold, and stand out by their colour.
void TutorialPromptDisplay::SetLocalizedText(const std::string& key) {
    const std::string words = LocalisationUtils::GetLocalisedTextFromKey(key);
    text->text = Replaced(Replaced(words, "<b>", "<color=#E0335B>"), "</b>", "</color>");
}

void TutorialPromptController::Show(const std::string& textKey, WidgetPosition position, Vec2 offset,
                                    bool skipAnimation) {
    if (!widget) {
        places = LoadScreen<TutorialPromptPositionData>("Tutorial/Prefabs/TutorialPromptCanvas", &Object());
        display = LoadScreen<TutorialPromptDisplay>("Tutorial/Prefabs/TutorialPromptTemplate", &Object());
        widget.emplace(places);
    }
    BottomText().SetVisibility(false);
    display->SetLocalizedText(textKey);
    widget->CreateWidget(display, position, offset, SlideInDirection::Right);
    // This is the place where the bubble comes to rest, not where it is while it slides in.
    bubble = places->GetWidgetPlace(position).Bounds();
    bubble.x += offset.x, bubble.y += offset.y;
    // Set before the call, so that a callback that runs at once is not overwritten.
    isShown = isMoving = true;
    widget->ShowWidget(skipAnimation, [this] { isMoving = false; });
}

void TutorialPromptController::ShowBottomText(float offsetY) {
    // Position and offset are set before the bounds are read, as the overlap must be tested where
    // the text now stands.
    BottomText().ResetActionTextPosition();
    BottomText().SetOffset({0, offsetY});
    BottomText().SetVisibility(true);
    const Rect text = places->Object().Find("actionText")->Bounds();
    if (text.Intersection(bubble).Area() > 0) BottomText().SetOffset({0, bubble.y - text.Max().y});
}

TutorialActionTextController& TutorialPromptController::BottomText() const {
    return *places->Object().Get<TutorialActionTextController>();
}

void TutorialPromptController::Dismiss(bool skipAnimation) {
    // A second call does nothing, and neither does one before the first Show, when widget and
    // places are still empty.
    if (!std::exchange(isShown, false)) return;
    BottomText().SetVisibility(false);
    isMoving = true;
    widget->DismissWidget(skipAnimation, [this] { isMoving = false; });
}
