/*
 * Shows the button locked until at least one set is complete, and makes an unlocked one wobble
 * until the introduction is done. ShowButton reads the isLocked that UpdateState last stored, so
 * the state must be updated first.
 */
#include "KitchenSetsHubButton.h"

#include "engine/Animator.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/KitchenEntryPoints.h"
#include "game/level/LevelServices.h"

// Without a tutorials service the player counts as introduced, so nothing wobbles.
static bool IsIntroduced() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    return !tutorials || tutorials->IsTutorialCompleted(TutorialIdentifiers::KitchenCustomizationHubIntroduction);
}

void KitchenSetsHubButton::UpdateState() {
    isLocked = controller->GetCompletedSetIds().empty();
    lockedView->SetActive(isLocked);
    unlockedView->SetActive(!isLocked);
}

void KitchenSetsHubButton::ShowButton() {
    CustomizeCategoryButton::ShowButton();
    animator->SetBool("Wobble", !isLocked && !IsIntroduced());
}

void KitchenSetsHubButton::OnClick() { OpenKitchenSetsHub(); }
