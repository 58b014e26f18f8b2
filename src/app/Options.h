#pragma once
#include "base/Base.h"

// The command line.
struct Options {
    // Throws std::invalid_argument, which names what is wrong.  Players have none of the options for testers.
    Options(std::span<char*> words, bool isForPlayers);
    static std::string Help(bool isForPlayers);

    bool HasWindow() const { return png.empty() && !asText && !check && !capturesPopups && !balances; }
    // The only kind that uses the player's files.
    bool IsRealGame() const { return HasWindow() && show.empty() && save.empty() && !editor; }

    std::string show, level, save, png, language, link, event;
    std::vector<std::string> balanceArguments;
    std::optional<std::string> editor;  // its level file; empty for a new level
    float after = 1;
    int width = 1080, height = 1920;
    bool asText = false, check = false, capturesPopups = false, balances = false, help = false;
};
