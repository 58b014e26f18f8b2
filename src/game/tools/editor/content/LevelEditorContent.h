#pragma once
#include "EntityLayersData.h"
#include "EntityLibraryData.h"
#include "LevelEditorSettings.h"
#include "game/playback/BoardPlayback.h"

// All data that the editor works with.  It is read once and never changes.
struct LevelEditorContent {
    // Throws DataError, which names the file.
    LevelEditorContent(const BoardContent::ReadFile& readFile, std::shared_ptr<const MatchContent> match);

    std::shared_ptr<const MatchContent> match;
    LevelEditorSettings settings;
    EntityLayersData layers;
    EntityLibraryData library;
    PlaybackContent playback;  // with the settings' views in place of the game's

    // Names the kinds of entities that can be placed and that the layers or the palette lack, and what they name in
    // vain.
    std::vector<std::string> Check() const;
};
