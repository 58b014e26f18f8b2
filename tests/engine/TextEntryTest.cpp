#include "engine/Engine.h"
#include "engine/Widgets.h"

#include <gtest/gtest.h>

TEST(TextEntry, TakesWholeLettersAndEmojiOnlyWhereTheyAreWanted) {
    Engine engine;
    auto& entry = SceneObject::Create("entry").Add<TextEntry>();
    entry.SetFocus(true);
    auto step = [&](const std::string& typed, std::vector<Key> keys = {}) {
        engine.input.typed = typed;
        engine.input.keys = keys;
        engine.Step();
        return entry.text;
    };
    EXPECT_EQ(step("aä\U0001F469\u200D\U0001F373"), "aä\U0001F469\u200D\U0001F373");
    EXPECT_EQ(step("", {Key::Delete}), "aä");
    EXPECT_EQ(step("", {Key::Delete}), "a");
    EXPECT_EQ(step("", {Key::Delete, Key::Delete}), "");
    entry.AllowEmojis = false;
    entry.longest = 3;
    EXPECT_EQ(step("a\U0001F525ääb"), "aää");
}
