/*
 * Decides whether a back press has something to leave on the home screen, and leaves it through an
 * interface that a component of the same object implements. Each Execute relies on a CanExecute
 * that has just returned true, for it looks the component up again without testing it.
 */
#include "EscapeActions.h"

#include "game/framework/Refs.h"

bool KitchenCustomizationEscapeAction::CanExecute() const {
    auto mode = Object().Get<ICustomizationMode>();
    return mode && mode->IsCustomizing();
}

void KitchenCustomizationEscapeAction::Execute() { Object().Get<ICustomizationMode>()->OnEscapePressed(); }

bool SideMapHomeTabControllerEscapeAction::CanExecute() const {
    auto sideMap = Object().Get<ISideMapHomeTab>();
    return sideMap && sideMap->IsShown();
}

void SideMapHomeTabControllerEscapeAction::Execute() { Object().Get<ISideMapHomeTab>()->OnEscapePressed(); }

bool TabMenuEscapeAction::CanExecute() const {
    auto menu = Object().Get<ITabMenu>();
    return menu && !menu->ScrollActive() && menu->TabIndex() != menu->DefaultTabIndex();
}

void TabMenuEscapeAction::Execute() {
    auto menu = Object().Get<ITabMenu>();
    menu->AutoScrollToTab(menu->DefaultTabIndex(), false, 0.85f, false);
}

// Registers the project's controller instead of itself, so the controller's own priority decides
// its turn.
void QuitGameEscapeAction::Enabled() {
    if (auto quit = Project().QuitGameController) EscapeSystem::Instance().Register(quit);
}

void QuitGameEscapeAction::Disabled() {
    if (auto quit = Project().QuitGameController) EscapeSystem::Instance().Remove(quit);
}
