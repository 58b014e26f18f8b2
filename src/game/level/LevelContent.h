#pragma once
#include "game/playback/BoardPlayback.h"

// The pictures that stand for goals.  A goal that has none shows what it is about as it looks on the board.
struct ObjectiveViewSettings {
    std::map<std::string, std::string> objectiveViews;  // by the name of the goal's view: "StaticBlocker"
    void Describe(Fields& fields) { fields("objectiveViews", objectiveViews); }
};

// What all levels share.
struct LevelContent {
    explicit LevelContent(const BoardContent::ReadFile& readFile);  // throws DataError with every complaint

    std::shared_ptr<const MatchContent> match;
    PlaybackContent playback;
    ObjectiveViewSettings objectiveViewSettings;

    std::map<std::string, std::string> itemPictures;  // of what players own: "Coin"

    // "": there is none.
    std::string PictureOf(const GameObjective& objective) const;
    std::string PictureOf(const std::string& item) const;
};
