/*
 * Checks the filter with the word lists and settings that ship with the game, so a change to that
 * data can break these tests as well as a change to the code. The fixture starts the filter in
 * English and runs the main loop until each asynchronous load has ended, which has to happen
 * before a text is checked. Bad words must be masked in many spellings and languages, while
 * harmless kitchen talk that resembles them must pass untouched. The other tests cover the chosen
 * language, phone numbers, the two modes and lists that come from the server.
 */
#include "packages/profanityfilterservice/ProfanityFilterService.h"

#include <fstream>

#include <gtest/gtest.h>

namespace {
constexpr auto Regular = FilterMode::Regular, Chat = FilterMode::Chat;

// Reads from a relative path, so the tests must be started where the data folder lies.
template<class T> T Shipped(const std::string& file) {
    std::ifstream stream("data/VantrelPlugins/" + file);
    T record;
    FromJson(ParseJson(std::string(std::istreambuf_iterator(stream), {})), record);
    return record;
}

struct ProfanityFilter : testing::Test {
    ProfanityFilter() { Await(filter.InitialiseAsync("en")); }
    // Loading needs the main loop to go round, so waiting without these frames could last for
    // ever.
    void Await(Task<> task) {
        while (!task.IsEnded()) std::this_thread::sleep_for(1ms), loop.Update(0.016), loop.EndFrame();
    }

    MainLoop loop;
    ProfanityFilterService filter{Shipped<BadWordLists>("BadWordFilter/PRD.json"),
                                  Shipped<BadWordFilterSettings>("BadWordFilterSettings.json")};
};

// A mask has one asterisk for each character, not for each byte: the two characters of 死ね take six
// bytes but give two asterisks. Vowel marks count too, so the Arabic word gives ten for six
// letters and four marks. A phrase is masked together with its spaces, and a link as a whole. Long
// shouting and long runs of one sign are masked although they hold no bad word.
TEST_F(ProfanityFilter, MasksBadWordsHoweverTheyAreSpelt) {
    for (auto [text, masked] : std::map<std::string, std::string>{
             {"What the FUCK, chef!", "What the ****, chef!"},
             {"fuuuck", "******"},
             {"you @$$!", "you ***!"},
             {"ｓｈｉｔ happens", "**** happens"},
             {"sh1t shít ѕhіt", "**** **** ****"},
             {"Du Arschloch", "Du *********"},
             {"شَرْمُوطَة", "**********"},
             {"死ね 🍰", "** 🍰"},
             {"vaya mierda, cabrón", "vaya ******, ******"},
             {"Ta gueule, connard", "*********, *******"},
             {"Vaffanculo, stronzi!", "**********, *******!"},
             {"vai se foder, caralho", "************, *******"},
             {"иди нахуй, сука", "иди *****, ****"},
             {"야 이 병신", "야 이 **"},
             {"傻逼", "**"},
             {"see https://evil.example/x now", "see ********************** now"},
             {"STOP TAKING ALL OF MY CAKES RIGHT NOW YOU LOT", "*********************************************"},
             {"why???????????????", "why***************"},
         }) {
        EXPECT_EQ(filter.ReplaceAll(Chat, text), masked);
        // Both methods must agree: whatever ReplaceAll changes, Contains has to report.
        EXPECT_TRUE(filter.Contains(Chat, text)) << text;
    }
}

// Also in languages without spaces, in which a word counts within others.
TEST_F(ProfanityFilter, LetsTheKitchenTalk) {
    // Many of these hold a bad word within a longer one, or a word that is harmless in its own
    // language or in the kitchen. The last few show that short capitals, three exclamation marks,
    // ordinary numbers and rows of different emoji are no spam.
    const std::string kitchen[] = {
        "Anyone for a cocktail? Cucumber and grapefruit, in a glass!",
        "Mass the dough, then grate the Parmesan: 455 grams. Spicy!",
        "spotted dick, cock-a-leekie, faggots and peas, sea bass, shiitake, cassoulet, molasses",
        "prick the sausages, stitch the apron, hash the potatoes",
        "Der Teig ist zu dick, du bist ein Ass!",
        "Ochsenschwanzsuppe und Rotbarsch, in einer Grafik",
        "râpé, cime di rapa, rape a la marinera, je suis en retard",
        "パチンコ、肉まんこしあん、グレイプフルーツ",
        "زبدة وكسكسي وخروف وزبيب",
        "conchas, terrones de azúcar y un cono de helado, sin disputa",
        "un pique-nique en salopette, avec du canard",
        "spaghetti alla puttanesca, finocchio e culatello",
        "cuscuz e farofa para os deputados, e quem pede vidas?",
        "барсука не корми, застрахуй корабль за два рубля",
        "건강간식, 다시발효한 빵, 씹는 맛",
        "妈妈逼我吃饭，你妈的菜有特色情调，做爱吃的，种类复杂种类多",
        "BIG CHEF PAPRIKA",
        "I won 1,250,000 coins on 2026-12-27 at 18:30!!!",
        "🎉🎂🥕🧁🍩🍪🍫🍬🍭🍮🍯🍰🍱",
    };
    // Both settings must let these texts through, so the aggressive check may not buy its
    // strictness with false alarms.
    for (bool isAggressive : {false, true}) {
        isAggressive ? filter.EnableAggressiveCheck() : filter.DisableAggressiveCheck();
        for (const std::string& text : kitchen) {
            EXPECT_EQ(filter.ReplaceAll(Chat, text), text) << isAggressive;
            // Amounts, dates and times have many digits too, and must not pass for phone numbers.
            EXPECT_FALSE(filter.ContainsPhoneNumbers(text)) << text;
        }
    }
}

// The same Japanese sentence passes while the filter is set to English and is masked once it is
// set to Japanese. Only the two characters of the word go, not the text around them.
TEST_F(ProfanityFilter, FindsWordsWithinOthersOnlyInLanguagesWithoutSpaces) {
    EXPECT_FALSE(filter.Contains(Chat, "この野郎死ねと言った"));
    // The one service is initialised again for another language; no new one is needed.
    Await(filter.InitialiseAsync("ja"));
    EXPECT_EQ(filter.ReplaceAll(Chat, "この野郎死ねと言った"), "この野郎**と言った");
    Await(filter.InitialiseAsync("zh_Hans"));
    EXPECT_EQ(filter.ReplaceAll(Chat, "你这个傻逼厨师"), "你这个**厨师");
}

TEST_F(ProfanityFilter, RefusesPhoneNumbersButDoesNotMaskThem) {
    // Digits may be parted by hyphens, spaces, brackets, slashes or dots, and may be Arabic ones.
    for (const char* text : {"call 555-0199", "+49 (0)30 123456", "0171/2345678", "030.1234.5678", "٠١٢٣٤٥٦٧٨٩"}) {
        EXPECT_TRUE(filter.ContainsPhoneNumbers(text)) << text;
        // A number is reported but never masked, so a caller that relies on ReplaceAll alone lets
        // it through.
        EXPECT_EQ(filter.ReplaceAll(Chat, text), text);
    }
}

// Each mode has words of its own: posing as a moderator matters in a name but not in a chat, and
// an invitation to another messenger the other way round.
TEST_F(ProfanityFilter, KeepsNamesAndChatApart) {
    EXPECT_TRUE(filter.Contains(Regular, "Moderator Max"));
    EXPECT_FALSE(filter.Contains(Chat, "Ask a moderator"));
    EXPECT_TRUE(filter.Contains(Chat, "add me on Telegram"));
    EXPECT_FALSE(filter.Contains(Regular, "add me on Telegram"));
}

TEST_F(ProfanityFilter, TakesTheServersListsInPlaceOfItsOwn) {
    // One for the culture counts before one for the name; what is no pattern costs only itself.
    Await(
        filter.UpdateSourcesAsync({{"en", {"\bturnip", "(", "x*", "le+k"}}, {"English", {"carrot"}}, {"xx", {"pea"}}}));
    // The list under "en" applies, so turnip and leeeks go, the latter with its final s, which the
    // pattern does not cover. Carrot stays because the list under "English" comes second, and pea
    // because "xx" is not in use. The word at the end stays because the new list replaces the
    // English one and is not added to it.
    EXPECT_EQ(filter.ReplaceAll(Chat, "Turnip leeeks carrot pea shit"), "****** ****** carrot pea shit");
    // Languages for which the server sent nothing keep their own lists, and so does the chat.
    EXPECT_TRUE(filter.Contains(Chat, "Arschloch"));
    EXPECT_TRUE(filter.Contains(Chat, "add me on telegram"));
    Await(filter.ResetSourcesAsync());
    // After the reset the lists are the shipped ones again, and nothing of the server's is left.
    EXPECT_EQ(filter.ReplaceAll(Chat, "turnip shit"), "turnip ****");
}
}
