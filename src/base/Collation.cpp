#include "Collation.h"

#include <unicode/locid.h>
#include <unicode/ucol.h>
#include <unicode/unistr.h>

static icu::UnicodeString ToUnicode(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())});
}

static std::string FromUnicode(const icu::UnicodeString& text) {
    std::string utf8;
    text.toUTF8String(utf8);
    return utf8;
}

std::string ToLower(std::string_view text, const std::string& language) {
    return FromUnicode(ToUnicode(text).toLower(icu::Locale(language.c_str())));
}

std::string ToUpper(std::string_view text, const std::string& language) {
    return FromUnicode(ToUnicode(text).toUpper(icu::Locale(language.c_str())));
}

std::string FoldCase(std::string_view text) { return FromUnicode(ToUnicode(text).foldCase()); }

bool HaveSameLetters(std::string_view a, std::string_view b) {
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<UCollator, void (*)(UCollator*)> letters(ucol_open("root", &error), ucol_close);
    if (U_FAILURE(error)) return false;
    ucol_setStrength(letters.get(), UCOL_PRIMARY);
    const icu::UnicodeString first = ToUnicode(a).trim(), second = ToUnicode(b).trim();
    return ucol_equal(letters.get(), first.getBuffer(), first.length(), second.getBuffer(), second.length());
}

Collation::Collation(const std::string& language) {
    for (const char* locale : {language.c_str(), "root"}) {
        UErrorCode error = U_ZERO_ERROR;
        collator.reset(ucol_open(locale, &error), ucol_close);
        if (U_SUCCESS(error)) return;
    }
    throw std::runtime_error("the rules for sorting texts are not installed");
}

int Collation::Compare(std::string_view a, std::string_view b) const {
    UErrorCode error = U_ZERO_ERROR;
    return ucol_strcollUTF8(collator.get(), a.data(), std::int32_t(a.size()), b.data(), std::int32_t(b.size()), &error);
}
