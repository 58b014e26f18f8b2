#pragma once
#include "base/Base.h"

// A list of words in one language.  A word may be a regular expression: "f+u+c+k(er)?".
struct WordSource {
    std::string name, culture;
    std::vector<std::string> words;

    void Describe(Fields& fields) {
        fields("name", name).Required();
        fields("culture", culture).Required();
        fields("words", words).Required();
    }
};

// The words that players must not write, and those that are fine although they hold such a word: "cocktail".
struct BadWordLists {
    std::vector<WordSource> badWords, allowedWords;

    void Describe(Fields& fields) {
        fields("badWords", badWords).Required();
        fields("allowedWords", allowedWords).Required();
    }
};

struct LetterVariationEntry {
    std::string key;    // a letter, or nothing
    std::string value;  // the characters that stand for it

    void Describe(Fields& fields) {
        fields("key", key);
        fields("value", value).Required();
    }
};

struct LanguageLetterVariations {
    std::string key;  // a language, or "_global" for what counts in all of them
    std::vector<LetterVariationEntry> value;

    void Describe(Fields& fields) {
        fields("key", key).Required();
        fields("value", value).Required();
    }
};

// Words that one kind of text must not hold and others may.  Behind a "#" stands a remark.
struct PatchEntry {
    std::string key;  // the name or the culture of a source
    std::vector<std::string> values;

    void Describe(Fields& fields) {
        fields("key", key).Required();
        fields("values", values).Required();
    }
};

struct BadWordFilterSettings {
    std::vector<LanguageLetterVariations> letterVariations;
    std::vector<PatchEntry> chatPatchDetails, regularPatchDetails;

    void Describe(Fields& fields) {
        fields("letterVariations", letterVariations);
        fields("chatPatchDetails", chatPatchDetails);
        fields("regularPatchDetails", regularPatchDetails);
    }
};
