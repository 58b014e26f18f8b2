#pragma once
#include "Languages.h"

// The words of the current language, and those of English for what it lacks.
class TextLocalisationManager {
public:
    void LoadAssets(const Resources& resources, const LanguageDefinition& current, const LanguageDefinition& base);

    std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) const;
    std::string LookupString(const std::string& key, const TextParameters& parameters) const {  // else the key itself
        return TryLookupString(key, parameters).value_or(key);
    }

    // "Info[Play]".  Texts of other forms may be keys too, but nobody writes one by mistake.
    static bool LooksLikeKey(std::string_view text);

private:
    TextTable currentStrings, baseStrings;
    NumberFormat numbers;
};
