/*
 * Describes, as game settings, which recipes are shown in twos and under which heading.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Two recipes that the book shows together.
struct RecipePair {
    std::string RecipeNameKey;
    // These are matched with Recipe::recipeNumber, not with dish IDs.
    int RecipeId1 = 0, RecipeId2 = 0;

    void Describe(Fields& fields) {
        fields("RecipeNameKey", RecipeNameKey);
        fields("RecipeId1", RecipeId1);
        fields("RecipeId2", RecipeId2);
    }
};

struct RecipePairModel : GameSettingsDataModel {
    static constexpr auto key = "qj.recipe-pair-model.v1";
    std::vector<RecipePair> RecipePairs;
    void Describe(Fields& fields) override { fields("RecipePairs", RecipePairs); }
};
