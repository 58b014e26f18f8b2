/*
 * Shares a recipe as a file and shows how far that has come. Setup has to come before Started,
 * which begins the work only if there is a recipe. Share then runs as a task: it writes the card,
 * passes it to the device, deletes it and reports one outcome to End. Meanwhile Update polls the
 * progress, and ShowState keeps texts, badges and buttons in line with the state.
 */
#include "RecipeSharingPopup.h"

#include "engine/Engine.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/kitchen/recipes/card/RecipePdfConvertor.h"

void RecipeSharingPopup::Setup(Recipe shared, IngredientUnit chosen) {
    recipe = std::move(shared);
    unit = chosen;
}

void RecipeSharingPopup::Started() {
    AbstractPopupController::Started();
    ShowState(RecipeSharingState::eProcessing);
    if (recipe) (void)Share();
}

void RecipeSharingPopup::Update(float) {
    // Once End has changed the state, this no longer runs, so the full bar that End shows is not
    // overwritten.
    if (recipe && state == RecipeSharingState::eProcessing) ShowProgress(Project().RecipeController->cards->Progress());
}

// It goes on when the scene ends meanwhile, so that the file is deleted in any case.
Task<> RecipeSharingPopup::Share() {
    // The popup can be gone after a wait, so it is held by a reference that is tested again before
    // End is called.
    Ref<RecipeSharingPopup> self = this;
    Ref<RecipePdfConvertor> cards = Project().RecipeController->cards;
    std::string savedAs;
    // The outcome starts as the general error, so an exception or a refused share needs no
    // assignment of its own.
    RecipeSharingState outcome = RecipeSharingState::eGenericError;
    try {
        const FileResult<std::string> card = co_await cards->GeneratePdfForRecipe(*recipe, unit);
        if (card) {
            const auto shared = co_await Engine::Current().device.ShareFile(*card);
            // The card is deleted before the result is looked at, so a share that returns an error
            // leaves no file behind either.
            if (cards) cards->Delete(*card);
            if (shared)
                savedAs = shared->string(), outcome = RecipeSharingState::eProcessingComplete;
            else
                Log(LogLevel::Warn, "A recipe card was not shared: " + shared.error());
        } else {
            Log(LogLevel::Warn, "A recipe card was not written: " + card.error().ToText());
            // A full device is the one failure with a text of its own, as the player can do
            // something about it.
            if (card.error().code == std::errc::no_space_on_device) outcome = RecipeSharingState::eOutOfStorage;
        }
    } catch (const std::exception&) { LogError(std::current_exception(), "the card of a recipe"); }
    if (self) self->End(outcome, savedAs);
}

void RecipeSharingPopup::End(RecipeSharingState outcome, const std::string& savedAs) {
    ShowProgress(1);
    ShowState(outcome, savedAs);
    Fire(RecipeSharingSignal{.Context = "recipeSharingPopup",
                             .RecipeName = recipe->dishID,
                             .Outcome = outcome == RecipeSharingState::eProcessingComplete,
                             .Type = "Shared"});
}

void RecipeSharingPopup::ShowState(RecipeSharingState shown, const std::string& savedAs) {
    state = shown;
    const bool isDone = state == RecipeSharingState::eProcessingComplete,
               isProcessing = state == RecipeSharingState::eProcessing;
    title->text = texts[state].titleKey;
    descriptionText->LocaliseWithKey(texts[state].descriptionKey, {savedAs});
    progressRoot->SetActive(isProcessing);
    doneBadge->SetActive(isDone);
    // Both error states share this badge; their texts tell them apart.
    errorBadge->SetActive(!isDone && !isProcessing);
    closeButton->SetActive(!isProcessing);
    okButton->SetActive(!isProcessing);
}

void RecipeSharingPopup::ShowProgress(float progress) {
    progressBar->fill = progress;
    // The conversion cuts off the fraction: 0.996 gives 99%, so 100% does not appear before the
    // work is complete.
    progressText->text = fmt::format("{}%", int(progress * 100));
}

void RecipeSharingPopup::OnCloseButtonPressed() {
    // Without a recipe nothing was started that could end the processing state, so the popup has
    // to stay closable then.
    if (state != RecipeSharingState::eProcessing || !recipe) AbstractPopupController::OnCloseButtonPressed();
}

void RecipeSharingPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("texts", texts).Required();
    fields("title", title).Required();
    fields("descriptionText", descriptionText).Required();
    fields("progressText", progressText).Required();
    fields("progressBar", progressBar).Required();
    fields("progressRoot", progressRoot).Required();
    fields("errorBadge", errorBadge).Required();
    fields("doneBadge", doneBadge).Required();
    fields("closeButton", closeButton).Required();
    fields("okButton", okButton).Required();
}
