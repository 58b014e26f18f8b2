/*
 * Turns a recipe into a PDF file in the folder of the convertor. The card's texts and file name
 * are gathered first, while the game's language is switched for a moment; drawing and saving then
 * run on a worker with copies of all they need. The progress value is shared between both sides,
 * so the game can read it while the worker sets it.
 */
#include "RecipePdfConvertor.h"

#include "engine/Engine.h"
#include "game/framework/text/LocalisationUtils.h"
#include "packages/Localisation/LocalisationManager.h"

static constexpr auto productTitle = "Brevlin";

namespace {
// The texts of a card may be in another language than the game.
struct SpokenLanguage {
    explicit SpokenLanguage(const std::string& wanted) {
        if (!wanted.empty()) manager->SetCurrentLanguage(wanted);
    }
    ~SpokenLanguage() {
        // Puts the language back on every way out of the scope, but only if it has changed.
        if (Current() != before) manager->SetCurrentLanguage(before);
    }
    std::string Current() const { return manager->CurrentLanguage().LanguageCode; }

    const Ref<LocalisationManager> manager = ServiceManager::Get<LocalisationManager>();
    // Read before the constructor's body switches the language. It must stay declared after
    // manager, which Current uses.
    const std::string before = Current();
};
}

std::string RecipePdfConvertor::RecipeShareName(const std::string& dishName, IngredientUnit unit,
                                                const std::string& language) {
    std::string name;
    // Goes byte by byte; bytes of UTF-8 letters pass unchanged. "Fish & Chips/Peas" becomes
    // "Fish&Chips_Peas", so a slash in a name can't lead into another folder.
    for (unsigned char letter : dishName)
        if (letter == '/' || letter == '\\' || letter < ' ' || letter == 0x7f)
            name += '_';
        else if (letter != ':' && letter != ' ')
            name += char(letter);
    return fmt::format("Brevlin_{}_{}_{}", name, language, unit == IngredientUnit::Metric ? "Metric" : "Imperial");
}

// Must be called while the wanted language is set, since the texts come from the current one;
// `language` is only noted on the card.
RecipeCard RecipePdfConvertor::CardOf(const Recipe& recipe, IngredientUnit unit, const std::string& language) {
    const Pictures& pictures = Engine::Current().pictures;
    auto words = [](const char* key) { return LocalisationUtils::GetLocalisedTextFromKey(key); };
    return {.texts = RecipeTexts(recipe, unit),
            .ingredientsHeading = words("Info[RecipeBook_Ingredients]"),
            .methodHeading = words("Info[RecipeBook_Method]"),
            .footer = words("Heading[Recipe_PDFFooter]"),
            .author = productTitle,
            .language = language,
            .logo = pictures.TryFind("Recipes/SharedAssets/VXLogo"),
            .dish = pictures.TryFind(recipe.imagePath),
            .badges = {pictures.TryFind("Recipes/SharedAssets/AndroidBanner"),
                       pictures.TryFind("Recipes/SharedAssets/AppleBanner"),
                       pictures.TryFind("Recipes/SharedAssets/AmazonBanner")}};
}

Task<FileResult<std::string>> RecipePdfConvertor::GeneratePdfForRecipe(Recipe recipe, IngredientUnit unit,
                                                                       std::string language) {
    *progress = 0;
    std::optional<RecipeCard> card;
    std::string file;
    {
        // This scope must end before the co_await, or the game would go on in the card's language
        // while the worker draws.
        SpokenLanguage spoken(language);
        card = CardOf(recipe, unit, spoken.Current());
        file = RecipeShareName(card->texts.name, unit, spoken.Current()) + ".pdf";
    }
    // Captures copies and the shared progress instead of `this`, so the worker doesn't depend on
    // the convertor staying alive.
    co_return co_await RunOnWorker([card = *card, file, files = files, progress = progress] {
        const std::string pdf = card.Draw([&](float value) { *progress = value; });
        const FileResult<> saved = files.SaveFile(file, pdf);
        *progress = 1;
        return saved ? FileResult<std::string>(files.GetPath(file)) : std::unexpected(saved.error());
    });
}

// A failure is only logged, so the caller doesn't learn of it.
void RecipePdfConvertor::Delete(const std::string& path) const {
    if (auto deleted = files.DeleteFile(path); !deleted)
        Log(LogLevel::Warn, "Unable to delete generated recipe PDF after sharing. " + deleted.error().ToText());
}
