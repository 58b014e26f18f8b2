#include "engine/Text.h"
#include "HiddenWindow.h"
#include "engine/Emoji.h"
#include "engine/TextMarks.h"

#include <gtest/gtest.h>

namespace {
struct TextTest : testing::Test {
    TextTest() {
        sink = SetLogSink([this](LogLevel, const std::string& line) { logged.push_back(line); });
    }
    ~TextTest() override { SetLogSink(sink); }

    // The letters from left to right, line by line.
    std::string Seen(const std::string& text, const TextStyle& style = {}, float width = 0, float height = 0) {
        auto shaped = shaper.Shape(text, style, width, height);
        auto glyphs = shaped->glyphs;
        std::ranges::sort(glyphs, {}, [](auto& glyph) { return std::pair(glyph.line, glyph.cell.x); });
        std::string result;
        for (std::size_t i = 0; i < glyphs.size(); ++i) {
            if (i > 0 && glyphs[i].line != glyphs[i - 1].line) result += '/';
            std::size_t begin = glyphs[i].character, end = begin + 1;
            while (end < shaped->plain.size() && (shaped->plain[end] & 0xC0) == 0x80) ++end;
            result += shaped->plain.substr(begin, end - begin);
        }
        return result;
    }

    LogSink sink;
    std::vector<std::string> logged;
    Picture coin = {.name = "coin", .texture = std::make_shared<Texture>(), .size = {64, 32}};
    TextShaper shaper{[this](const std::string& name) { return name == "coin" ? &coin : nullptr; }};
    TextStyle plain;
};

std::string Describe(const MarkedText& text) {
    std::string result;
    for (std::size_t i = 0; i < text.pieces.size(); ++i) {
        const auto& piece = text.pieces[i];
        std::size_t end = i + 1 < text.pieces.size() ? text.pieces[i + 1].begin : text.plain.size();
        if (end == piece.begin) continue;
        result += fmt::format("{}{}{}{}{}", result.empty() ? "" : "|", piece.isBold ? "b " : "",
                              piece.color ? piece.color->ToText() + " " : "",
                              piece.size == 1 ? "" : fmt::format("{:.0f}% ", piece.size * 100),
                              piece.picture ? "picture" : text.plain.substr(piece.begin, end - piece.begin));
    }
    for (const auto& link : text.links)
        result += fmt::format("|{}={}", link.id, text.plain.substr(link.begin, link.end - link.begin));
    return result;
}
}

TEST_F(TextTest, NamesStayOnTheirLineAndInTheirBox) {
    const TextStyle name = {.wraps = false, .hasMarks = false};
    constexpr float width = 300;
    for (const std::string& text : {std::string("Ann"), std::string(200, 'W'), std::string("<b>one\ntwo\u2029three\t"),
                                    std::string("مطبخ الشيف الكبير في المدينة القديمة قرب النهر")}) {
        auto shaped = shaper.Shape(text, name, width, 50);
        EXPECT_EQ(shaped->lines, 1) << text;
        EXPECT_LE(shaped->size.x, width * 1.05f) << text;
    }
    EXPECT_EQ(shaper.Shape("Ann", name, width, 50)->shrunk, 1);
}

TEST_F(TextTest, MarksNestOverlapAndStayAsTheyStandWhenUnknown) {
    std::pair<std::string, std::string> cases[] = {
        {"a<b>c<color=#FF8800>d</color>e</b>f", "a|b c|b #FF8800 d|b e|f"},
        {"<color=#000001>a<size=70%>b</color>c</size>d", "#000001 a|#000001 70% b|70% c|d"},
        {"<color=\"green\">a<color=red>b</color>c</color>", "#2DAB3D a|#E0335B b|#2DAB3D c"},
        {"2<size=70%>d<size=100%> 04<size=70%>h", "2|70% d| 04|70% h"},
        {"<sprite name=\"coin\"> 5<br>x", "picture| 5\n|x"},
        {"<link=\"a\">b<link=c>d</link>e</link>", "b|d|e|a=bde|c=d"},
        {"<link=\"open\">b", "b|open=b"},
        {"</b></color></size></link>a", "a"},
        {"1 < 2 <3 <i>x</i> <> < b><color=pink>", "1 < 2 <3 <i>x</i> <> < b><color=pink>"},
        {"<sprite name=\"nothing\"><size=big><size=9999999999%>",
         "<sprite name=\"nothing\"><size=big><size=9999999999%>"},
        {"<", "<"},
        {"<b", "<b"},
        {"<link=\"", "<link=\""},
        {"<<b>a", "<|b a"},
        {TextShaper::Literal("<b>a</b>"), "<\u2060b>a<\u2060/b>\u2060"},
    };
    auto pictures = [this](const std::string& name) { return name == "coin" ? &coin : nullptr; };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Describe(ReadMarks(text, pictures)), expected) << text;
}

TEST_F(TextTest, KnowsWhetherItsFontsHaveEveryLetterOfAName) {
    for (auto [name, canDraw] : {std::pair("Zoë", true),
                                 {"さくら", true},
                                 {"<sprite name=\"coin\">", true},
                                 {"Zo\U0010FFFD", false},  // of a private use area
                                 {"Zo\xff", false}})
        EXPECT_EQ(shaper.CanDraw(name, plain), canDraw) << name;
    EXPECT_TRUE(shaper.CanDraw(TextShaper::Literal("<Zoë>"), plain));
}

TEST_F(TextTest, EmojiArePicturesOrLeftOut) {
    std::string asked;
    auto pictures = [&](const std::string& name) {
        asked += name + " ";
        bool isKnown = name == "emoji-1f44d" || name == "emoji-2764" || name == "emoji-1f1e9-1f1ea";
        return isKnown ? &coin : nullptr;
    };
    struct {
        const char *text, *shown, *without;
    } cases[] = {
        {"a\U0001F44Db", "a|picture|b", "ab"},
        {"\U0001F44D\U0001F3FD!", "picture|!", "!"},              // in another skin colour
        {"\U0001F44D\u200D\U0001F373\u200Dx", "picture|x", "x"},  // joined to something unknown
        {"\u2764\uFE0F \u2764 \u2764\uFE0E", "picture| \u2764 \u2764\uFE0E", " \u2764 \u2764\uFE0E"},
        {"\U0001F1E9\U0001F1EA\U0001F1E9", "picture|\U0001F1E9", "\U0001F1E9"},  // a flag and half a one
        {"1\uFE0F\u20E3 12", "1\uFE0F\u20E3 12", " 12"},
        {"\U0001F600", "\U0001F600", ""},                                    // there is no picture of it
        {"\u0646\u200D\u0647", "\u0646\u200D\u0647", "\u0646\u200D\u0647"},  // joins Arabic letters
    };
    for (auto& [text, shown, without] : cases) {
        EXPECT_EQ(Describe(ReadMarks(text, pictures)), shown) << text;
        EXPECT_EQ(ReadMarks(text, pictures, false, false).plain, without);
        EXPECT_EQ(WithoutEmoji(text), without);
    }
    asked.clear();
    ReadMarks("\U0001F469\U0001F3FD\u200D\U0001F373", pictures);
    EXPECT_EQ(asked, "emoji-1f469-1f3fd-200d-1f373 emoji-1f469-200d-1f373 emoji-1f469 ");
}

TEST_F(TextTest, ReadsFromTheRightWhereTheTextDoes) {
    EXPECT_EQ(Seen("אבג 12 דה"), "הד 12 גבא");
    EXPECT_EQ(Seen("Anna: אבג"), "Anna: גבא");
    shaper.SetLanguage("ar");
    EXPECT_EQ(Seen("Anna: אבג"), "גבא :Anna");  // a sentence of that language with a foreign name in front
    EXPECT_EQ(Seen("Level 3!"), "Level 3!");
    plain.align = Align::Left;
    auto shaped = shaper.Shape("אבג דה\nו", plain, 0);
    EXPECT_NEAR(shaped->glyphs.back().cell.Max().x, shaped->size.x, 0.01f);  // each line begins at the right
}

TEST_F(TextTest, GlyphsKnowTheirCharacters) {
    // An accent of its own, a ligature of two letters, a picture, a character that no font has.
    auto shaped = shaper.Shape("e\u0301x \u0644\u0627 <sprite name=\"coin\">\U000F1234", plain, 0);
    std::vector<std::size_t> characters;
    for (const auto& glyph : shaped->glyphs) characters.push_back(glyph.character);
    EXPECT_EQ(characters, (std::vector<std::size_t>{0, 3, 4, 5, 9, 10, 13}));
    const auto& picture = shaped->glyphs[5];
    EXPECT_TRUE(picture.isPicture);
    EXPECT_FLOAT_EQ(picture.letter.where.width, picture.letter.where.height * 2);
    EXPECT_TRUE(shaped->glyphs.back().letter.texture);
    EXPECT_FALSE(shaped->glyphs[2].letter.texture);
}

TEST_F(TextTest, ShowsNamesAsTheyAreWritten) {
    auto shaped = shaper.Shape(TextShaper::Literal("<b>Anna</b>"), plain, 0);
    plain.hasMarks = false;
    auto asItStands = shaper.Shape("<b>Anna</b>", plain, 0);
    EXPECT_EQ(asItStands->plain, "<b>Anna</b>");
    EXPECT_EQ(shaped->size, asItStands->size);
}

TEST_F(TextTest, WrapsShrinksAndBreaksWordsLast) {
    float line = 38 * 1.25f;
    struct {
        const char* text;
        float width, height;
        std::string seen;
        float shrunk;
    } cases[] = {
        {"one two three", 0, 0, "one two three", 1},
        {"one two three", 150, 0, "one two /three", 1},
        {"one\ntwo\n\nthree", 0, 0, "one/two/three", 1},
        {"one two three", 200, line, "one two three", 0.75f},
        {"one two three", 200, 10, "one two three", 0.75f},  // one line is never too high
        {"one two three", 150, line, "one two /three", 0.7f},
        {"immeasurable", 200, 0, "immeasurable", 0.75f},
        {"immeasurable", 160, 0, "immeasurable", 0.6f},    // though the rest of a text would not become so small
        {"immeasurable", 100, 0, "immeaa/surable", 0.7f},  // a hyphen belongs to the letter before it
        {"주방을 고치기", 200, 0, "주방을 /고치기", 1},
        {"キッチンを直す", 200, 0, "キッチンを/直す", 1},
        {"one two three four", 300, 0, "one two /three four", 1},  // in the middle, no word is left alone
        {"キッチン", 130, 0, "キッチン", 0.85f},
        {"キッチン", 60, 0, "キッ/チン", 0.7f},
    };
    for (const auto& test : cases) {
        auto shaped = shaper.Shape(test.text, plain, test.width, test.height);
        EXPECT_EQ(Seen(test.text, plain, test.width, test.height), test.seen);
        EXPECT_NEAR(shaped->shrunk, test.shrunk, 0.01f) << test.text << test.width;
        if (test.width > 0) EXPECT_LE(shaped->size.x, test.width) << test.text;
        EXPECT_FLOAT_EQ(shaped->size.y, float(shaped->lines) * line * shaped->shrunk) << test.text;
    }
    for (float size = 20; size < 90; size += 1.3f) {  // the size that a text asks for is enough for it
        plain.size = size;
        std::string text = "Groups of five make a rocket " + std::to_string(size);
        Vec2 asked = shaper.Shape(text, plain, size * 9)->size;
        auto shaped = shaper.Shape(text, plain, asked.x, asked.y);
        EXPECT_EQ(shaped->size, asked);
        EXPECT_EQ(shaped->shrunk, 1);
    }
    plain.wraps = false;
    EXPECT_EQ(shaper.Shape("one two three four five", plain, 100)->lines, 1);
}

TEST_F(TextTest, CentredTextsLeaveNoShortWordAlone) {
    const std::string text = "Buy anything in the shop, and this comes on top for your kitchen.";
    const float whole = shaper.Shape(text, plain, 0)->size.x;
    for (auto [align, part] : {std::pair(Align::Left, 0.88f), {Align::Center, 0.54f}}) {
        plain.align = align;
        auto shaped = shaper.Shape(text, plain, whole - 1);
        EXPECT_EQ(shaped->lines, 2);
        EXPECT_NEAR(shaped->size.x / whole, part, 0.05f);
    }
    EXPECT_EQ(shaper.Shape("immeasurable it is", plain, 270)->lines, 2);  // no word is narrower than it is
}

TEST_F(TextTest, WordsAndNumbersStayWholeWithoutBlanks) {
    plain.align = Align::Left;
    EXPECT_EQ(Seen("店の新商品", plain, 170), "店の新商/品");
    shaper.SetLanguage("ja");
    EXPECT_EQ(Seen("店の新商品", plain, 170), "店の/新商品");
    EXPECT_EQ(Seen("元には戻せません。", plain, 300), "元には/戻せません。");  // not only its last letters
    EXPECT_EQ(Seen("宝箱が3つ", plain, 140), "宝箱が/3つ");
    shaper.SetLanguage("zh_Hans");
    EXPECT_EQ(Seen("请等待15分钟", plain, 170), "请等待/15分钟");
}

TEST_F(TextTest, LinksAreHitOnEveryLineTheyStandOn) {
    plain.align = Align::Left;
    auto shaped = shaper.Shape("see <link=\"a\">one two</link> three", plain, 150);
    ASSERT_EQ(Seen(shaped->plain, plain, 150), "see one /two /three");
    ASSERT_EQ(shaped->links[0].where.size(), 2u);
    auto hit = [&](float x, float line) {
        auto* link = shaped->LinkAt({x, -line * shaped->size.y / 3});
        return link ? link->id : "";
    };
    EXPECT_EQ(hit(10, 0.5f), "");
    EXPECT_EQ(hit(100, 0.5f), "a");
    EXPECT_EQ(hit(10, 1.5f), "a");
    EXPECT_EQ(hit(10, 2.5f), "");
}

TEST_F(TextTest, WhatIsBrokenOrMissingIsLoggedAndTheRestIsShown) {
    auto shaped = shaper.Shape("a\xff\xc3z", plain, 0);
    EXPECT_EQ(shaped->plain, "a\uFFFD\uFFFDz");
    EXPECT_EQ(shaped->glyphs.size(), 4u);
    EXPECT_EQ(logged.size(), 1u);
    plain.font = "Nobody's Font";
    EXPECT_EQ(Seen("abc", plain), "abc");
    EXPECT_EQ(logged.size(), 2u);
    EXPECT_EQ(Seen("abcd", plain), "abcd");
    EXPECT_EQ(logged.size(), 2u);

    TextShaper withoutFonts({}, {});
    EXPECT_EQ(withoutFonts.Shape("abc", plain, 100, 100)->plain, "abc");
}

TEST_F(TextTest, KeepsWhatIsShownAndForgetsTheRest) {
    auto kept = shaper.Shape("kept", plain, 0);
    std::weak_ptr<const ShapedText> old = shaper.Shape("old", plain, 0);
    for (int i = 0; i < 2000; ++i) {
        shaper.Shape(std::to_string(i), plain, 0);
        plain.color.red = std::uint8_t(i);  // colours are no part of the shape
        ASSERT_EQ(shaper.Shape("kept", plain, 0), kept);
    }
    EXPECT_TRUE(old.expired());
    shaper.SetScale(2);
    EXPECT_NE(shaper.Shape("kept", plain, 0), kept);
}

// Letters of all sizes, also those bigger than a texture, each at its own place.
TEST_F(TextTest, GlyphsDoNotOverlap) {
    std::map<std::shared_ptr<Texture>, std::vector<Rect>> places;
    for (float size : {20, 300, 28, 61, 104, 1100, 35, 84}) {
        plain.size = size;
        plain.outline = size * 0.08f;
        for (const auto& glyph : shaper.Shape("Grüße 012", plain, 0)->glyphs)
            for (const auto* shape : {&glyph.letter, &glyph.outline})
                if (shape->texture) places[shape->texture].push_back(shape->uv);
    }
    for (auto& [texture, rects] : places)
        for (std::size_t i = 0; i < rects.size(); ++i) {
            EXPECT_EQ(rects[i].Intersection({0, 0, 1, 1}), rects[i]);
            for (std::size_t j = 0; j < i; ++j)
                if (Rect both = rects[i].Intersection(rects[j]); rects[i] != rects[j])
                    EXPECT_EQ(both.width * both.height, 0);
        }
}

// Capitals stand in the middle of a centred box, whatever the font and the screen, and outlines reach as far as asked.
TEST_F(TextTest, DrawsCapitalsInTheMiddle) {
    constexpr int size = 340;  // of the screen
    auto window = OpenHidden(size, size);
    for (float scale : {0.5f, 1.0f, 1.7f})
        for (const char* font : {"Quicksand Bold", "Cherry Bomb"})
            for (float outline : {0.0f, 10.0f}) {
                TextStyle style = {.font = font, .size = 100, .color = {}, .outline = outline, .outlineColor = {}};
                shaper.SetScale(scale);
                auto text = shaper.Shape("H", style, 0);
                Painter painter;
                painter.Clear({0, 0, size / scale, size / scale});
                Vec2 middle = painter.Canvas().Center();
                TextShaper::Draw(painter, *text, middle + Vec2{-text->size.x, text->size.y} * 0.5f, style);
                auto photo = window->Photograph(painter);
                std::vector<int> rows;
                for (int i = 0; i < size * size; ++i)
                    if ((photo->pixels[std::size_t(i)] & 255) > 127) rows.push_back(i / size);
                auto [top, bottom] = std::ranges::minmax(rows);
                EXPECT_NEAR(float(top + bottom + 1) / 2, size / 2, 1.5f) << font << scale;
                EXPECT_NEAR(float(bottom - top + 1) / scale, 70 + 2 * outline, 2 / scale) << font << scale;
            }
}

TEST_F(TextTest, GivesLinesOfArabicMoreRoom) {
    TextStyle title = {.font = "Cherry Bomb", .size = 100};
    EXPECT_GE(shaper.Shape("الجائزة\nالكبرى", title, 0)->size.y, 300);
    EXPECT_EQ(shaper.Shape("الجائزة", title, 0)->size.y, shaper.Shape("Prize", title, 0)->size.y);
}

TEST_F(TextTest, SetsNumbersAlikeWithAndWithoutALatinLetter) {
    shaper.SetFontGroups({{"Cherry Bomb", {{"ru", "Comfortaa Bold"}}}});
    auto width = [&](const char* text, const char* font) { return shaper.Shape(text, {.font = font}, 0)->size.x; };
    for (const char* text : {"200", "x200", "Ж 200"}) {
        shaper.SetLanguage("ru");
        EXPECT_EQ(width(text, "Cherry Bomb"), width(text, "Comfortaa Bold")) << text;
        shaper.SetLanguage("de");
        EXPECT_EQ(width(text, "Cherry Bomb") == width(text, "Comfortaa Bold"), text[0] == "Ж"[0]) << text;
    }
}

TEST_F(TextTest, SetsKanaInTheFontOfTheKanjiButKeepsDigits) {
    shaper.SetFontGroups({{"Cherry Bomb", {{"ja", "Mplus1 Black"}}}});
    shaper.SetLanguage("ja");
    auto width = [&](const char* text, const char* font) { return shaper.Shape(text, {.font = font}, 0)->size.x; };
    EXPECT_EQ(width("タイムとの勝負", "Cherry Bomb"), width("タイムとの勝負", "Mplus1 Black"));
    EXPECT_NE(width("128", "Cherry Bomb"), width("128", "Mplus1 Black"));
}
