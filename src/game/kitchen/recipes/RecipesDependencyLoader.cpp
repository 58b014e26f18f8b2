/*
 * Finds the packs for some kinds of recipe, moves them to the front of the downloads and tells how
 * far they are. The look-up runs at construction, at each signal of the catalogue, and again when
 * the state is asked for while the packs are unknown.
 */
#include "RecipesDependencyLoader.h"

#include "game/level/LevelServices.h"

RecipesDependencyLoader::RecipesDependencyLoader(QJContentSystem& content, const std::string& name,
                                                 const std::set<RecipeKind>& kinds)
    : content(content),
      need(name) {
    content.DependencyGenerators.AddRecipes(need, kinds);
    content.ContentCatalogManager.OnCatalogReady.Add(this, &RecipesDependencyLoader::LookUp);
    // The catalogue may be there already, so the first try does not wait for the signal.
    LookUp();
}

// What has failed before is tried again.
void RecipesDependencyLoader::LookUp() {
    packs = need.TryResolve(content.ContentCatalogManager);
    // The test of packs must come first: without them IsContentAvailable would call LookUp again,
    // without end.
    if (!packs || IsContentAvailable()) return;
    content.ContentPriorityProcessor.ClearErrorsOnContentDependency(*packs);
    content.ContentPriorityProcessor.SetPriorityToImmediateForDependency(*packs);
}

ContentAvailabilityState RecipesDependencyLoader::AvailabilityState() {
    if (!packs) LookUp();
    if (!packs) return ContentAvailabilityState::Error;
    // A copy, so that leaving out packs that may come later does not change the dependency itself.
    std::vector<PackDependency> awaited = packs->Packs;
    std::erase_if(awaited, [](const PackDependency& pack) { return pack.MayComeLater; });
    switch (content.ContentAvailabilityManager.CreateAggregateAvailabilityStatus(awaited).State()) {
    case AvailabilityState::Available: return ContentAvailabilityState::Available;
    case AvailabilityState::GatheringInformation:
    case AvailabilityState::Progressing: return ContentAvailabilityState::Progressing;
    default: return ContentAvailabilityState::Error;
    }
}

void RecipesDependencyLoader::OpenContentGate(const std::string& gateName, std::function<void()> onPassed,
                                              std::function<void()> onCancelled) {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    // There may be no tutorials object, hence the test. On this path onPassed runs before the
    // method returns, and onCancelled is dropped.
    if (IsContentAvailable() || (tutorials && tutorials->IsPlaying())) return onPassed();
    content.ContentGatingSystem.TryOpenGate({.Name = gateName,
                                             .Needs = need,
                                             .OnPassed = std::move(onPassed),
                                             .OnCancelled = std::move(onCancelled),
                                             .UIParameters = "BlockingRecipes"});
}
