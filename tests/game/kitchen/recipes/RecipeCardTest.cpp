/*
 * Prints recipes as PDF cards and reads them back as text with the pdftotext program, which has to
 * be installed. The fixture starts the asynchronous printing and waits for the name of the file.
 * The tests look for phrases, languages and page numbers in the text, and at last send a card
 * through the sharing popup to see that the copy arrives and the original is deleted.
 */
#include "game/RunningGame.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"
#include "game/kitchen/recipes/popups/RecipeSharingPopup.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/Localisation/LocalisationManager.h"

#include <fstream>

static std::string TextOfPdf(const std::string& file, const char* options = "-layout") {
    std::string text;
    // The dash makes pdftotext write to its standard output, which is read through the pipe until
    // fread returns 0. The shared pointer closes the pipe with pclose.
    std::shared_ptr<FILE> reader(popen(fmt::format("pdftotext {} '{}' -", options, file).c_str(), "r"), pclose);
    for (char buffer[4096]; std::size_t size = fread(buffer, 1, sizeof buffer, reader.get());)
        text.append(buffer, size);
    return text;
}

static std::string Words(std::string text) {  // without the breaks of lines
    std::string words;
    // Line feeds and the form feeds between pages become spaces, so that a phrase is found even
    // where the card wraps it. The other bytes stay as they are, which keeps UTF-8 letters whole.
    for (char letter : text) words += letter == '\n' || letter == '\f' ? ' ' : letter;
    return words;
}

struct RecipeCards : RunningGame {
    RecipeController& recipes = *Project().RecipeController;
    const Recipe& wellington = *recipes.GetDishByRecipeNumber(3);
    std::string Print(const Recipe& recipe, IngredientUnit unit, const std::string& language = "") {
        // The coroutine below takes its lambda by value, so the captured recipe, unit and language
        // live in its frame after the temporary lambda is gone. A failed print writes "none", so
        // the wait ends then too and the caller gets a name that is no file.
        std::string file;
        (void)[ =, cards = recipes.cards, written = &file ](this auto)->Task<> {
            *written = (co_await cards->GeneratePdfForRecipe(recipe, unit, language)).value_or("none");
        }
        ();
        EXPECT_TRUE(WaitFor([&] { return !file.empty(); }, 600));
        return file;
    }
};

TEST_F(RecipeCards, SayWhatTheBookSays) {
    const std::string file = Print(wellington, IngredientUnit::Metric), text = Words(TextOfPdf(file, "-raw"));
    // No language was passed, so the name carries "en", that of the game.
    EXPECT_TRUE(file.ends_with("/RecipeData/Brevlin_BeefWellington_en_Metric.pdf")) << file;
    for (const char* part : {"Beef Wellington", "Serves 6", "400 g mushrooms, chopped very finely", "30 × 40 cm",
                             "its middle should reach 52", "Cooked with love by Zorbel", "Page 1/1"})
        EXPECT_TRUE(text.contains(part)) << part << "\n" << text;
    EXPECT_TRUE(Words(TextOfPdf(Print(wellington, IngredientUnit::Imperial), "-raw")).contains("14 oz mushrooms"));
}

TEST_F(RecipeCards, AreWrittenInAnyLanguageWithoutChangingThatOfTheGame) {
    EXPECT_TRUE(TextOfPdf(Print(wellington, IngredientUnit::Metric, "ja"), "-raw").contains("マッシュルーム"));
    EXPECT_TRUE(TextOfPdf(Print(wellington, IngredientUnit::Metric, "ar")).contains("زيت"));
    EXPECT_EQ(ServiceManager::Get<LocalisationManager>()->CurrentLanguage().LanguageCode, "en");
}

TEST_F(RecipeCards, LongRecipesGoOnOnFurtherPages) {
    Recipe longer = wellington;
    // Appends the whole list until there are at least count entries, so the result can be longer:
    // 7 steps repeated for 48 give 49. The list must not be empty, or the loop would not end.
    auto times = [](auto list, std::size_t count) {
        auto all = list;
        while (all.size() < count) all.insert(all.end(), list.begin(), list.end());
        return all;
    };
    // A reference into the copied recipe, so both assignments below change what is printed, while
    // the fixture's own recipe stays untouched.
    std::vector<MethodStep>& steps = longer.method[0].steps;
    steps = times(steps, 48);
    // Repeated steps would carry repeated numbers. Counting them anew gives the search below a
    // first, a middle and a late step to find, so that none is lost at the page break.
    for (std::size_t i = 0; i < steps.size(); ++i) steps[i].stepNumber = fmt::format("{}", i + 1);
    std::string text = TextOfPdf(Print(longer, IngredientUnit::Metric));
    EXPECT_TRUE(text.contains("2/2")) << text;
    for (int number : {1, 20, 48}) EXPECT_TRUE(text.contains(fmt::format("{} -", number))) << number;

    // Far more than fits: the card ends at three pages and the log tells of the fourth.
    steps = times(steps, 400);
    EXPECT_TRUE(TextOfPdf(Print(longer, IngredientUnit::Metric)).contains("3/3"));
    EXPECT_TRUE(logged.Take().contains("4th page"));
}

TEST(RecipeCardName, HoldsNothingThatLeadsToAnotherFolder) {
    // The colon and the spaces vanish, while the slash, the backslash and the line break each
    // become an underscore. The dots may stay, as without a separator they lead nowhere.
    EXPECT_EQ(RecipePdfConvertor::RecipeShareName("Pie: Part 1/2\\\n..", IngredientUnit::Metric, "en"),
              "Brevlin_PiePart1_2__.._en_Metric");
}

TEST_F(RecipeCards, AreSharedAndThenDeleted) {
    TemporaryFolder documents;
    OpenHome();
    const std::filesystem::path folder = std::filesystem::path(Print(wellington, IngredientUnit::Metric)).parent_path();
    // The writable folder comes first: its copy must still exist after the second pass, in which
    // sharing fails.
    for (bool canWrite : {true, false}) {
        game.engine.device.documents = canWrite ? documents.path : documents.path + "/missing/\1";
        // With a plain file of this name in the way, no folder can be made below it and the copy
        // has to fail.
        if (!canWrite) std::ofstream(documents.path + "/missing") << "a file, not a folder";
        auto popup = CurrentScene().PopupManager->Open<RecipeSharingPopup>(wellington, IngredientUnit::Metric);
        Step();
        popup->Escape();
        EXPECT_FALSE(popup->IsClosing()) << "before its end is known";
        Press("ShareRecipeOkButton");
        const std::string said = popup ? TextOf("RecipeSharingPopup descriptionText") : "";
        const std::string copy = documents.path + "/Brevlin_BeefWellington_en_Metric.pdf";
        EXPECT_EQ(said.contains(copy), canWrite) << said;
        EXPECT_TRUE(std::filesystem::exists(copy));
        // Holds for both passes: the printed card is deleted whether or not its copy could be
        // written.
        EXPECT_TRUE(std::filesystem::is_empty(folder));
        EXPECT_TRUE(WaitFor([&] { return !popup; }));
    }
    EXPECT_TRUE(logged.Take().contains("was not shared"));
}
