#pragma once
#include "base/Base.h"

ENUM(TimeFormatType, CompactMinuteSecond, CompactVariable, LongHourMinuteSecond, LongMinuteSecond, LongVariable,
     MixedVariable, SingleDigit, Rounded);

// The short texts of countdowns, in the player's language: "2d 4h", "12:07".
namespace LocalizationManager {
// LongHourMinuteSecond and LongMinuteSecond have the same letters in all languages.
// Without `daysMaxUnit` the variable formats count less than ten days in hours.  What is over shows as 0.
std::string LocalizeTimeSpan(Duration duration, TimeFormatType format, bool daysMaxUnit = true);
}
