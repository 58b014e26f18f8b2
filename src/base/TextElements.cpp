#include "TextElements.h"

#include <memory>
#include <stdexcept>

#include <unicode/ubrk.h>

std::string_view PrefixInBytes(std::string_view text, std::size_t bytes) {
    if (text.size() <= bytes) return text;
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<UText, UText* (*)(UText*)> reader(utext_openUTF8(nullptr, text.data(), text.size(), &error),
                                                      utext_close);
    std::unique_ptr<UBreakIterator, void (*)(UBreakIterator*)> characters(
        ubrk_open(UBRK_CHARACTER, "root", nullptr, 0, &error), ubrk_close);
    ubrk_setUText(characters.get(), reader.get(), &error);
    if (U_FAILURE(error)) throw std::runtime_error("the rules for characters are not installed");
    return text.substr(0, ubrk_isBoundary(characters.get(), int(bytes)) ? bytes
                                                                        : ubrk_preceding(characters.get(), int(bytes)));
}
