/*
 * Animates the change from one look of a kitchen item to another, in two phases. Initialize takes
 * the pictures and starts PopIn, which scales the new picture and, for looks with effects, adds
 * the glow and the outline. DoTransitionAnimation ends that phase and starts Wipe, which drives
 * the wipe and the sparkles together. At its end the item is told to show the picture itself, and
 * this object destroys itself a little later.
 */
#include "CustomizeOptionAnimation.h"

#include "OptionWipe.h"
#include "SparkleParticleGenerator.h"
#include "engine/Animator.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/effects/OutlinePostProcess.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"

void CustomizeOptionAnimation::Initialize(KitchenCustomizationItem& item, std::shared_ptr<const Picture> oldOption,
                                          std::shared_ptr<const Picture> newOption,
                                          const KitchenCustomizationItem::Look& look, float animationDuration) {
    kitchenItem = &item;
    this->look = look;
    this->animationDuration = animationDuration;
    wipe->oldOption = std::move(oldOption);
    // The wipe, the preview and the glow all show the same picture.
    wipe->newOption = newPicture->sprite = glow->sprite = std::move(newOption);
    StartRoutine(PopIn());
}

// The item asks this when a trial is dropped, to know whether its own image has to come back.
bool CustomizeOptionAnimation::HadOldPicture() const { return wipe->oldOption != nullptr; }

// ---- While it is tried ----

// What hangs on the wall or stands about pops.  Surfaces and the window stay where they are.
Routine CustomizeOptionAnimation::PopIn() {
    // The picture grows from 0.83 to 1.04 in 0.125 seconds, then settles to 1 in 0.4 * 0.125 =
    // 0.05 seconds.
    constexpr float smallest = 0.83f, largest = 1.04f, rise = 0.125f;
    bool isStill = IsVertical() || kitchenItem->CustomizationCategory == KitchenCustomizationCategoriesEnum::Window;
    auto scale = [this](float from, float to) {
        // The bounds are captured by value, as the inner function is called after this one has
        // returned.
        return [=, this](float part) { Object().scale = std::lerp(from, to, part); };
    };
    if (!isStill) {
        Object().scale = smallest;
        co_await CoroutineUtils::NormalisedTimeFunction(rise, scale(smallest, largest));
        co_await CoroutineUtils::NormalisedTimeFunction(0.4f * rise, scale(largest, 1));
    }
    if (!look.hasEffects) co_return;
    animator->Play("OptionGlowPulse");
    // Vertical looks get the glow but no outline.
    if (IsVertical()) co_return;
    // The outline waits until the pages stand still. Without a home screen it comes at once.
    co_await Until([] {
        auto home = HomeServices::Current().screen;
        return !home || !home->Pager().ScrollActive();
    });
    ShowOutline();
}

// Round all pieces of the slot together, and round what stands before the window.
void CustomizeOptionAnimation::ShowOutline() const {
    auto outline = CurrentScene().GetNamedSceneObject<OutlinePostProcess>("KitchenOutline");
    auto kitchen = KitchenCustomizationController::Find();
    if (!outline || !kitchen) return;
    std::vector<Ref<Image>> previews;
    // An item whose look is already confirmed, or that has no trial, returns no preview and is
    // left out of the outline.
    for (auto& item : kitchen->inScene.CustomizationItems[kitchenItem->CustomizationCategory])
        if (item && item->Preview()) previews.push_back(item->Preview());
    if (kitchenItem->CustomizationCategory == KitchenCustomizationCategoriesEnum::Window)
        for (auto& item : kitchen->inScene.CustomizationItems[KitchenCustomizationCategoriesEnum::WindowOrnament])
            if (item) previews.push_back(item->Object().Get<Image>());
    outline->SetEnabled(true);
    outline->RegisterImageToCanvas(previews, look.alphaCutoff);
}

// ---- The wipe ----

void CustomizeOptionAnimation::DoTransitionAnimation() {
    // A second confirmation does nothing, so the sound and the wipe cannot start twice.
    if (std::exchange(isConfirmed, true)) return;
    // PopIn may be halfway through its scaling or still waiting to draw the outline. It is stopped
    // before the outline is cleared and the scale is put back to 1, or it could undo both.
    StopAllRoutines();
    if (auto outline = CurrentScene().GetNamedSceneObject<OutlinePostProcess>("KitchenOutline"))
        outline->ClearOutlineCanvas();
    Engine::Current().sounds.Play("ui/confirm_customization");
    animator->Play("Null");
    Object().scale = 1;
    newPicture->Object().SetActive(false);
    wipe->isVertical = sparkles->IsVerticalTransition = IsVertical();
    wipe->Object().SetActive(true);
    Project().UpdateController->StartRoutine(Wipe(this));  // it goes on when the kitchen is out of sight
}

// This is static and holds a reference because it runs on the update controller and can outlast
// the animation. After each wait the reference has to be tested again.
Routine CustomizeOptionAnimation::Wipe(Ref<CustomizeOptionAnimation> self) {
    constexpr float lastSparkles = 1.6f;
    const float duration = self->animationDuration;
    // Looks without effects take turns by the item's order, half a duration apart: with a duration
    // of 0.6 seconds, order 0 starts at once, order 1 after 0.3 and order 2 after 0.6. Looks with
    // effects do not wait.
    const float turn = self->look.hasEffects ? 0 : float(self->kitchenItem->TransitionAnimationOrderInSequence);
    if (turn > 0) co_await Seconds(turn * duration / 2);
    if (self) self->BeginWipe();
    co_await CoroutineUtils::NormalisedTimeFunction(duration, [=](float part) {
        if (self) self->ShowWipe(part);
    });
    if (self) self->EndWipe();
    // The item already shows its new picture by now; the object stays so that the last sparkles
    // can fade.
    co_await Seconds(lastSparkles);
    if (self) self->Object().Destroy();
}

void CustomizeOptionAnimation::BeginWipe() {
    // The spawn positions come from the new picture, which is still set although its object is
    // hidden by now.
    sparkles->GenerateValidSpawnPositions(*newPicture->sprite);
    sparkles->Object().SetActive(true);
}

// One value moves both, which keeps the sparkles at the front of the wipe.
void CustomizeOptionAnimation::ShowWipe(float part) { wipe->front = sparkles->TransitionAnimPercentage = part; }

void CustomizeOptionAnimation::EndWipe() {
    wipe->Object().SetActive(false);
    // It passes itself along so that the item can tell whether this is still its current
    // animation.
    if (kitchenItem) kitchenItem->EndedSwapAnimation(*this);
}

void CustomizeOptionAnimation::Describe(Fields& fields) {
    fields("newPicture", newPicture).Required();
    fields("glow", glow).Required();
    fields("wipe", wipe).Required();
    fields("sparkles", sparkles).Required();
    fields("animator", animator).Required();
}
