#pragma once
#include "LevelConfigurationDataProvider.h"
#include "MatchGameRefs.h"
#include "PlayOnFeatureController.h"
#include "game/level/services/Features.h"
#include "game/level/services/LevelRemoteSettings.h"
#include "game/level/services/Selling.h"

class IGiftInbox;
class IHomeScreen;
class IKitchenCash;
class ILevelSelectListener;
class ISideMapTickets;
struct ILevelEarnings;
struct LevelContent;
class OtaLevelFileOverrideProvider;

// What a level asks of the rest of the game, in its own words: the interfaces stand in services/.  Startup fills the
// slots; only the first three must be there.
struct LevelServices : Tracked {
    LevelServices(LevelLibrary library, LevelRemoteSettings::ReadText readText);
    ~LevelServices() override;

    Ref<IPlayerInventory> inventory;
    Ref<IPlayerLivesController> lives;
    Ref<ILevelProgress> progress;
    Ref<ILevelRewards> rewards;

    Ref<IMetaGame> metaGame;
    Ref<ILiveEvents> events;
    Ref<ILevelEarnings> earnings;
    Ref<IRecipeEvent> recipeEvent;
    Ref<ISideMapEvent> sideMap;
    Ref<IMiniGames> miniGames;
    Ref<IFirstTimeUser> firstTimeUser;
    Ref<ITutorials> tutorials;
    Ref<ISocial> social;
    AutobotMode autobot = AutobotMode::Off;

    Ref<IHomeScreen> homeScreen;  // while it is shown
    Ref<IGiftInbox> gifts;
    Ref<IKitchenCash> kitchenCash;
    Ref<ISideMapTickets> sideMapTickets;
    Ref<ILevelSelectListener> dialogueConditions;

    Ref<IAdsFlow> ads;
    Ref<IShop> shop;
    Ref<IPlayOnMessages> playOnMessages;
    Ref<CrossPromo> crossPromo;

    Ref<OtaLevelFileOverrideProvider> levelOverrides;
    LevelRemoteSettings remoteSettings;
    LevelConfigurationDataProvider levels;
    PlayOnFeatureController playOns;
    MatchGameRefs matchGame;

    // The rules, looks and settings of all levels: read when first asked for.
    const LevelContent& Content();

    // ---- Answers that hold whether the one who is asked is there or not ----
    GameProgressionMode CurrentProgression() const;
    bool IsPlayingSideMap() const { return sideMap && sideMap->IsActive() && sideMap->IsPlayingSideMap(); }
    bool IsPlayingMiniGame() const { return miniGames && miniGames->PlayingMiniGame(); }
    bool HasInfiniteLives() const { return lives->GetLivesState() == PlayerLivesMode::Infinite; }
    bool IsAdAvailable(const std::string& placement) const { return ads && ads->IsAdAvailableForPlacement(placement); }
    bool RequestAdIfAvailable(const std::string& placement, const std::string& context = "") const;
    void OpenShop(const std::string& openingContext, const std::string& contextPrefix) const;

private:
    const LevelRemoteSettings::ReadText readText;
    std::unique_ptr<const LevelContent> content;
};

LevelServices& Services();  // those of this game
