/*
 * Holds the pointer through which free functions reach the registries of the running game;
 * GameRefs sets it when constructed and clears it when destroyed.
 */
#include "Refs.h"

static GameRefs* current = nullptr;

GameRefs::GameRefs() { current = this; }
GameRefs::~GameRefs() { current = nullptr; }

static GameRefs& Current() {
    if (!current) throw NullReference("no game is running");
    return *current;
}

ProjectRefs& Project() { return Current().project; }
CurrentSceneRefs& CurrentScene() { return Current().scene; }
MainMenuRefs& MainMenu() { return Current().mainMenu; }

Ref<SceneObject> CurrentSceneRefs::GetNamedSceneObject(const std::string& name) const {
    auto found = NamedSceneObjects.find(name);
    return found == NamedSceneObjects.end() ? nullptr : found->second;
}

// Erases the entry only if it still points to this object, as a later one may have taken the name.
void CurrentSceneRefInjector::Destroyed() {
    auto found = CurrentScene().NamedSceneObjects.find(refName);
    if (found != CurrentScene().NamedSceneObjects.end() && found->second == Ref(&Object()))
        CurrentScene().NamedSceneObjects.erase(found);
}
