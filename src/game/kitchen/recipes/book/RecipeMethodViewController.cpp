/*
 * Writes a recipe into two columns, one for each system of units, and lets the player switch
 * between them. BuildRecipe keeps a copy of the recipe, fills in the header and both columns and
 * sets every alpha to 0; Update then does the fading from frame to frame. ChooseUnit changes and
 * saves the unit without touching the alphas, which Update notices by itself. When the version of
 * the words changes, Update has both columns written again from the copy.
 */
#include "RecipeMethodViewController.h"

#include "RecipeSettingsModel.h"
#include "engine/Engine.h"
#include "game/framework/popups/PopupManager.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/kitchen/recipes/popups/RecipeSharingPopup.h"
#include "packages/Localisation/LocalisationManager.h"

void RecipeStepView::Show(const RecipeTexts::Line& step) {
    stepNumber->text = step.label;
    stepText->text = step.text;
    // Tests the beginning of the code, so that a regional form such as ar-EG counts as well. Other
    // languages keep the layout of the template.
    if (!ServiceManager::Get<LocalisationManager>()->CurrentLanguage().LanguageCode.starts_with("ar")) return;
    stepText->align = Align::Right;  // whole paragraphs: they begin where their readers do, and so does the number
    stepText->Object().SetSiblingIndex(0);
}

void RecipeStepView::Describe(Fields& fields) {
    fields("stepNumber", stepNumber).Required();
    fields("stepText", stepText).Required();
}

// ---- Writing a recipe ----

void RecipeMethodViewController::BuildRecipe(const Recipe& shown, const RecipeContextTransformationData& place) {
    // A copy, because the columns may be written again and the recipe shared long after this call.
    recipe = shown;
    unit = Project().Player->Model<PlayerBehaviour>()->PreferredUnit;
    // Opening the page is what makes a recipe count as seen; the list shows it without its new tag
    // once it is rebuilt.
    Project().RecipeController->SetRecipeAsSeen(shown.recipeNumber);

    const FeaturedDishController& featured = *MainMenu().FeaturedDishController;
    const bool isFeatured = shown.dishID == featured.CurrentlyShownFeaturedDishId();
    const bool isExclusive = featured.IsExclusiveDishId(shown.dishID);
    goldTitle->SetActive(isFeatured);
    blueTitle->SetActive(!isFeatured);
    pictureFrame->picture = isFeatured ? "kitchen-frame-gold" : "kitchen-frame";
    exclusiveTag->SetActive(isExclusive);
    titleText->text = shown.recipeNameKey;
    numberText->text = fmt::format("#{}", shown.recipeNumber);
    dishImage->picture = shown.PictureOfDish();
    place.ApplyTo(*dishPlace);
    picture->alpha = 0;

    // With both at 0 there is no old column to wait for, so the chosen one starts to fade in at
    // the next update.
    imperial.alpha = metric.alpha = 0;
    WriteColumns();
    methodScroll->SetPosition({0, 1});
    ApplyUnit();
    ShowSharingButtons(isExclusive);
}

void RecipeMethodViewController::WriteColumns() {
    // Noted for Update, which would otherwise write the columns anew in every frame.
    wordsVersion = Engine::Current().words.version;
    for (IngredientUnit each : {IngredientUnit::Imperial, IngredientUnit::Metric})
        BuildColumn(ColumnOf(each), RecipeTexts(*recipe, each));
}

void RecipeMethodViewController::BuildColumn(Column& column, const RecipeTexts& texts) {
    // Loops over a copy of the children, since destroying one may change the list it stands in.
    for (SceneObject* old : std::vector(column.content->Children())) old->Destroy();
    // Each line is created under the column's content in reading order: the yield, the
    // ingredients, then the method.
    yieldLine.Create(*column.content)->text = texts.yield;
    Write(column, texts.ingredients, "Info[RecipeBook_Ingredients]");
    Write(column, texts.method, "Info[RecipeBook_Method]");
}

void RecipeMethodViewController::Write(Column& column, const std::vector<RecipeTexts::Group>& groups,
                                       const char* headingKey) {
    sectionHeader.Create(*column.content)->text = headingKey;
    for (const RecipeTexts::Group& group : groups) {
        // A group without a heading adds no empty line for it.
        if (!group.heading.empty()) groupHeader.Create(*column.content)->text = group.heading;
        // The label decides the kind of line: one without a label becomes an ingredient line, one
        // with a label a step with its number beside it.
        for (const RecipeTexts::Line& line : group.lines)
            if (line.label.empty())
                ingredientLine.Create(*column.content)->text = line.text;
            else
                step.Create(*column.content)->Show(line);
    }
}

// ---- Grams or cups ----

void RecipeMethodViewController::ChooseUnit(IngredientUnit chosen) {
    unit = chosen;
    Player& player = *Project().Player;
    // Set before the save is requested, so that the new choice is there to be written.
    player.Model<PlayerBehaviour>()->PreferredUnit = chosen;
    player.RequestWriteProgressSaveDataToExternal("Recipe Units", {.forceOfflineSave = true});
    // Stopped first, or a scroll still under way could carry the page off the position set next.
    methodScroll->StopMovement();
    methodScroll->SetPosition({0, 1});
    ApplyUnit();
}

// Switches only the markers of the buttons. The columns themselves follow in Update, one after the
// other.
void RecipeMethodViewController::ApplyUnit() {
    for (IngredientUnit each : {IngredientUnit::Imperial, IngredientUnit::Metric}) {
        ColumnOf(each).activeMarker->SetActive(each == unit);
        ColumnOf(each).inactiveMarker->SetActive(each != unit);
    }
}

// The old column leaves before the new one comes, as they differ in height.
void RecipeMethodViewController::Update(float seconds) {
    // Before the first BuildRecipe there is no recipe, and WriteColumns would read an empty
    // optional.
    if (recipe && wordsVersion != Engine::Current().words.version) WriteColumns();  // in another language
    // At the default speed of 6 and 60 frames a second the change is 0.1 a frame: about ten frames
    // for the old column to go and ten for the new one to come, a third of a second in all.
    const float change = seconds * fadeSpeed;
    picture->alpha = std::min(picture->alpha + change, 1.0f);
    Column& chosen = ColumnOf(unit);
    Column& other = ColumnOf(unit == IngredientUnit::Metric ? IngredientUnit::Imperial : IngredientUnit::Metric);
    // If the player changes back halfway, say with the old column at 0.4, that column is the
    // chosen one again and rises from 0.4 without a jump.
    if (other.alpha > 0)
        other.alpha = std::max(other.alpha - change, 0.0f);
    else
        chosen.alpha = std::min(chosen.alpha + change, 1.0f);
    for (Column* column : {&chosen, &other}) {
        column->content->alpha = column->alpha;
        // A column that has faded out is switched off altogether, so it cannot take up room beside
        // the other.
        column->content->SetActive(column->alpha > 0);
    }
}

// ---- Sharing ----

void RecipeMethodViewController::ShowSharingButtons(bool isExclusive) {
    const bool isActive =
        Project().GlobalRemoteSettingsProvider->GetDataModelCopy<RecipeSettingsModel>().recipeSharingActive;
    printButton->SetActive(isActive);
    // An exclusive dish keeps its print button but cannot be shared.
    shareButton->SetActive(isActive && !isExclusive);
}

void RecipeMethodViewController::TryShareRecipe() {
    // Without a recipe there is nothing to hand to the popup, and reading the optional would be
    // undefined.
    if (!recipe) return;
    CurrentScene().PopupManager->OpenAbove<RecipeSharingPopup>(*recipe, unit);
}

void RecipeMethodViewController::Describe(Fields& fields) {
    using Self = RecipeMethodViewController;
    fields("titleText", titleText).Required();
    fields("numberText", numberText).Required();
    fields("goldTitle", goldTitle).Required();
    fields("blueTitle", blueTitle).Required();
    fields("exclusiveTag", exclusiveTag).Required();
    fields("dishPlace", dishPlace).Required();
    fields("picture", picture).Required();
    fields("pictureFrame", pictureFrame).Required();
    fields("dishImage", dishImage).Required();
    fields("methodScroll", methodScroll).Required();
    fields("shareButton", shareButton).Required();
    fields("printButton", printButton).Required();
    fields("imperialColumn", imperial.content).Required();
    fields("imperialActive", imperial.activeMarker).Required();
    fields("imperialInactive", imperial.inactiveMarker).Required();
    fields("metricColumn", metric.content).Required();
    fields("metricActive", metric.activeMarker).Required();
    fields("metricInactive", metric.inactiveMarker).Required();
    fields("yieldLine", yieldLine).Required();
    fields("sectionHeader", sectionHeader).Required();
    fields("groupHeader", groupHeader).Required();
    fields("ingredientLine", ingredientLine).Required();
    fields("step", step).Required();
    fields("fadeSpeed", fadeSpeed);
    fields.Operation("OnMetricButtonPressed", &Self::OnMetricButtonPressed).Required();
    fields.Operation("OnImperialButtonPressed", &Self::OnImperialButtonPressed).Required();
    fields.Operation("OnCloseButtonPressed", &Self::OnCloseButtonPressed).Required();
    fields.Operation("TryShareRecipe", &Self::TryShareRecipe).Required();
    // Both buttons open the same popup, with the recipe and the unit chosen at that moment.
    fields.Operation("TryPrintRecipe", &Self::TryShareRecipe).Required();
}
