#pragma once
#include "game/content/QJContentSystem.h"

ENUM(ContentAvailabilityState, NotProgressing, Progressing, Available, Error);

// The packs with the pictures of some recipes, for whoever is about to show them.
class RecipesDependencyLoader : public Tracked {
public:
    // They are downloaded before all else.
    RecipesDependencyLoader(QJContentSystem& content, const std::string& name, const std::set<RecipeKind>& kinds);

    ContentAvailabilityState AvailabilityState();
    bool IsContentAvailable() { return AvailabilityState() == ContentAvailabilityState::Available; }
    // Waits for them before the player's eyes; where they are there, or a tutorial leads on, it passes at once.
    void OpenContentGate(const std::string& gateName, std::function<void()> onPassed,
                         std::function<void()> onCancelled);

private:
    void LookUp();
    QJContentSystem& content;
    VirtualContentDependency need;
    std::optional<ContentDependency> packs;  // none until the catalogue has come
};
