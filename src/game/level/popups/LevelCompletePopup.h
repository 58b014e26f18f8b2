#pragma once
#include "game/framework/popups/AbstractPopupWithSignInPanel.h"
#include "game/hub/MetaGameHandler.h"
#include "game/menu/DifficultyTheme.h"
#include "game/records/WinLossRewardIconFlag.h"

class Label;
class RewardRow;

// A view of something that was won, which comes in by a motion of its own.
class ILevelCompleteAnimatedMetaInfo {
public:
    virtual ~ILevelCompleteAnimatedMetaInfo() = default;
    virtual void OnShow() = 0;
};

// The result of a won level: its score, one star after another, and what else there is to win.  An early tap brings it
// all at once.
class LevelCompletePopup : public AbstractPopupWithSignInPanel, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelCompletePopup";

    struct Result {
        int score = 0, stars = 0;
        bool isSkipped = false;  // the player has no time for ceremonies
    };
    void Initialise(const Result& result);
    // Its button then leads to the popup of the next level, whose play button does that.
    void SetFTUEButtonAction(std::function<void()> playAction) { primaryAction = std::move(playAction); }
    bool leavesBackdrop = true;  // when it closes: the empty board is not seen again before the scene ends

    void Show() override;
    void Update(float seconds) override { timeShown += seconds; }
    void OnCloseButtonPressed() override;
    bool RequiresOverlay() const override { return false; }  // its clip asks for it
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void ShowItemsToWin(const WinLoseItems& rewards, const WinLoseItems& points);
    void SetupGiveawayProgressionEvent();
    Routine ShowStars(bool isSkipping);
    void OnTapped();
    void SkipAnimation();
    void ShowOverlay();
    void HideOverlay();
    void ShowZorbel();
    void PlayButtonPressed();

    Ref<Label> titleText, scoreValueText;
    std::string localisationKeyTitle;
    std::vector<Ref<::Animator>> starAnimators;
    float starAwardInitialWait = 0.5f, starAwardInterval = 0.25f;
    float skipToTime = 2;  // until then a tap skips
    Ref<SceneObject> itemsToWinRoot;
    std::vector<Ref<RewardRow>> itemsToWinRows;
    AcceptedIcons rewardsToShowOnWin = {WinLossRewardIconFlag::All}, pointsToShowOnWin;  // of events
    Ref<SceneObject> giveawayProgressBarView, backdrop;

    Result result;
    std::function<void()> primaryAction;
    float timeShown = 0;
    std::size_t shownStars = 0;
    bool areMetaInfosShown = false;
};
