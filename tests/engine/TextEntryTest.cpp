#include "engine/Emoji.h"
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

TEST(TextEntry, BringsTheKeyboardWhileOneOfThemIsWrittenIn) {
    Engine engine;
    std::string heard;
    engine.keyboardWanted.Add(&engine, [&heard](bool isWanted) { heard += isWanted ? "up " : "down "; });
    auto make = [&](float y) -> TextEntry& {
        SceneObject& object = SceneObject::Create("entry");
        object.y = y, object.width = object.height = 100;
        auto& entry = object.Add<TextEntry>();
        entry.submitted.Add(&entry, [&heard] { heard += "sent "; });
        entry.deselected.Add(&entry, [&heard] { heard += "left "; });
        return entry;
    };
    TextEntry &upper = make(200), &lower = make(0);
    auto tap = [&](float y) {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            engine.input.touches = {{1, phase, {540, 960 + y}}};
            engine.Step();
        }
        engine.input.touches.clear();
        return std::exchange(heard, "");
    };
    EXPECT_EQ(tap(200), "up ");
    EXPECT_EQ(tap(200), "up ") << "the player may have put it away";
    EXPECT_EQ(tap(600), "down left ");
    upper.SetFocus(true);
    lower.SetFocus(true);
    EXPECT_FALSE(upper.IsFocused());
    engine.input.keys = {Key::Enter};
    engine.Step();
    EXPECT_EQ(std::exchange(heard, ""), "up down left up sent down left ");
    lower.SetFocus(true);
    lower.Object().Destroy();
    EXPECT_TRUE(heard.starts_with("up down "));
}

TEST(TextEntry, TellsWhereItsEmojiAre) {
    EXPECT_EQ(EmojiPositions("ä\U0001F469\u200D\U0001F373b\U0001F525"),
              (std::map<std::size_t, std::size_t>{{2, 11}, {14, 4}}));
}
