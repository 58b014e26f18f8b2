#pragma once
#include "base/TextFormat.h"

class Resources;

using TextTable = std::unordered_map<std::string, std::string>;  // words by key

// A language of the game.  Its code names the files of its words.
struct LanguageDefinition {
    std::string LanguageCode;  // "pt_BR"
    NumberFormat numbers;

    std::string ServerCode() const { return LanguageCode == "pt_BR" ? "pt" : LanguageCode; }
    std::string TextPath() const { return "Database/mtf_" + LanguageCode; }
    std::string TimePath() const { return "Database/TimeLocalisation/mtf_time_" + LanguageCode; }
    bool operator==(const LanguageDefinition& other) const { return LanguageCode == other.LanguageCode; }

    // Empty when it can't be read, and the log says why.
    static TextTable LoadStrings(const Resources& resources, const std::string& path);
};

// The languages that ship: those that have both their files, and English.
class BuiltInLanguagesProvider {
public:
    // English writes its numbers as they are written in the player's country.
    explicit BuiltInLanguagesProvider(const Resources& resources, const std::vector<std::string>& deviceLocales = {});

    const std::vector<LanguageDefinition>& AllLanguages() const { return languages; }
    const LanguageDefinition& BaseLanguage() const { return languages.front(); }  // English
    const LanguageDefinition* GetLanguageWithCode(const std::string& code) const;

    // For a device whose player prefers these, the first one most: "de-AT", "zh-Hant-TW".
    const LanguageDefinition& GetRecommendedLanguage(const std::vector<std::string>& deviceLocales) const;

private:
    const LanguageDefinition* Recommend(const std::string& deviceLocale) const;
    std::vector<LanguageDefinition> languages;
};
