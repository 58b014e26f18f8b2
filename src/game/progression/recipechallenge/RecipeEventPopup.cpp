/*
 * Runs the popup as a small state machine. Setup picks the dish and the first state, and SwitchTo
 * sets up all that depends on the state. Running turns into Won when the stars of an advert have
 * filled the bar, or into Lost when the kitchen stops serving the dish; a purchase turns Lost into
 * Won. Closing then decides what follows: the ceremony for Won, the dish served now for Lost. The
 * stars, goal and outcome gathered on the way go to analytics when the popup closes.
 */
#include "RecipeEventPopup.h"

#include "RecipeEventWinPopup.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/kitchen/recipes/featured/DishOnPlate.h"
#include "game/kitchen/recipes/popups/RecipePopups.h"
#include "game/level/LevelServices.h"
#include "game/menu/MenuServices.h"
#include "packages/RateUs/RateUsService.h"

using enum RecipeEventState;

Ref<RecipeEventPopup> RecipeEventPopup::Create(const std::string& context) {
    auto popup = LoadScreen<RecipeEventPopup>(PopupPath);
    popup->Setup(context);
    return popup;
}

void RecipeEventPopup::Open(const std::string& context) {
    const auto event = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
    if (event->IsWon(event->DishToCook()))
        CurrentScene().PopupManager->Open<RecipeEventInactivePopup>();
    else
        CurrentScene().PopupManager->Open(Create(context));
}

void RecipeEventPopup::Setup(const std::string& openedFrom) {
    event = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
    context = openedFrom;
    dishId = event->DishToCook();
    // The tag must be set before MarkDishAsSeen, which settles the change that HasDishChanged
    // reports.
    newTag->SetActive(event->HasDishChanged() && event->IsServedNow(dishId));
    if (event->IsServedNow(dishId)) event->MarkDishAsSeen();  // an earlier one stays until it is won or given up
    recipe = Project().RecipeController->GetRecipeForDishId(dishId);
    timer->SetupTimerVerbose(
        [] { return std::chrono::seconds(MainMenu().FeaturedDishController->GetTimeUntilNextDish()); },
        TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
    coinBalance.OnPressed.Add(this, &RecipeEventPopup::OpenShop);
    OnPopupClosed.Add(this, &RecipeEventPopup::Report);
    // Without a recipe ShowDish has nothing to read, so Mystery skips it. The other states may
    // rely on recipe being set.
    if (!recipe) return SwitchTo(Mystery);
    // ShowDish fills goal, which the text of Running needs, so it comes before SwitchTo.
    ShowDish();
    // Readiness is asked first: a full dish can still be won after the kitchen has stopped serving
    // it.
    SwitchTo(event->IsReady(dishId) ? Won : event->IsServedNow(dishId) ? Running : Lost);
}

void RecipeEventPopup::ShowDish() {
    title->text = recipe->ShortenedRecipeNameKey();
    exclusiveTag->SetActive(MainMenu().FeaturedDishController->IsExclusiveDishId(dishId));
    coveredDish->Object().SetActive(!ServeDish(*recipe, RecipeContextFlags::RecipeEventPopup, *dishPlace));
    prize->picture = event->PrizeFor(*recipe);
    stars = event->GetStarsForDish(dishId), goal = event->GetStarsMaxCountForDish(dishId);
    starsProgressBar->Show(stars, goal);
    price->LocaliseWithKey(
        "Prompt[GetRecipe]",
        {"<sprite name=\"coin\"> " + LocalisationUtils::GetLocalisedDouble(event->GetCoinsCostForPastDish(*recipe))});
}

void RecipeEventPopup::SwitchTo(RecipeEventState next) {
    state = next;
    // The views follow the order of the enum: 0 Running, 1 Won, 2 Lost, 3 Mystery. A new state
    // needs a view at its own index.
    for (std::size_t i = 0; i < stateViews.size(); ++i) stateViews[i]->SetActive(i == std::size_t(state));
    // A mastery level below 0 means that the player does not have the recipe yet, so the text
    // offers the recipe itself and not a medal.
    const bool isLocked = recipe && Project().RecipeController->GetMasteryLevelForRecipe(recipe) < 0;
    static const std::map<RecipeEventState, const char*> texts = {{Won, "Info[RecipeChallenge_Won]"},
                                                                  {Lost, "Info[RecipeChallenge_Lost]"},
                                                                  {Mystery, "Info[RecipeChallenge_Update]"}};
    if (state == Running)
        description->LocaliseWithKey(isLocked ? "Info[RecipeChallengeStars_Description]"
                                              : "Info[RecipeChallengeStars_Description_Medal]",
                                     {goal});
    else
        description->text = texts.at(state);
    timer->Object().Parent()->SetActive(state == Running);
    starsProgressBar->Object().SetActive(state != Mystery);
    closeButton->SetActive(state != Won);
    fanfare->SetActive(state == Won);
    if (state == Won) PlaySoundEffect("ui/recipeBook_complete");
    if (state == Lost && !IsClosing())
        coinBalance.ShowIn(*this);
    else
        coinBalance.End();
    OfferAd();
}

void RecipeEventPopup::Update(float) {
    // The time can run out while the popup is open. Only Running gives way to Lost, so a dish that
    // is already shown as Won stays so.
    if (state == Running && !IsClosing() && !event->IsServedNow(dishId)) SwitchTo(Lost);
}

// ---- An advert for stars ----

void RecipeEventPopup::OfferAd() {
    const MenuServices& menu = MenuServices::Current();
    adButton->SetActive(state == Running && !hasWatchedAd && menu.IsAdAvailable(AdPlacements::RecipeEvent));
    adButtonText->LocaliseWithKey("Prompt[RecipeChallengeStars_WatchAd]", {event->StarsPerAd()});
    // The advert is requested as soon as its button is shown, ahead of the press.
    if (adButton->IsActiveSelf()) menu.ads->RequestAd(AdPlacements::RecipeEvent, "");
}

void RecipeEventPopup::OnWatchAdButtonPressed() {
    // The task stays unended while an advert is on, so a second press cannot start another one.
    // After a watched advert hasWatchedAd closes the offer for the life of this popup; a failed
    // one leaves it open.
    if (state == Running && !hasWatchedAd && watching.IsEnded() && !IsClosing()) watching = WatchAd();
}

// The stars are the player's, whatever has become of the popup meanwhile.
Task<> RecipeEventPopup::WatchAd() {
    // The popup may be gone when the advert ends, so what is needed after the wait is copied here,
    // and members are not touched until self has been tested.
    Ref<RecipeEventPopup> self = this;
    Ref<RecipeEventController> challenge = event;
    const std::string dish = dishId;
    const bool isWatched = co_await MenuServices::Current().ads->TryShowAd(AdPlacements::RecipeEvent);
    // The stars are given before the test of self, so a closed popup does not cost the player the
    // reward.
    const int starsNow = isWatched && challenge ? challenge->GiveAdStars(dish) : 0;
    if (!self) co_return;
    outcome = isWatched ? "AdWatched" : "AdWatchFailed";
    if (!isWatched) co_return;
    hasWatchedAd = true;
    stars = starsNow;
    FlyStars(event->StarsPerAd());
    OfferAd();
}

void RecipeEventPopup::FlyStars(int quantity) {
    auto fillBar = [self = Ref(this)] {
        if (!self) return;
        self->starsProgressBar->FillTo(self->stars, self->goal, [self] {
            // The switch waits until the bar is full to the eye, and tests the state again because
            // the popup may have moved on during the flight. With 8 stars of 10 and 2 from the
            // advert the dish is ready and turns to Won; with 1 it stays Running.
            if (self && self->state == Running && self->event->IsReady(self->dishId)) self->SwitchTo(Won);
        });
    };
    CurrentScene().CollectionManager->CollectItem({.type = "Star",
                                                   .start = adButton,
                                                   .end = &starsProgressBar->Object(),
                                                   .vfxQuantity = quantity,
                                                   .OnFirstComplete = fillBar});
}

// ---- A dish whose time is over ----

void RecipeEventPopup::PurchaseButtonClicked() {
    if (state != Lost || IsClosing()) return;
    // The price is read before the purchase, so the signal reports what was asked, whatever the
    // purchase changes.
    const int coins = event->GetCoinsCostForPastDish(*recipe);
    // With too few coins the state stays Lost, so the player can come back from the shop and press
    // again.
    if (!event->BuyRecipe(*recipe)) return OpenShop();
    Fire(CurrencySpentSignal{coins, "RecipeEventPopup", "Stars", coins, 0});
    // The ceremony is told of the purchase and does not win the recipe a second time.
    isBought = true;
    stars = goal;
    starsProgressBar->FillTo(goal, goal, nullptr);
    SwitchTo(Won);
}

void RecipeEventPopup::OpenShop() { MenuServices::Current().OpenShop("buy_recipe_stamps_out_of_coins", "Coins"); }

void RecipeEventPopup::OnUpdatePressed() {
    Project().ReviewService->OpenStorePage();
    OnCloseButtonPressed();
}

// ---- The end ----

void RecipeEventPopup::OnCloseButtonPressed() {
    if (IsClosing()) return;
    // The outcome is set before the base class closes the popup, so that Report sends it. It
    // replaces an earlier result of an advert.
    if (state == Won) outcome = "UnlockRecipe";
    AbstractPopupController::OnCloseButtonPressed();
    if (state == Won) return RecipeEventWinPopup::Open(*recipe, isBought);
    // A won dish has returned above. For the others closing settles the change of dish, and so a
    // lost dish is given up here; Open after it then finds the dish that is served now.
    event->MarkDishAsSeen();
    if (state == Lost) Open("ClosingRecipeEventPopupWhenLost");
}

void RecipeEventPopup::Report() { Fire(EventInteractionSignal{"recipe_event", context, goal, stars, outcome}); }

void RecipeEventPopup::InitWithSpoofData() {
    MainMenu().FeaturedDishController->UpdateInMenu();  // outside the main menu no dish is served
    Setup("DEBUG");
}

void RecipeEventPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    coinBalance.Describe(fields);
    fields("stateViews", stateViews).Required();
    fields("dishPlace", dishPlace).Required();
    fields("exclusiveTag", exclusiveTag).Required();
    fields("newTag", newTag).Required();
    fields("closeButton", closeButton).Required();
    fields("adButton", adButton).Required();
    fields("fanfare", fanfare).Required();
    fields("coveredDish", coveredDish).Required();
    fields("prize", prize).Required();
    fields("title", title).Required();
    fields("description", description).Required();
    fields("adButtonText", adButtonText).Required();
    fields("price", price).Required();
    fields("starsProgressBar", starsProgressBar).Required();
    // The key differs from the member's name, so renaming one does not rename the other.
    fields("countdown", timer).Required();
    fields.Operation("OnWatchAdButtonPressed", &RecipeEventPopup::OnWatchAdButtonPressed).Required();
    fields.Operation("PurchaseButtonClicked", &RecipeEventPopup::PurchaseButtonClicked).Required();
    fields.Operation("OnUpdatePressed", &RecipeEventPopup::OnUpdatePressed).Required();
}
