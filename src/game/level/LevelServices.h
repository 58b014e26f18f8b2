#pragma once
#include "LevelConfigurationDataProvider.h"
#include "MatchGameRefs.h"
#include "PlayOnFeatureController.h"
#include "game/economy/rewards/ILevelRewards.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/services/AutobotMode.h"
#include "game/level/services/IFirstTimeUser.h"
#include "game/level/services/ILiveEvents.h"
#include "game/level/services/IMiniGames.h"
#include "game/level/services/IOfferPanels.h"
#include "game/level/services/IPlayOnMessages.h"
#include "game/level/services/IRateUs.h"
#include "game/level/services/IRecipeEvent.h"
#include "game/level/services/ISideMapEvent.h"
#include "game/level/services/ISocial.h"
#include "game/level/services/ITutorials.h"
#include "game/level/services/PromotionAfterLevel.h"
#include "game/menu/MenuServices.h"
#include "game/records/GameProgressionMode.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

struct LevelContent;
struct MatchContent;
class OtaLevelFileOverrideProvider;

// What a level needs from the rest of the game, on top of what its top menu needs.  The interfaces are in services/,
// and the start-up fills the slots.  Only `player`, `inventory` and `lives` are required.
struct LevelServices : MenuServices {
    static LevelServices& Current();  // of the running game

    LevelServices(LevelLibrary library, LevelConfigurationDataProvider::ReadText readText,
                  GlobalRemoteSettingsProvider& remoteSettings);
    ~LevelServices() override;

    Ref<ILevelRewards> rewards;

    Ref<MetaGameHandler> metaGame;
    Ref<ILiveEvents> events;
    Ref<IRecipeEvent> recipeEvent;
    Ref<ISideMapEvent> sideMap;
    Ref<IMiniGames> miniGames;
    Ref<IFirstTimeUser> firstTimeUser;
    Ref<ITutorials> tutorials;
    Ref<ISocial> social;
    Ref<IRateUs> rateUs;
    AutobotMode autobot = AutobotMode::Off;
    // The last sound of the mascot in levels, and the last of all PlayAudio: neither comes twice in a row, in the next
    // scene either.
    std::string lastWordsOfMascot, lastSoundOfPlayAudio;
    // The icon that pops up over a new special that the daily event collects; empty for any other one.
    std::function<Ref<SceneObject>(const std::string& special, SceneObject& parent)> createCollectedIcon;

    Ref<IOfferPanels> offerPanels;
    Ref<IPlayOnMessages> playOnMessages;
    Ref<PromotionAfterLevel> crossPromo;

    Ref<OtaLevelFileOverrideProvider> levelOverrides;
    GlobalRemoteSettingsProvider& remoteSettings;
    LevelConfigurationDataProvider levels;
    PlayOnFeatureController playOns;
    MatchGameRefs matchGame;

    // The rules, looks and settings of all levels: read when first asked for.
    // An update of the settings reaches them between levels, never during one.
    const LevelContent& Content();
    void TakeUpdatedSettings();  // a level is about to begin
    void DropCachedContent();    // all but the rules, unless a level or a popup may be using it

    // ---- Questions that have an answer even if the slot is empty ----
    GameProgressionMode CurrentProgression() const;
    bool IsPlayingSideMap() const { return sideMap && sideMap->IsActive() && sideMap->IsPlayingSideMap(); }
    bool IsPlayingMiniGame() const { return miniGames && miniGames->PlayingMiniGame(); }
    bool HasInfiniteLives() const { return lives->GetLivesState() == PlayerLivesMode::Infinite; }

private:
    const LevelConfigurationDataProvider::ReadText readText;
    std::unique_ptr<LevelContent> content;
    std::shared_ptr<const MatchContent> rules;  // of the content that was dropped
    bool haveSettingsChanged = false;
};
