#pragma once
#include "RecipeCard.h"
#include "packages/FileManagement/FileSystem.h"

// Writes recipes as PDF cards.  The drawing happens beside the game.
class RecipePdfConvertor : public Tracked {
public:
    explicit RecipePdfConvertor(const std::string& playersFolder) : files(playersFolder + "/RecipeData") {}

    // Gives the file's whole path.  Without a language it is the player's.
    Task<FileResult<std::string>> GeneratePdfForRecipe(Recipe recipe, IngredientUnit unit, std::string language = "");
    float Progress() const { return *progress; }  // of the last card, 0 to 1
    void Delete(const std::string& path) const;   // once it has been shared

    // Without extension.  The name of a dish may be a downloaded text.
    static std::string RecipeShareName(const std::string& dishName, IngredientUnit unit, const std::string& language);

private:
    static RecipeCard CardOf(const Recipe& recipe, IngredientUnit unit, const std::string& language);
    const UnencryptedFileSystem files;
    std::shared_ptr<std::atomic<float>> progress = std::make_shared<std::atomic<float>>();
};
