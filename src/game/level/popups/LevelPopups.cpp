/*
 * Chooses title, look and sign-in panel for the popups round a level by what is being played, with
 * the side map taking precedence. The functions read the current services at each call and keep
 * nothing between calls. SampleLevel does hold state: it copies the player's boosts, swaps the
 * level, and puts things back when it is destroyed.
 */
#include "LevelPopups.h"

#include "engine/Widgets.h"
#include "game/level/LevelContent.h"
#include "game/level/hud/LevelSkin.h"

void SetLevelTitle(Label& title, const std::string& key, bool isWon) {
    LevelServices& services = LevelServices::Current();
    if (services.IsPlayingSideMap()) {
        int index = services.sideMap->CurrentLevelIndex();
        // Before a win the index counts from zero, so 4 is shown as stage 5. After a win it has
        // moved on and is itself the stage just won, held between 1 and the level count: with 20
        // levels, 21 gives 20 and 0 gives 1.
        int stage = isWon ? std::max(std::min(index, services.sideMap->LevelCount()), 1) : index + 1;
        return title.LocaliseWithKey("Header[StageNum]", {stage});
    }
    if (auto stage = services.events ? services.events->GetLevelNumber(isWon) : std::nullopt)
        return title.LocaliseWithKey("Header[StageNum]", {*stage});
    title.LocaliseWithKey(key, {std::max(services.levels.LevelIndex(), 1)});
}

void DressForLevel(SceneObject& popup, IDifficultyThemablePopup& theme) {
    LevelServices& services = LevelServices::Current();
    if (services.IsPlayingSideMap())
        services.sideMap->ApplySeasonalAssets(popup);
    else if (services.CurrentProgression() == GameProgressionMode::Standard)
        ApplyDifficultyTheme(theme, services.levels.GetLevelSelectionUI());
}

static constexpr int lastLevelWithoutInvitation = 2;

void DressSignInPanel(Ref<SceneObject> signInPanel) {
    LevelServices& services = LevelServices::Current();
    if (!signInPanel) return;
    if (services.IsPlayingSideMap()) {
        // Inactive skins are included, so parts that are switched on later already have the right
        // look.
        if (auto* look = SideMapLook())
            for (const Ref<LevelSkin>& skin : signInPanel->GetAll<LevelSkin>(/*inactiveToo=*/true)) skin->Apply(*look);
    } else if (services.levels.LevelIndex() <= lastLevelWithoutInvitation) {
        signInPanel->SetActive(false);
    }
}

const SideMapEventComponentProxy* SideMapLook() {
    return LevelServices::Current().IsPlayingSideMap() ? LevelServices::Current().sideMap->ComponentProxy() : nullptr;
}

void RefreshClanIfAny() {
    if (Ref<ISocial> social = LevelServices::Current().social; social && social->HasClanOrJoinRequest())
        social->RefreshCurrentClan();
}

SampleLevel::SampleLevel() {
    // The member initialisers have copied the boosts before this line changes the level. If a
    // debug level is already set, it stays, and the destructor restores nothing.
    if (isNeeded) levels.SetDebugLevelFileName("Match/Data/Levels/Kitchen");
}

SampleLevel::~SampleLevel() {
    if (!isNeeded) return;
    levels.SetMainProgressionLevelFileName();
    levels.SelectedPreGameBoosts = selected;
    levels.AdvertPreGameBoosts = fromAdverts;
    levels.ActiveInfinitePreGameBoosts = infinite;
    levels.PreGameBoostsContext = context;
}

GameObjectiveModel SampleObjectives() {
    LevelServices& services = LevelServices::Current();
    // Must be declared before the level data is read. The objectives are returned by value, so
    // they outlast both the sample and the level.
    const SampleLevel sample;
    Level level(services.Content().match, {.data = services.levels.Data()});  // some goals are counted on its board
    return level.resolver->CurrentResolutionStage().objectives;
}

Task<AdOutcome> WatchAdIfPossible(std::string placement) {
    try {
        co_return co_await MenuServices::Current().ads->TryShowAd(placement);
    } catch (const std::exception&) { LogError(std::current_exception(), "an ad"); }
    // Reached only after an exception; the caller then gets a default AdOutcome instead of an
    // error.
    co_return {};
}
