#pragma once
#include "game/framework/assets/DiskAssets.h"

// A member of an event's view, and what it stands for.  Each type of event has a table of them, which serves the game,
// the screens (EventSkin) and the check of the calendar alike.
struct EventKey {
    enum Kind {
        Text,     // the id of a text that comes with the event
        Picture,  // the id of a downloaded picture
        Folder,   // the id of a downloaded archive of pictures, which replace those of the event's screens
        Data,     // the id of a downloaded JSON document
        Name,     // of something that the game has, such as a hamper
        Address,  // of a page, for the player's browser
        Number,
        Switch
    };
    std::string_view name;
    Kind kind;
    SpriteBorder border = {};  // of a picture that is stretched
    bool isOptional = false;
};
using EventKeys = std::span<const EventKey>;
