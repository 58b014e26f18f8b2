#pragma once
#include "RecipeEventController.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

enum class RecipeEventState { Running, Won, Lost, Mystery };

// The dish of the recipe challenge: its stars, and an advert for more.  A full dish leads to the ceremony, a missed one
// can be bought, and after it comes the dish that is served now.
class RecipeEventPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RecipeEventPopup";
    static Ref<RecipeEventPopup> Create(const std::string& context);  // for analytics: who has opened it
    static void Open(const std::string& context);  // for a dish that is won already: when the next one comes

    void Setup(const std::string& context);
    void InitWithSpoofData() override;
    void Update(float) override;
    void OnCloseButtonPressed() override;
    void Escape() override { OnCloseButtonPressed(); }
    void Describe(Fields& fields) override;

private:
    void SwitchTo(RecipeEventState next);
    void ShowDish();
    void OfferAd();
    void OnWatchAdButtonPressed();
    Task<> WatchAd();
    void FlyStars(int stars);
    void PurchaseButtonClicked();
    void OpenShop();
    void OnUpdatePressed();

    void Report();

    Ref<RecipeEventController> event;
    const Recipe* recipe = nullptr;
    std::string dishId, context, outcome = "PopupClosed";
    RecipeEventState state = RecipeEventState::Running;
    int stars = 0, goal = 0;
    bool isBought = false, hasWatchedAd = false;
    Task<> watching;

    std::vector<Ref<SceneObject>> stateViews;  // by state
    Ref<SceneObject> dishPlace, exclusiveTag, newTag, closeButton, adButton, fanfare;
    Ref<Image> coveredDish, prize;
    Ref<Label> title, description, adButtonText, price;
    Ref<GoalBar> starsProgressBar;
    Ref<AnimatedTimerLabel> timer;
    PopupCoinBalance coinBalance;
};
