/*
 * Creates the shared level content on first use and controls when it may change. A settings update
 * only sets a flag; the content takes the settings over when it is next asked for outside a level,
 * or when TakeUpdatedSettings is called. Dropping the content keeps its rules for the next one.
 */
#include "LevelServices.h"

#include "LevelContent.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

LevelServices::LevelServices(LevelLibrary library, LevelConfigurationDataProvider::ReadText readText,
                             GlobalRemoteSettingsProvider& remoteSettings)
    : remoteSettings(remoteSettings),
      levels(std::move(library), readText, remoteSettings),
      playOns(remoteSettings, [this] { return IsAdAvailable(AdPlacements::PlayOn); }),
      readText(std::move(readText)) {
    remoteSettings.OnRemoteSettingsUpdated.Add(this, [this] { haveSettingsChanged = true; });
}

LevelServices::~LevelServices() = default;

const LevelContent& LevelServices::Content() {
    if (!content) content = std::make_unique<LevelContent>(readText, remoteSettings, rules);
    // Checked at every request, but not while a level is running, whose rules must not change
    // midway.
    if (!matchGame.MatchGameSceneController) TakeUpdatedSettings();
    return *content;
}

void LevelServices::TakeUpdatedSettings() {
    // The flag is cleared only if there is content to renew; otherwise the update stays pending.
    if (!content || !std::exchange(haveSettingsChanged, false)) return;
    content->TakeSettings(readText, remoteSettings);
}

void LevelServices::DropCachedContent() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    if (!content || matchGame.MatchGameSceneController || (popups && popups->HasPopupQueued())) return;
    // Must come before the reset, which destroys the content that holds them.
    rules = content->match;  // others hold references to them
    content.reset();
}

GameProgressionMode LevelServices::CurrentProgression() const {
    return metaGame ? metaGame->CurrentProgression() : GameProgressionMode::Standard;
}

LevelServices& LevelServices::Current() { return *Project().LevelServices; }
