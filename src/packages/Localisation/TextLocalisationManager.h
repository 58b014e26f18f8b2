#pragma once
#include "Languages.h"

// The words of the current language, and those of English for what it lacks.
class TextLocalisationManager {
public:
    void LoadAssets(const Resources& resources, const LanguageDefinition& current, const LanguageDefinition& base);

    std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) const;
    std::string LookupString(const std::string& key, const TextParameters& parameters) const;  // else the key itself
    // A text of that table with its places filled; the key where it is missing or they do not fit.
    std::string FormatFromDictionary(const TextTable& table, const std::string& key,
                                     const TextParameters& parameters) const;

    // ---- For those who test translations ----
    std::function<void(const std::string& key, const std::string& languageCode)> OnMissingKey;
    bool QABuild = false;      // English does not stand in for what is missing
    bool OutputBlank = false;  // with it: only what is missing is seen

    // "Info[Play]".  Texts of other forms may be keys too, but nobody writes one by mistake.
    static bool LooksLikeKey(std::string_view text);

private:
    TextTable currentStrings, baseStrings;
    LanguageDefinition currentLanguage;
};
