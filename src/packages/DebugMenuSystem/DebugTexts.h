#pragma once
#include "base/Base.h"

// How the debug pages write what several of them show.
namespace DebugTexts {
std::string Time(DateTime time);  // "2026-03-14 09:26:53"

// On several lines, without the members that are null, 0 or false.
std::string Shown(const Json& json);

// The beginning of a text, and how much is left out: laying out a whole large file would stall the game.
std::string Shortened(const std::string& text);
}
