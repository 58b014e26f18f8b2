#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

class KitchenPicture;

// A set in the list: behind a padlock, under way, or ready to dress the kitchen.
class KitchenSetHubItemView : public Component {
public:
    // The tasks are those of the current set, if they unlock this theme.
    void Setup(const KitchenCustomizationThemeSO& theme, const std::optional<CompletionValues>& tasksUnderWay);
    const std::string& ThemeName() const { return theme->ThemeId; }
    bool IsLocked() const { return setMode == SetHubItemMode::eLocked; }
    void RelockSetVisualsIfRequired();  // shows a set under way as locked

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    enum class SetHubItemMode { eLocked, eInProgress, eUnlocked };

    void UpdateVisuals();
    void OnSeeProgressButtonPressed();
    void OnApplyButtonPressed();
    void OnLockedInteraction() { padlockAnimator->Play("SinglePadlock_InvalidPress"); }

    Ref<KitchenCustomizationController> kitchen;
    const KitchenCustomizationThemeSO* theme = nullptr;
    SetHubItemMode setMode = SetHubItemMode::eLocked;

    Ref<SceneObject> lockedView, inProgressView, unlockedView, newLabel;
    Ref<Label> title, progressPercentage;
    Ref<KitchenPicture> setImage;
    Ref<Image> progressBar;
    Ref<Animator> padlockAnimator;
};
