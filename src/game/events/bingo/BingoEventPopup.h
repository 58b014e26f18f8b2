/*
 * Declares the state that the steps of a call share, since each step returns and a timer, clip or
 * tap starts the next. calledNumber, isSkipModeOn and isOnBoard concern the number on show and are
 * set anew with each, while readyToClaim and drawn last across numbers. The members from
 * patternRewardPrefab on are filled through Describe.
 */
#pragma once
#include "BingoEventBoard.h"
#include "BingoPatternView.h"
#include "game/events/popups/EventPopup.h"

// The card, the prizes, and the calling of numbers, one after another.  The clips of the drawn cupcake lead on from one
// step to the next; a tap skips the present one.  A completed pattern stops the calling until its prize is claimed.
class BingoEventPopup : public PopupOf<BingoEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BingoEventPopup";
    void CheckForPrizeWin(float delay, bool isOnStart);
    void Escape() override;
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    void ShowTexts();
    void SetupBingoPatternsAndPrizes();
    // Needs the event to be set.
    void UpdateVisuals() { currencyBalance->text = std::to_string(event->Collected()); }
    void GotoNormalPopupMode();
    void GotoBakeMode();
    Routine AttractToButton();
    Routine ShineNowAndThen();

    // ---- Calling numbers ----
    void BakeNewBatch();
    void CheckIfShouldCallNextNumber(float delay, bool isOnStart);
    void CallNextNumber();
    void CheckBoardForCalledNumber();
    void ShowHit();
    void PlaceCupcake();
    // Gives CheckForPrizeWin the shape of a Step, which takes no arguments.
    void CheckAfterCupcake() { CheckForPrizeWin(0, /*isOnStart=*/false); }
    void ContinueAfterDud();
    using Step = void (BingoEventPopup::*)();
    void Continue(float seconds, Step next);
    Routine WaitAndDo(float seconds, Step next);
    Routine FlyToBoard();
    void OnTappedSkip();

    void EnteringAnimationFinished();
    void MatchAnimationFinished();
    // Only redraws the balance; the dud was paid for earlier, in CheckBoardForCalledNumber.
    void GiveDudCurrencyReward() { UpdateVisuals(); }
    void DudAnimationExitFinished();

    // ---- The ways out ----
    void GoToClaimPatternRewardScreen();
    // Keeps quiet when the popup closes to show a prize, as the player hasn't left the event.
    void Report() override {
        if (!leadsToPrize) PopupOf::Report();
    }
    void ShowShopPopup();
    void ShowInfoPopup() { faqTooltipObj->SetActive(true); }
    void ClosePopupAndContinueFlow();
    void Leave();
    void FireBingoNumbersDrawnAnalytic(const char* drawOutcome);

    std::vector<Ref<BingoPatternView>> patterns;
    int calledNumber = 0;
    // 0 means none. While it is set, no batch can be bought.
    int readyToClaim = 0;  // the id of a pattern
    bool hasBegun = false, isSkipModeOn = false, isOnBoard = false, leadsToPrize = false;
    // pending holds the one step that is waiting; Continue replaces it.
    Routine pending, flight, attracting, shining;
    RandomNumberProvider random;
    struct Drawn {  // since the last report
        int numbers = 0, matching = 0, tokens = 0;
    } drawn;
    std::string analyticContext;

    Template<BingoPatternView> patternRewardPrefab;
    Ref<SceneObject> patternRewardsContainer, faqTooltipObj, notEnoughTicketsToBakeObj, tapToSkip, confetti;
    Ref<BingoEventBoard> bingoEventBoard;
    // "class" is needed because the inherited member Animator hides the type of the same name.
    Ref<class Animator> currencyAnimator, getTicketsButtonAnimator, bakeButtonAnimator, callingCupcakeAnimator,
        boardAnimator;
    Ref<Label> homeInfo, callingCupcakeNumber, dudCurrencyRewardLabel, faqDescriptionLabel, currencyBalance,
        bakeButtonLabel, bakeCostLabel, getCurrencyButtonLabel;
    Ref<Image> cupcakeImage, cupcakeBlurImage, flyingCupcake, winRays, winScene;
    std::string bakeSuccessfulSoundFx, bakeUnsuccessfulSoundFx;
    // In seconds, like the intervals below.
    float initialStart = 1.5f, timeBetweenCupcakes = 2, timeBetweenCupcakePlacementAndPatternCheck = 2.5f;
    float minIntervalBetweenRandomBoardShines = 3, maxIntervalBetweenRandomBoardShines = 7;
    float intervalBetweenButtonAttractAnimations = 4;
};
