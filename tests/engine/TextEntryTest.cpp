#include "engine/TextEntry.h"
#include "engine/Emoji.h"
#include "engine/Engine.h"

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
    for (const auto& [typed, left] : {std::pair("b", "b"), std::pair("", "")}) {  // in place of all that is marked
        step("Peach");
        engine.input.shortcuts = "a";
        EXPECT_TRUE(step("").ends_with("Peach"));
        engine.input.shortcuts = "";
        EXPECT_EQ(step(typed, typed == std::string() ? std::vector{Key::Delete} : std::vector<Key>()), left);
    }
    entry.AllowEmojis = false;
    entry.longest = 3;
    EXPECT_EQ(step("a\U0001F525ääb"), "aää");
}

TEST(TextEntry, KeepsWhatItsContentAllowsOfTypedAndPastedText) {
    struct {
        EntryContent content;
        bool wraps;
        std::string given, kept;
    } cases[] = {
        {EntryContent::Integer, false, "-1-2.5 apples", "-125"},
        {EntryContent::Decimal, false, "0,2.5-", "0.25"},
        {EntryContent::Text, false, "a\r\nb\tc\x1b", "a b c"},
        {EntryContent::Text, true, "a\r\nb", "a\nb"},
        {EntryContent::Text, false, "a\xff", "a\uFFFD"},
        {EntryContent::Text, false, "1234567\U0001F469\u200D\U0001F3738", "1234567"},
    };
    Engine engine;
    auto& entry = SceneObject::Create("entry").Add<TextEntry>();
    entry.longest = 8;
    entry.SetFocus(true);
    for (auto& [content, wraps, given, kept] : cases)
        for (bool isPasted : {false, true}) {
            entry.content = content, entry.wraps = wraps;
            entry.SetText("");
            engine.device.SetClipboard(given);
            engine.input.typed = isPasted ? "" : given;
            engine.input.shortcuts = isPasted ? "v" : "";
            engine.Step();
            EXPECT_EQ(entry.text, kept) << given << (isPasted ? ", pasted" : ", typed");
        }
}

// An entry 400 wide and 100 high, whose label leaves a margin of 20.
static TextEntry& MakeEntryWithLabel() {
    SceneObject& object = SceneObject::Create("entry");
    object.width = 400, object.height = 100;
    SceneObject& line = SceneObject::Create("label", &object);
    line.anchor = Anchor::FromText("Fill");
    line.width = line.height = -40;
    auto& entry = object.Add<TextEntry>();
    entry.label = &line.Add<Label>();
    entry.label->align = Align::Left;
    entry.caret = &SceneObject::Create("caret", &line);
    entry.underline = &SceneObject::Create("underline", &line);
    entry.underline->pivot = {0, 0.5f};
    return entry;
}

TEST(TextEntry, NeverShowsAPassword) {
    Engine engine;
    TextEntry& entry = MakeEntryWithLabel();
    entry.content = EntryContent::Password;
    entry.SetText("sä\U0001F525");
    EXPECT_EQ(entry.label->Words(), "•••");
    EXPECT_EQ(entry.text, "sä\U0001F525");
}

TEST(TextEntry, GrowsWithItsLinesUpToALimitAndKeepsTheCaretInSight) {
    Engine engine;
    TextEntry& entry = MakeEntryWithLabel();
    entry.wraps = true;
    entry.maxHeight = 250;
    entry.SetFocus(true);
    auto heightFor = [&](const std::string& text) {
        entry.SetText(text);
        engine.Step();
        EXPECT_TRUE(entry.Object().Bounds().Grown(-19).Contains(entry.caret->Position())) << text;
        return entry.Object().Size().y;
    };
    EXPECT_EQ(heightFor("Soup"), 100);
    float twoLines = heightFor("Soup of the day with noodles");
    EXPECT_GT(twoLines, 100);
    EXPECT_FLOAT_EQ(heightFor("Soup\n"), twoLines);
    EXPECT_LT(entry.caret->Position().y, entry.Object().Position().y) << "on the empty second line";
    EXPECT_FLOAT_EQ(heightFor(std::string(300, 'm')), 250);
    EXPECT_FLOAT_EQ(heightFor(""), 100);
}

TEST(TextEntry, HasTheCaretWhereTheNextLetterComes) {
    Engine engine;
    TextEntry& entry = MakeEntryWithLabel();
    entry.SetFocus(true);
    auto caretOf = [&](const std::string& text) {
        entry.SetText(text);
        engine.Step();
        return entry.caret->Position().x - entry.Object().Bounds().x;
    };
    EXPECT_GT(caretOf("Soup"), 60);
    EXPECT_NEAR(caretOf("حساء"), 20, 1);
    EXPECT_NEAR(caretOf(std::string(100, 'm')), 380, 1);
    std::string longWord;
    for (int i = 0; i < 50; ++i) longWord += "حساء";
    EXPECT_NEAR(caretOf(longWord), 20, 1);
    entry.SetFocus(false);
    engine.Step();
    EXPECT_LT(entry.label->Object().x, -100) << "its beginning is on the right";
    entry.wraps = true;
    entry.SetFocus(true);
    EXPECT_GT(caretOf("حساء 12\n"), 60) << "on the empty second line";
    EXPECT_NEAR(caretOf("Soup\n"), 20, 1);
}

TEST(TextEntry, ShowsUnderlinedWhatIsStillBeingComposed) {
    Engine engine;
    std::optional<Rect> caret;  // as it was told
    engine.caretMoved.Add(&engine, [&caret](Rect place) { caret = place; });
    TextEntry& entry = MakeEntryWithLabel();
    entry.SetText("맛있는 ");
    entry.SetFocus(true);
    engine.Step(), engine.Step();
    const float end = entry.caret->Position().x;
    EXPECT_FALSE(entry.underline->IsActive());
    engine.input.composed = "수ㅍ";
    engine.Step(), engine.Step();
    EXPECT_EQ(entry.label->Words() + "|" + entry.text, "맛있는 수ㅍ|맛있는 ");
    EXPECT_TRUE(entry.underline->IsActive());
    EXPECT_NEAR(entry.underline->Bounds().x, end, 1);
    EXPECT_NEAR(entry.underline->Bounds().Max().x, entry.caret->Position().x, 1);
    EXPECT_EQ(caret, entry.caret->Bounds());
    std::string told;
    entry.changed.Add(&entry, [&told](std::string text) { told = text; });
    entry.SetFocus(false);
    EXPECT_EQ(entry.label->Words() + "|" + told, "맛있는 수ㅍ|맛있는 수ㅍ") << "a tap elsewhere costs no syllable";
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
