#pragma once
// What a font is set with in languages whose letters it lacks.  Fonts go by the names of their files.
struct FontGroup {
    struct LanguageFontPair {
        std::string LanguageIdentifier, AssetPath;  // "ar", "Lemonada Bold"
        void Describe(Fields& fields) {
            fields("LanguageIdentifier", LanguageIdentifier).Required();
            fields("AssetPath", AssetPath).Required();
        }
    };
    std::string fontKey;
    std::vector<LanguageFontPair> fontOverrides;
    void Describe(Fields& fields) {
        fields("fontKey", fontKey).Required();
        fields("fontOverrides", fontOverrides);
    }
};
