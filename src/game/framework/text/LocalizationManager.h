#pragma once
#include "base/Base.h"

ENUM(TimeFormatType, CompactMinuteSecond, CompactVariable, LongHourMinuteSecond, LongMinuteSecond, LongVariable,
     MixedVariable, SingleDigit, Rounded);

// Localised texts for countdowns: "2d 4h", "12:07".
namespace LocalizationManager {
// LongHourMinuteSecond and LongMinuteSecond have the same letters in all languages.
// Without `daysMaxUnit` the variable formats show less than ten days in hours.  A negative time shows as 0.
std::string LocalizeTimeSpan(Duration duration, TimeFormatType format, bool daysMaxUnit = true);
}
