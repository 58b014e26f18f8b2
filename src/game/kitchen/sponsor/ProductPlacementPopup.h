#pragma once
#include "engine/Animator.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/slideshow/SlideshowDot.h"
#include "game/settings/models/kitchen/ProductPlacementSettingsModel.h"

// Tells of touches on its rectangle, and of swipes sideways.
class SwipeArea : public TouchTarget {
public:
    Event<> touched;
    Event<int> swiped;  // 1: the finger moved left, to the next page; -1: back

    void TouchBegan(Vec2 point) override;
    void TouchEnded(Vec2 point) override;
    bool WantsDrag(Vec2 distance) const override { return std::abs(distance.x) > std::abs(distance.y); }
    void Describe(Fields& fields) override { fields("swipeSensitivity", swipeSensitivity); }

private:
    float swipeSensitivity = 60;  // pixels; a shorter way is no swipe
    float startX = 0;
};

// The partners' products as a slideshow.  It goes on by itself, unless a touch holds it; swipes and dots lead to any.
class ProductPlacementPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ProductPlacementPopup";
    void Setup(int index);
    void InitWithSpoofData() override;

    void Started() override;
    void Update(float seconds) override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    void SetCurrentPlacement(int index);
    void Swipe(int direction);
    void OnTouched() { secondsSinceTouch = 0; }
    void ChangePlacement();
    void ViewPlacement();

    Ref<SceneObject> newObject, dotHolder;
    Ref<Label> headingText, infoText, popupButton;
    Ref<Image> productImage;
    Ref<SwipeArea> swipeArea;
    Ref<::Animator> slides;
    Template<SlideshowDotWithButton> dotObject;

    std::vector<ProductPlacement> placements;
    std::vector<Ref<SlideshowDotWithButton>> dots;
    int selectedIndex = 0, fadeToIndex = 0;
    float fadeWaitTimer = 2, secondsShown = 0;
    float lastActionWaitTimer = 5, secondsSinceTouch = 0;
};
