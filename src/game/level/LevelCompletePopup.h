#pragma once
#include "game/framework/AbstractPopupController.h"

class Label;
class RewardRow;

// The result of a won level: its score, one star after another, and what else there is to win.  A tap brings it all at
// once.
class LevelCompletePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelCompletePopup";

    struct Result {
        int level = 0, score = 0, stars = 0;
        bool isSkipped = false;  // the player has no time for ceremonies
    };
    void Initialise(const Result& result);
    void Show() override;
    void OnCloseButtonPressed() override { Close(true); }
    bool RequiresOverlay() const override { return false; }  // it covers everything
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Routine ShowStars(bool isSkipping);
    void SkipAnimation();
    void PlayButtonPressed();

    Ref<Label> titleText, scoreValueText;
    Ref<::Animator> star1, star2, star3;
    Ref<RewardRow> itemsToWin;
    std::vector<std::string> headers;  // the title is one of them, with the number of the level
    float starAwardInitialWait = 0.5f, starAwardInterval = 0.25f;
    Result result;
    Routine stars;
    int shownStars = 0;
    bool hasSkipped = false;
};
