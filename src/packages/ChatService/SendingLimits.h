#pragma once
#include "ChatSettingsDataModel.h"

// Keeps a player from flooding the chat.  Two texts count as the same when they differ only in case and in what
// surrounds them.
class SendingLimits {
public:
    bool IsPerMinuteReached(const ChatSettingsData& settings, DateTime now) const;
    bool IsSameTextReached(const ChatSettingsData& settings, DateTime now, const std::string& text) const;
    void Add(DateTime time, const std::string& text) { texts.push_back({time, Normalised(text)}); }

private:
    struct Text {
        DateTime time;
        std::string text;
    };
    static std::string Normalised(const std::string& text);
    std::vector<Text> texts;
};
