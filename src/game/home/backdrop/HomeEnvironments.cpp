/*
 * Chooses the home page's backdrop and swaps its two layers. InitializeEnvironment() picks a type
 * from the player's progress and league, and SwitchEnvironment() takes the old layers away, loads
 * the new ones if they aren't kept in `loadedEnvironments`, and shows them. The default kitchen
 * also hands its buttons to the furnishing mode.
 */
#include "HomeEnvironments.h"

#include "game/framework/Refs.h"
#include "game/framework/quality/QualityController.h"
#include "game/menu/HomeServices.h"

void HomeEnvironments::InitializeEnvironment() {
    using enum HomeScreenEnvironmentEnum;
    HomeServices& services = HomeServices::Current();
    auto league = services.League();
    // Relies on the order of the FTUEState values. A new player gets the first-hour backdrop even
    // if a league is running.
    bool isNewPlayer = services.RefreshFTUEState() <= FTUEState::eSeenProfilePopup;
    bool isInLeague = league && league->isActive && league->isVisible && !league->needsIntro;
    SwitchEnvironment(isNewPlayer ? eFTUE : isInLeague ? eEndOfContent : eDefault);
}

void HomeEnvironments::SwitchEnvironment(HomeScreenEnvironmentEnum type) {
    // The default must therefore be in the map, as at() throws for a key that is missing.
    if (!environmentProvider.contains(type)) type = HomeScreenEnvironmentEnum::eDefault;
    // Leave() goes by `currentlyLoadedType`, so it has to run before that changes. On the first
    // call nothing is loaded and it returns at once.
    Leave();
    currentlyLoadedType = type;
    if (!loadedEnvironments.contains(type)) loadedEnvironments[type] = Load(environmentProvider.at(type));
    for (auto& layer : loadedEnvironments[type]) {
        layer->Object().SetActive(true);
        layer->Object().SetSiblingIndex(0);
    }
    Ref<IFurnishingMode> furnishing = HomeServices::Current().furnishing;
    if (type != HomeScreenEnvironmentEnum::eDefault || !furnishing) return;
    // Cleared once before the loop, because both layers add their buttons to the same collection.
    furnishing->ResetCategoryButtonsCollection();
    for (auto& layer : loadedEnvironments[type]) layer->RegisterButtons(*furnishing);
    furnishing->RegisterHubButton();
}

void HomeEnvironments::Leave() {
    auto current = loadedEnvironments.find(currentlyLoadedType);
    if (current == loadedEnvironments.end()) return;
    bool isKept = currentlyLoadedType == HomeScreenEnvironmentEnum::eFTUE  // its script still refers to it
                  || Project().QualityController->CurrentSettings().shouldKeepAssetsCached;
    for (auto& layer : current->second) isKept ? layer->Object().SetActive(false) : layer->Object().Destroy();
    // Without this the map would still claim to have the destroyed layers, and SwitchEnvironment()
    // would not load them again.
    if (!isKept) loadedEnvironments.erase(current);
}

HomeEnvironments::Layers HomeEnvironments::Load(const HomeScreenEnvironment& environment) {
    Layers layers = {environment.backPrefab.Create(*backgroundEnvironmentRoot),
                     environment.frontPrefab.Create(*frontEnvironmentRoot)};
    // Init() runs after both layers have been created, and not again when a kept layer is shown
    // once more.
    for (auto& layer : layers) layer->Init();
    return layers;
}

void HomeEnvironments::HomeScreenEnvironment::Describe(Fields& fields) {
    fields("backPrefab", backPrefab);
    fields("frontPrefab", frontPrefab);
}

void HomeEnvironments::Describe(Fields& fields) {
    fields("environmentProvider", environmentProvider).Required();
    fields("backgroundEnvironmentRoot", backgroundEnvironmentRoot).Required();
    fields("frontEnvironmentRoot", frontEnvironmentRoot).Required();
}
