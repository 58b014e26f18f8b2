/*
 * Hands a back press to the first registered action that can use it. The actions lie in a map
 * keyed by priority, which Update walks from the lowest number upwards, once CanTriggerEscape has
 * found no open list, focused text field or blocking tutorial. EscapeAction components enter and
 * leave the map as they are enabled and disabled.
 */
#include "EscapeSystem.h"

#include "PopupManager.h"
#include "engine/Dropdown.h"
#include "engine/Engine.h"
#include "engine/TextEntry.h"
#include "game/framework/Refs.h"
#include "game/framework/TutorialIdentifiers.h"

static const std::set<std::string> tutorialExceptions = {TutorialIdentifiers::WinStreakAutoOpen,
                                                         TutorialIdentifiers::FirstLevelFinger,
                                                         TutorialIdentifiers::NameAndPortrait};

EscapeSystem& EscapeSystem::Instance() {
    auto& instance = Project().EscapeSystem;
    if (!instance) instance = &SceneObject::Create("EscapeSystem.Instance").Add<EscapeSystem>();
    return *instance;
}

void EscapeSystem::Register(Ref<IEscapeAction> action) {
    // A new key, or one whose action has been destroyed, gives an empty Ref, which the newcomer
    // may fill.
    Ref<IEscapeAction>& place = actions[action->Priority()];
    if (!place) place = action;
}

// Compares actions, not priorities, so that one whose registration was refused does not evict the
// holder of its number.
void EscapeSystem::Remove(Ref<IEscapeAction> action) {
    std::erase_if(actions, [&](auto& entry) { return entry.second == action; });
}

bool EscapeSystem::CanTriggerEscape() const {
    if (!playingTutorial || DropdownList::IsAnyOpen() || TextEntry::IsAnyFocused()) return false;
    std::string tutorial = playingTutorial();
    return tutorial.empty() || tutorialExceptions.contains(tutorial);
}

void EscapeSystem::Update(float) {
    if (!std::ranges::count(Engine::Current().input.keys, Key::Back) || !CanTriggerEscape()) return;
    // The walk ends with the action that runs, so Execute may change the map.
    for (auto& [priority, action] : actions)
        if (action && action->CanExecute()) return action->Execute();
}

void PopupEscapeAction::Created() { popupManager = Object().Get<PopupManager>(); }

bool PopupEscapeAction::CanExecute() const {
    return popupManager && popupManager->CurrentPopup() && popupManager->CurrentPopup()->IsEscapable;
}

void PopupEscapeAction::Execute() { popupManager->CurrentPopup()->Escape(); }

void GenericEscapeEventBehaviour::Describe(Fields& fields) {
    fields("Priority", priority);
    fields("OnExecuteEvent", OnExecuteEvent);
}
