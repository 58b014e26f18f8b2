/*
 * Answers with the mode by rank: the side map goes before the end-of-content event, and standard
 * play is what remains. Nothing is stored, so each call reads the level services anew.
 */
#pragma once
#include "game/hub/IMetaGameFeature.h"
#include "game/level/LevelServices.h"

// Tells in which mode the next level is played.
class GameModeController : public IMetaGameFeature, public IGameModeProvider {
public:
    explicit GameModeController(const LevelServices& level) : level(level) {}

    GameProgressionMode CurrentProgression() const override {
        if (level.IsPlayingSideMap()) return GameProgressionMode::SideMap;
        // There may be no events at all, which counts as no league.
        const bool isLeagueOn = level.events && level.events->EndOfContentEvent();
        return isLeagueOn ? GameProgressionMode::EndOfContent : GameProgressionMode::Standard;
    }

private:
    const LevelServices& level;
};
