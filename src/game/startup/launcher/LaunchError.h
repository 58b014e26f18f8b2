#pragma once
#include "base/Base.h"

// What the launch error screen says and offers.  It is readable also when no localised texts could be loaded.
struct LaunchError {
    LaunchError(int code, const std::string& version, const std::string& playerId, std::string supportURL,
                bool isDiskFull = false);

    std::string title = "Something went wrong", message;
    std::string contactSupport = "Contact support", closeGame = "Close the game";
    std::string copyString;  // for the clipboard
    std::string supportURL;  // in the player's language, where the support pages have it
};
