/*
 * Shows the button that switches the kitchen's customization mode, with a count of new options.
 * Update polls the kitchen in every frame and hides the view whenever one of the conditions fails.
 * A press goes through IsHeldBack, which weighs the playing tutorial, the timed block, the home
 * page and the unlock level, before the mode is entered or left.
 */
#include "CustomizationModeButton.h"

#include "engine/Widgets.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

// The kitchen is looked up once; if there is none at this moment, the button stays hidden.
void CustomizationModeButton::Created() { kitchen = KitchenCustomizationController::Find(); }

void CustomizationModeButton::Update(float) {
    bool isShown = kitchen && kitchen->mode && kitchen->HasReachedUnlockLevel() && kitchen->CanCustomizeKitchen();
    view->SetActive(isShown);
    // While the kitchen is being furnished, the badge and the effects keep what they showed last.
    if (!isShown || HomeServices::Current().IsFurnishing()) return;
    int newOptions = kitchen->GetNumberOfNewOptions();
    newOptionsBadge->SetActive(newOptions > 0);
    newOptionsLabel->text = std::to_string(newOptions);
    for (auto& effect : {lightBeams, sparkles}) effect->SetActive(newOptions > 0);
}

// Only its own tutorials let the player press it.
bool CustomizationModeButton::IsHeldBack() const {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    const std::string lesson = tutorials ? tutorials->PlayingTutorial() : "";
    // An empty name means that no tutorial is playing, which does not hold the button back.
    const bool isTaught = lesson.empty() || lesson == TutorialIdentifiers::KitchenCustomizationTutorial
                          || lesson == TutorialIdentifiers::KitchenCustomizationTutorialGroupB;
    return !isTaught || !block.IsEnded() || !HomeServices::Current().TakesPresses()
           || !kitchen->HasReachedUnlockLevel();
}

void CustomizationModeButton::OnCustomizationButtonPressed() {
    if (IsHeldBack()) return;
    kitchen->mode->EnterExitCustomizationMode(IKitchenMode::CentreTab, "Button Pressed",
                                              /*calledFromExitButton=*/false);
}

void CustomizationModeButton::StartBlock(float duration) {
    // A new block replaces the old one, even when it is shorter: with 5 seconds begun, a call for
    // 1 second after 2 seconds frees the button at second 3.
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
