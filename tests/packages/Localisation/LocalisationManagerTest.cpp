/*
 * Checks the language tables that the game ships and how texts, numbers and durations are written
 * in the chosen language. Some tests read the shipped data, so a faulty translation fails here.
 * Others write small tables into a temporary folder and build a manager on it, to try missing
 * files, broken files and missing keys. The manager picks its language from the locales it is
 * given, and a stored choice can then replace it.
 */
#include "packages/Localisation/LocalisationManager.h"

#include "engine/Resources.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {
const Resources shipped("data");

// Collects the placeholders of a text without their formats: "a {0:N0} {1}" gives "{0" and "{1".
// Being a set, it lets a translation reorder or repeat them, but not leave one out or add one.
std::set<std::string> Places(const std::string& text) {
    std::set<std::string> places;
    for (std::size_t open = 0; (open = text.find('{', open)) != text.npos; ++open)
        places.insert(text.substr(open, text.find_first_of(":}", open) - open));
    return places;
}
}

TEST(Localisation, TablesFitTheEnglishOnes) {
    BuiltInLanguagesProvider languages(shipped);
    EXPECT_EQ(languages.AllLanguages().size(), 13u);
    // Takes the path as a pointer to a member function, so that one check serves both the texts
    // and the time tables.
    auto check = [&](const LanguageDefinition& language, auto path, bool isComplete) {
        TextTable english = LanguageDefinition::LoadStrings(shipped, (languages.BaseLanguage().*path)());
        TextTable table = LanguageDefinition::LoadStrings(shipped, (language.*path)());
        EXPECT_GT(table.size(), 0u) << language.LanguageCode;
        for (auto& [key, text] : table) {
            // A failed ASSERT leaves only this lambda, so the other languages are still checked.
            // It also keeps english[key] below from adding an empty entry for an unknown key.
            ASSERT_TRUE(english.contains(key)) << language.LanguageCode << " " << key;
            EXPECT_EQ(Places(text), Places(english[key])) << language.LanguageCode << " " << key;
        }
        if (isComplete)
            for (auto& [key, text] : english) EXPECT_TRUE(table.contains(key)) << language.LanguageCode << " " << key;
    };
    for (auto& language : languages.AllLanguages()) {
        // Only German must have all texts, as a lookup falls back to English for the others. The
        // time tables must be complete in each language.
        check(language, &LanguageDefinition::TextPath, language.LanguageCode == "de");
        check(language, &LanguageDefinition::TimePath, true);
    }
}

TEST(Localisation, RecommendsTheFirstLanguageThatItKnows) {
    BuiltInLanguagesProvider languages(shipped);
    // The first locale with a known language wins, even if a later one would fit exactly. Region
    // matters for some: es-MX and es-US lead to es-419 while es-AR leads to es, and zh-TW means
    // the traditional script without naming it. With no match the result is English.
    std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"de-AT"}, "de"},
        {{"nl-NL", "fr-BE"}, "fr"},
        {{"nl"}, "en"},
        {{}, "en"},
        {{""}, "en"},
        {{"es-MX"}, "es-419"},
        {{"es-US"}, "es-419"},
        {{"es-419"}, "es-419"},
        {{"es-ES"}, "es"},
        {{"es-AR"}, "es"},
        {{"es"}, "es"},
        {{"zh-TW"}, "zh_Hant"},
        {{"zh-Hant"}, "zh_Hant"},
        {{"zh-Hant-HK"}, "zh_Hant"},
        {{"zh-CN"}, "zh_Hans"},
        {{"pt-PT"}, "pt_BR"},
        {{"pt_BR"}, "pt_BR"},
        {{"en-AU", "de"}, "en"},
    };
    for (auto& [locales, expected] : cases)
        EXPECT_EQ(languages.GetRecommendedLanguage(locales).LanguageCode, expected)
            << fmt::format("{}", locales.empty() ? "" : locales[0]);
}

namespace {
struct Tables : testing::Test {
    TemporaryFolder folder;
    Resources resources{folder.path};
    UnencryptedFileSystem files{folder.path};
    // A language needs both files to be offered, so the time table is written too, though empty.
    void Write(const std::string& code, const std::string& texts) {
        ASSERT_TRUE(files.SaveFile("Database/mtf_" + code + ".json", texts));
        ASSERT_TRUE(files.SaveFile("Database/TimeLocalisation/mtf_time_" + code + ".json", "{}"));
    }
};
}

TEST_F(Tables, FallBackToEnglishAndThenToTheKey) {
    Write("en", R"({"Info[A]": "a {0}", "Info[B]": "b {0} {1}", "Info[C]": "c"})");
    Write("de", R"({"Info[A]": "ä {0:N0}", "Info[E]": "{0} ist da", "Info[F]": "{0:N1} من {1:N1}"})");
    ASSERT_TRUE(files.SaveFile("Database/mtf_fr.json", "{}"));  // its other file is missing
    Write("it", R"({"Info[A]": )");
    // French comes first in the list but lacks its time table, so the choice passes on to de-AT,
    // which means German.
    LocalisationManager manager(resources, {"fr", "de-AT"});
    EXPECT_EQ(manager.CurrentLanguage().LanguageCode, "de");
    auto look = [&](const char* key, TextParameters parameters = {}) {
        return manager.TextLocalisationManager.LookupString(key, parameters);
    };
    EXPECT_EQ(look("Info[A]", {1234}), "ä 1.234");
    // Without parameters the text comes back as it stands, placeholders included.
    EXPECT_EQ(look("Info[A]"), "ä {0:N0}");
    EXPECT_EQ(look("Info[C]"), "c");
    EXPECT_EQ(look("Info[B]", {1}), "Info[B]");  // it asks for more
    EXPECT_EQ(look("Info[D]", {1}), "Info[D]");
    // A text takes its direction from its first strong letter, here an Arabic one from the
    // parameter. The invisible left-to-right mark in front keeps the German sentence in order. The
    // next text has Arabic letters of its own and gets no mark.
    EXPECT_EQ(look("Info[E]", {"أمل"}), "\u200Eأمل ist da");   // still reads from the left
    EXPECT_EQ(look("Info[F]", {12.3, 45.6}), "12,3 من 45,6");  // and this from the right

    std::string missed;
    manager.TextLocalisationManager.OnMissingKey = [&](auto& key, auto& code) { missed += key + " in " + code; };
    // In this mode a key that German lacks is reported and shown as the key, although English has
    // a text for it. That makes gaps visible.
    manager.TextLocalisationManager.QABuild = true;
    EXPECT_EQ(look("Info[C]"), "Info[C]");
    EXPECT_EQ(missed, "Info[C] in de");
    manager.TextLocalisationManager.QABuild = false;

    int changes = 0;
    manager.LocaleChanged.Add(&manager, [&changes] { ++changes; });
    // Choosing the current language again succeeds but tells no listener; an unavailable language
    // is refused and leaves the current one in place.
    EXPECT_TRUE(manager.SetCurrentLanguage("de"));
    EXPECT_FALSE(manager.SetCurrentLanguage("fr"));
    EXPECT_EQ(changes, 0);
    EXPECT_TRUE(manager.SetCurrentLanguage("it"));  // broken: as if it were empty
    EXPECT_EQ(changes, 1);
    // The Italian table counts as empty, so the English "a {0}" is used, whose placeholder asks
    // for no grouping.
    EXPECT_EQ(look("Info[A]", {1234}), "a 1234");
}

TEST_F(Tables, AChosenLanguageGoesBeforeThoseOfTheDevice) {
    Write("de", "{}");
    Write("it", "{}");
    DataStoreManager stores(files, EncryptedFileSystem(folder.path, "phrase"));
    for (auto [chosen, expected] : {std::pair("it", "it"), {"nl", "de"}, {"", "de"}}) {
        stores.RegisterPlayerStorage<LanguageDataStore>()->Language = chosen;
        // The choice must be written before the manager reads it below. A stored language without
        // tables, such as nl, leaves the device's German in place.
        stores.Commit<LanguageDataStore>();
        stores.Finish();
        LocalisationManager manager(resources, {"de"});
        manager.TakeStoredChoice(stores);
        EXPECT_EQ(manager.CurrentLanguage().LanguageCode, expected);
    }
}

TEST(Localisation, WritesNumbers) {
    LocalisationManager manager(shipped, {"de"});
    EXPECT_EQ(manager.FormatDoubleToString(1234567.6), "1.234.568");
    manager.Abbreviate = true;
    // The number is divided by the largest step that fits and then rounded: 2.6e6 becomes 3 Mio.
    // Nothing above Mrd. is used here, so 4e12 is written as 4.000 of them.
    for (auto [number, expected] : {std::pair(999., "999"), {1000., "1 Tsd."}, {2.6e6, "3 Mio."}, {4e12, "4.000 Mrd."}})
        EXPECT_EQ(manager.FormatDoubleToString(number), expected);
}

TEST(Localisation, WritesEnglishNumbersAsInThePlayersCountry) {
    // For English the country decides on the separators, and it may come from a later locale: "en"
    // followed by "en_DE" gives German points. When German is the language, the British locale
    // behind it changes nothing.
    const std::pair<std::vector<std::string>, const char*> cases[] = {{{"en"}, "1,234,567"},
                                                                      {{"en-GB"}, "1,234,567"},
                                                                      {{"en-ZA"}, "1\u00A0234\u00A0567"},
                                                                      {{"en", "en_DE"}, "1.234.567"},
                                                                      {{"de", "en-GB"}, "1.234.567"}};
    for (auto& [locales, expected] : cases)
        EXPECT_EQ(LocalisationManager(shipped, locales).FormatDoubleToString(1234567), expected) << locales.back();
}

TEST(Localisation, WritesDurations) {
    LocalisationManager manager(shipped, {"en"});
    using enum TimeLocalisationManager::TimeFormatType;
    struct {
        Duration duration;
        TimeLocalisationManager::TimeFormatType format;
        const char* expected;
    } cases[] = {
        {90min, CompactMinuteSecond, "90:00"},   {1h + 5min + 3s, CompactVariable, "1:05:03"},
        {59min + 59s, CompactVariable, "59:59"}, {26h, LongHourMinuteSecond, "26:00:00"},
        {5min, LongHourMinuteSecond, "0:05:00"}, {90min + 5s, LongMinuteSecond, "90:05"},
        {51h + 4min, Default, "2 d 3 h 4 min"},  {3h, LongVariable, "3 h"},
        {3h + 5min, LongVariable, "3 h 05 min"}, {5min + 7s, LongVariable, "5 min 07 s"},
        {5min, LongVariable, "5 min"},           {45s, LongVariable, "45 s"},
        {51h + 4min, ShortVariable, "2 d 3 h"},  {3h + 5min, ShortVariable, "3 h 5 min"},
        {5min, ShortVariable, "5 min 0 s"},      {45s, ShortVariable, "45 s"},
    };
    for (auto& [duration, format, expected] : cases)
        EXPECT_EQ(manager.TimeLocalisationManager.LocaliseTimeSpan(duration, format), expected);
}
