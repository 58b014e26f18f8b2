/*
 * Decides what a press of the play button leads to. The first rule that fits wins, so the side map
 * and the end of content come before coming-soon, mini-games and ordinary levels.
 */
#include "PlayChoice.h"

#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

static constexpr int firstLevelWithPopup = 6;  // for players outside tutorial group A

PlayChoice ChooseWhatToPlay(const LevelServices& levels, const HomeServices& home) {
    if (levels.CurrentProgression() == GameProgressionMode::SideMap) return PlayChoice::SideMapLevelPopup;
    if (levels.CurrentProgression() == GameProgressionMode::EndOfContent) {
        auto league = home.League();
        return league && league->needsIntro ? PlayChoice::Nothing : PlayChoice::LevelPopup;
    }
    if (AreMoreLevelsComing(levels, home)) return PlayChoice::ComingSoonPopup;
    if (levels.miniGames && levels.miniGames->AvailableMiniGame()) return PlayChoice::MiniGamePopup;
    // Without tutorials the player counts as in group A and gets the popup at once. Outside the
    // group, reached level 5 starts directly and 6 brings the popup.
    bool isInGroupA = !levels.tutorials || levels.tutorials->IsInGroupA();
    return isInGroupA || levels.player->ReachedLevel() >= firstLevelWithPopup ? PlayChoice::LevelPopup
                                                                              : PlayChoice::Level;
}

bool AreMoreLevelsComing(const LevelServices& levels, const HomeServices& home) {
    auto league = home.League();
    // A league decides alone, whatever the level count. Without one, having reached level 101 of
    // 100 means that more must come first.
    return league ? league->showUnlockSoon : levels.player->ReachedLevel() > levels.levels.GetLevelCount();
}
