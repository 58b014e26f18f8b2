#pragma once
#include "base/Base.h"

#include <fstream>

// The text of a whole save in tests/game/save/data.  The files have a line for each entry; a real save is one line.
inline std::string SampleSave(const std::string& name) {
    std::ifstream file("tests/game/save/data/" + name + ".json");
    if (!file) throw std::runtime_error("there is no sample save " + name);
    std::string text;
    for (std::string line; std::getline(file, line);) text += line;
    return text;
}
