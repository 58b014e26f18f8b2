#include "CustomizationModeButton.h"

#include "engine/Widgets.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/tutorial/TutorialIdentifiers.h"

void CustomizationModeButton::Created() { kitchen = KitchenCustomizationController::Find(); }

void CustomizationModeButton::Update(float) {
    bool isShown = kitchen && kitchen->mode && kitchen->HasReachedUnlockLevel() && kitchen->CanCustomizeKitchen();
    view->SetActive(isShown);
    if (!isShown || HomeServices::Current().IsFurnishing()) return;
    if (auto tutorials = LevelServices::Current().tutorials)
        forceSparkles |= tutorials->PlayingTutorial() == "KitchenCustomizationIntroduction";
    int newOptions = kitchen->GetNumberOfNewOptions();
    newOptionsBadge->SetActive(newOptions > 0);
    newOptionsLabel->text = std::to_string(newOptions);
    for (auto& effect : {lightBeams, sparkles}) effect->SetActive(newOptions > 0 || forceSparkles);
}

// Only its own tutorials let the player press it.
bool CustomizationModeButton::IsHeldBack() const {
    auto home = HomeServices::Current().screen;
    if (!block.IsEnded() || !home || !kitchen->HasReachedUnlockLevel()) return true;
    return home->Pager().IsBusyExcludingSpecificTutorial(TutorialIdentifiers::KitchenCustomizationTutorial)
           && home->Pager().IsBusyExcludingSpecificTutorial(TutorialIdentifiers::KitchenCustomizationTutorialGroupB);
}

void CustomizationModeButton::OnCustomizationButtonPressed() {
    if (IsHeldBack()) return;
    forceSparkles = false;
    kitchen->mode->EnterExitCustomizationMode(IKitchenMode::CentreTab, "Button Pressed",
                                              /*calledFromExitButton=*/false);
}

void CustomizationModeButton::StartBlock(float duration) {
    block.Stop();
    if (IsActive()) block = StartRoutine(Seconds(duration));
}

void CustomizationModeButton::Describe(Fields& fields) {
    fields("view", view).Required();
    fields("newOptionsBadge", newOptionsBadge).Required();
    fields("newOptionsLabel", newOptionsLabel).Required();
    fields("lightBeams", lightBeams).Required();
    fields("sparkles", sparkles).Required();
    fields.Operation("OnCustomizationButtonPressed", &CustomizationModeButton::OnCustomizationButtonPressed);
}
