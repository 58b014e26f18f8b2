#pragma once
#include "Reading.h"

// What else does not belong into the texts of players.  Each finds the parts of a folded text.
std::vector<TextSpan> FindDomainNames(const std::string& folded);
std::vector<TextSpan> FindPhoneNumbers(const std::string& folded);

// These need the text as it was written.
std::vector<TextSpan> FindShouting(std::string_view text);
std::vector<TextSpan> FindPunctuation(std::string_view text);
