/*
 * Turns sets of flags into lists of texts, by one shared loop over a table for each kind.
 */
#include "DLCFileFlags.h"

// The text of each bit, from the lowest.
static std::vector<std::string> TextsOf(unsigned flags, std::span<const char* const> textsOfBits) {
    if (flags == 0xffff) return {"any"};
    std::vector<std::string> texts;
    // Bit n takes text n, so a table must keep the order of its enum. Android and WebGL give 2 +
    // 16 = 18, bits 1 and 4, thus "android" and "webgl"; no flags give an empty list.
    for (std::size_t bit = 0; bit < textsOfBits.size(); ++bit)
        if (flags >> bit & 1) texts.push_back(textsOfBits[bit]);
    return texts;
}

std::vector<std::string> DLCFileFlags::LanguageFlagsToStrings(DLCLanguage flags) {
    static constexpr const char* texts[] = {"en",    "fr", "it", "de", "es",      "es-419",
                                            "pt-BR", "ru", "ko", "ja", "zh_Hans", "zh_Hant"};
    return TextsOf(unsigned(flags), texts);
}

std::vector<std::string> DLCFileFlags::PlatformFlagsToStrings(DLCPlatform flags) {
    static constexpr const char* texts[] = {"ios", "android", "windows", "macosx", "webgl"};
    return TextsOf(unsigned(flags), texts);
}

std::vector<std::string> DLCFileFlags::QualityLevelFlagsToStrings(DLCQualityLevel flags) {
    static constexpr const char* texts[] = {"low", "medium", "high"};
    return TextsOf(unsigned(flags), texts);
}
