#include "base/Collation.h"

#include <gtest/gtest.h>

TEST(Collation, SortsByTheRulesOfTheLanguage) {
    using Names = std::vector<std::string>;
    std::pair<const char*, Names> cases[] = {{"de", {"anna", "Ärger", "Bert", "Zoe"}},
                                             {"sv", {"anna", "Bert", "Zoe", "Ärger"}},
                                             {"zh_Hans", {"北京", "上海", "中国"}},
                                             {"no such language", {"", "anna", "Émile", "Zoe", "\xFF"}}};
    for (auto& [language, expected] : cases) {
        Names names(expected.rbegin(), expected.rend());
        std::ranges::sort(names, Collation(language));
        EXPECT_EQ(names, expected) << language;
    }
}

TEST(Collation, ChangesCaseByTheRulesOfTheLanguage) {
    EXPECT_EQ(ToUpper("straße in", "de"), "STRASSE IN");
    EXPECT_EQ(ToUpper("in", "tr"), "İN");
    EXPECT_EQ(ToLower("ÉI", "pt_BR"), "éi");
    EXPECT_EQ(FoldCase("Straße Я"), FoldCase("STRASSE я"));
}
