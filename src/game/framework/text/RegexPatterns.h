#pragma once
#include "base/Base.h"

namespace RegexPatterns {
bool MatchesEmailRegex(const std::string& text);  // it looks like an e-mail address
}
