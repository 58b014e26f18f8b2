#pragma once
#include "RecipeEventController.h"
#include "game/framework/progress/RadialProgressBar.h"
#include "game/framework/time/TimerLabel.h"
#include "game/menu/PlayerAttention.h"

// The medallion of the recipe challenge: the dish with a ring of its stars, and how long the kitchen serves it.
class RecipeEventHUD : public Component {
public:
    bool ShowsWonStars() const;  // the challenge runs, and the level has not just unlocked its recipe
    Ref<SceneObject> VfxTarget() const { return icon->Object().Parent(); }
    void AllowUpdatingBar() { starsInFlight = 0; }

    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void ShowDish();
    void ShowState();
    float Progress() const;
    void OnPressed();

    Ref<RecipeEventController> event;
    Ref<RadialProgressBar> progressBar;
    Ref<Image> icon;
    Ref<TimerLabel> timeLabel;
    Ref<SceneObject> newTag, adMark, exclusiveTag, wonMark;
    std::string dishId;
    std::int64_t lastUpdate = 0;
    int starsInFlight = 0;  // of the last level, which the ring awaits
    float shownProgress = 0;
    PlayerAttention::Token filling;
};
