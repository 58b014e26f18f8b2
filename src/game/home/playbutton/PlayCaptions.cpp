/*
 * Picks a caption by falling through the modes in order of precedence: side map, mini-game, league
 * stage, more levels coming, plain level. BeforeWin looks back one step, so that the button has
 * something to roll on from. Captions are plain values, and comparing two of them tells the button
 * whether anything changes.
 */
#include "PlayCaptions.h"

#include "game/home/PlayChoice.h"
#include "game/menu/HomeServices.h"
#include "game/retention/minigames/MiniGamesSettingsModel.h"
#include "game/save/models/economy/MetaProgressModel.h"

PlayCaptions::Caption PlayCaptions::Now() const {
    if (services.IsPlayingSideMap()) {
        // Index 3 reads as stage 4. With 10 levels, index 10 is held at 10, and a map without
        // levels gives 1.
        int level = std::min(services.sideMap->CurrentLevelIndex() + 1, services.sideMap->LevelCount());
        return {"Header[StageNum]", std::max(level, 1)};
    }
    if (AvailableMiniGameProgress()) return {MiniGameKey()};
    auto league = home.League();
    if (league && league->stage) return {"Header[StageNum]", league->stage};
    if (AreMoreLevelsComing(services, home)) return {unlockKey};
    return OfLevel(services.levels.LevelIndex());
}

PlayCaptions::Caption PlayCaptions::BeforeWin() const {
    const MiniGameProgressModel* miniGame = AvailableMiniGameProgress();
    if (services.IsPlayingSideMap() || (miniGame && miniGame->PlayButtonSeen)) return Now();
    auto league = home.League();
    if (league && league->stage && league->stageBeforeWin) return {"Header[StageNum]", league->stageBeforeWin};

    // LevelRewardProgression is the level of the previous visit until the gift's step updates it, and 0 at first.
    int previous = std::max(services.player->Model<MetaProgressModel>()->LevelRewardProgression, 1);
    // A stored 4 with level 5 reached gives caption 4, which then rolls on to 5. A new player's 0
    // is raised to 1, so with level 1 reached nothing counts as won.
    bool hasWon = previous < services.player->ReachedLevel() && previous <= services.levels.GetLevelCount();
    if (hasWon && !(league && league->showUnlockSoon)) return OfLevel(previous);
    // A mini-game whose button has not been seen leaves the level up, for ChangeToMiniGame to
    // replace.
    return miniGame ? OfLevel(services.levels.LevelIndex()) : Now();
}

MiniGameProgressModel* PlayCaptions::AvailableMiniGameProgress() const {
    auto miniGame = services.miniGames ? services.miniGames->AvailableMiniGame() : std::nullopt;
    // Points into the player's model, so a caller's write to PlayButtonSeen lands there.
    return miniGame ? &services.player->Model<MiniGamesProgressModel>()->GetOrCreate(miniGame->LevelId) : nullptr;
}

PlayCaptions::Caption PlayCaptions::OfLevel(int level) const {
    return {levelKey, level, services.levels.GetLevelSelectionUIForLevelIndex(level)};
}

std::string PlayCaptions::MiniGameKey() const {
    auto settings = services.remoteSettings.GetDataModelCopy<MiniGamesSettingsModel>();
    if (!settings.HomeScreenPlayButtonLoc.empty()) return settings.HomeScreenPlayButtonLoc;
    LogOnce(LogLevel::Error, "Mini-game play button localisation key was null or empty");
    return "Rirazo Zizu";
}
