#pragma once
#include "Languages.h"

// Durations in words: "2 days 3 h 4 min".  Countdowns of the game have their own, shorter texts.
class TimeLocalisationManager {
public:
    enum class TimeFormatType {
        Default,  // as LongVariable
        CompactMinuteSecond,
        CompactVariable,
        LongHourMinuteSecond,
        LongMinuteSecond,
        LongVariable,
        ShortVariable,
        Custom  // as CustomTimeSpanDel writes it
    };
    std::function<std::string(Duration)> CustomTimeSpanDel;

    void LoadAssets(const Resources& resources, const LanguageDefinition& language);
    std::string LocaliseTimeSpan(Duration duration, TimeFormatType format = TimeFormatType::Default) const;

private:
    std::string FormatKey(const std::string& key, const TextParameters& parameters) const;
    TextTable strings;
};
