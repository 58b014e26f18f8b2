#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/ScrollRects.h"
#include "game/kitchen/recipes/RecipeTexts.h"
#include "game/kitchen/recipes/featured/DishOnPlate.h"

// A numbered step of a recipe.
class RecipeStepView : public Component {
public:
    void Show(const RecipeTexts::Line& step);
    void Describe(Fields& fields) override;

private:
    Ref<Label> stepNumber, stepText;
};

// The page of one recipe: what goes into it and how it is cooked, in grams or in cups.  Both are written once; the
// buttons cross-fade between them, and the player's choice is kept.
class RecipeMethodViewController : public Component {
public:
    Event<> GoBack;
    void BuildRecipe(const Recipe& recipe, const RecipeContextTransformationData& place);

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    struct Column {  // a recipe in one system of units
        Ref<SceneObject> content, activeMarker, inactiveMarker;
        float alpha = 0;
    };
    Column& ColumnOf(IngredientUnit which) { return which == IngredientUnit::Metric ? metric : imperial; }
    void WriteColumns();
    void BuildColumn(Column& column, const RecipeTexts& texts);
    void Write(Column& column, const std::vector<RecipeTexts::Group>& groups, const char* headingKey);
    void ApplyUnit();
    void ChooseUnit(IngredientUnit chosen);
    void OnMetricButtonPressed() { ChooseUnit(IngredientUnit::Metric); }
    void OnImperialButtonPressed() { ChooseUnit(IngredientUnit::Imperial); }
    void OnCloseButtonPressed() { GoBack.Raise(); }
    void ShowSharingButtons(bool isExclusive);
    void TryShareRecipe();

    Ref<Label> titleText, numberText;
    Ref<SceneObject> goldTitle, blueTitle, exclusiveTag, dishPlace, picture;
    Ref<Image> pictureFrame, dishImage;
    Ref<AutoScrollRect> methodScroll;
    Ref<SceneObject> shareButton, printButton;
    Column imperial, metric;
    Template<Label> yieldLine, sectionHeader, groupHeader, ingredientLine;
    Template<RecipeStepView> step;
    float fadeSpeed = 6;  // of the alpha, a second

    IngredientUnit unit = IngredientUnit::Imperial;
    std::optional<Recipe> recipe;
    int wordsVersion = 0;  // that it was written with
};
