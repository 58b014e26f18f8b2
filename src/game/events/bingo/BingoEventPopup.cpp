/*
 * Sells batches of numbers and plays them out one at a time on the card. CallNextNumber shows the
 * front number of the batch, CheckBoardForCalledNumber takes it off and tells hit from dud, and
 * both paths lead back to CheckIfShouldCallNextNumber, a hit by way of CheckForPrizeWin. The steps
 * don't call each other in one go: a timer, the end of a clip or a tap starts the next, and
 * isSkipModeOn keeps a clip from repeating what a tap has done. A win halts this loop until the
 * prize is claimed.
 */
#include "BingoEventPopup.h"

#include "BingoEventRewardPopup.h"
#include "BingoEventShopPopup.h"
#include "BingoLeavePopup.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/CoroutineUtils.h"

static constexpr int bakeFlowLayer = 1;  // the clips of the buttons and of a win, beside those of every popup

void BingoEventPopup::OnSetup() {
    outcome = "Closed";
    ShowTexts();
    UpdateVisuals();
    bingoEventBoard->Setup(*event);
    SetupBingoPatternsAndPrizes();
    GotoNormalPopupMode();
    // Waits for the intro, then picks up what an earlier visit left: a prize to claim, or numbers
    // paid for but not called. hasBegun makes this happen once, even if the intro reports its end
    // again.
    OnIntroFinished.Add(this, [this] {
        if (!std::exchange(hasBegun, true)) CheckForPrizeWin(initialStart, /*isOnStart=*/true);
    });
}

void BingoEventPopup::ShowTexts() {
    const BingoSegmentation& rules = event->CurrentSegmentation();
    if (event->IsLastChance()) {
        title->text = event->Text("BingoLastChanceHeadingRel");
        if (event->CanPurchaseBingoBall()) homeInfo->text = "Info[Bingo_LastChance]";  // which speaks of tickets left
    }
    CountTo(event->EndTime, event->Text("EventEndsInLabelRel"), event->Text("EventEndedLabelRel"));
    faqDescriptionLabel->text = event->TextWith("BingoFAQInfoRel", rules.HighestBingoNumber);
    bakeButtonLabel->text = event->TextWith("BingoHomePromptRel", rules.BingoPlayCost);
    bakeCostLabel->text = std::to_string(rules.BingoPlayCost);
    // The cost gets a label of its own only if the raw text has no parameter for it; otherwise the
    // button would show the price twice.
    bakeCostLabel->Object().SetActive(
        LocalisationUtils::ExtractParamsFromText(event->Text("BingoHomePromptRel")).empty());
    dudCurrencyRewardLabel->text = fmt::format("+{}", rules.BingoCurrencyEarnedPerDud);
    getCurrencyButtonLabel->text =
        event->Text(event->CanWatchAd() ? "BingoHomeGetCurrencyAdAvailableRel" : "BingoHomeGetCurrencyRel");
}

void BingoEventPopup::SetupBingoPatternsAndPrizes() {
    const int count = int(event->GetAllPatterns().size());
    // Ids count from 1 and the views are added in that order, so pattern id 3 is patterns[2].
    // CheckForPrizeWin relies on this, so call it once per popup.
    for (int id = 1; id <= count; ++id) {
        patterns.push_back(patternRewardPrefab.Create(*patternRewardsContainer));
        patterns.back()->Setup(*event, id);
    }
}

// ---- The two modes ----

void BingoEventPopup::GotoNormalPopupMode() {
    tapToSkip->SetActive(false);
    notEnoughTicketsToBakeObj->SetActive(false);
    callingCupcakeAnimator->Play("Default");
    const std::string state = Animator->CurrentState(bakeFlowLayer);
    // The closing clip plays only if the layer has left its default state, so it isn't seen when
    // the popup has just opened.
    if (!state.empty() && state != "Default") Animator->Play("GameCardUI_BakeEnd");
    // Stopped before they are started again, so that repeated calls leave one routine of each kind
    // running.
    attracting.Stop(), shining.Stop();
    attracting = StartRoutine(AttractToButton());
    shining = StartRoutine(ShineNowAndThen());
}

void BingoEventPopup::GotoBakeMode() {
    tapToSkip->SetActive(true);
    const std::string state = Animator->CurrentState(bakeFlowLayer);
    // This runs before every number, and the test keeps the opening clip from starting over at the
    // second number of a batch.
    if (state != "GameCardUI_BakeMode" && state != "GameCardUI_BakeBegin") Animator->Play("GameCardUI_BakeBegin");
    attracting.Stop(), shining.Stop();
}

Routine BingoEventPopup::AttractToButton() {
    while (true) {
        co_await Seconds(intervalBetweenButtonAttractAnimations);
        // Points to the ticket button when an ad is waiting, even if the player can afford a
        // batch, and otherwise when he can't.
        const bool needsTickets = event && (event->CanWatchAd() || !event->CanPurchaseBingoBall());
        (needsTickets ? getTicketsButtonAnimator : bakeButtonAnimator)->Play("ButtonAttract");
    }
}

Routine BingoEventPopup::ShineNowAndThen() {
    while (true) {
        boardAnimator->Play("BingoBoardShine");
        co_await Seconds(random.NextSingle(minIntervalBetweenRandomBoardShines, maxIntervalBetweenRandomBoardShines));
    }
}

// ---- Calling numbers ----

void BingoEventPopup::BakeNewBatch() {
    // No new batch while a prize waits to be claimed or numbers of the last batch are uncalled.
    if (!event || IsClosing() || readyToClaim || !event->GetCallingNumbers().empty()) return;
    if (!event->BakeNewBatch()) {
        PlaySoundEffect(bakeUnsuccessfulSoundFx);
        // Switched off and on, so that a hint still showing from an earlier press starts again.
        notEnoughTicketsToBakeObj->SetActive(false);
        return notEnoughTicketsToBakeObj->SetActive(true);
    }
    analyticContext = "bake_button_pressed";
    PlaySoundEffect(bakeSuccessfulSoundFx);
    UpdateVisuals();
    CheckIfShouldCallNextNumber(initialStart, /*isOnStart=*/false);
}

// Looks for a prize before any further number is called. Without one it passes its arguments on to
// CheckIfShouldCallNextNumber; with one, readyToClaim stays set until GoToClaimPatternRewardScreen
// clears it.
void BingoEventPopup::CheckForPrizeWin(float delay, bool isOnStart) {
    if (!event) return;
    const auto won = event->FindPrizeToClaim();
    if (!won) return CheckIfShouldCallNextNumber(delay, isOnStart);
    readyToClaim = won->PatternId;
    // Stops the timer too, or the next number could be called behind the celebration.
    pending.Stop(), attracting.Stop(), shining.Stop();
    tapToSkip->SetActive(false);
    callingCupcakeAnimator->Play("Default");
    bingoEventBoard->ShowPattern(*won);
    patterns.at(std::size_t(readyToClaim) - 1)->UnlockItem();
    // The big celebration goes with the highest id, not with the last prize still missing: of four
    // patterns it is always number 4.
    const bool isLast = readyToClaim == int(patterns.size());
    ShowEventPicture(*winRays,
                     event->Picture(isLast ? "MegaBingoCelebrationMaskImageRel" : "BingoCelebrationMaskImageRel"));
    ShowEventPicture(*winScene, event->Picture(isLast ? "MegaBingoCelebrationImageRel" : "BingoCelebrationImageRel"));
    Animator->Play(isLast ? "TapToContinueIn_MEGABINGO" : "TapToContinueIn");
    PlaySoundEffect(isLast ? "ui/bingo_mega_bingo_win" : "ui/bingo_bingo_win");
    confetti->SetActive(true);
    // Reports the numbers up to the win and resets the counts; those after it go into the next
    // report.
    FireBingoNumbersDrawnAnalytic("pattern_matched");
}

void BingoEventPopup::CheckIfShouldCallNextNumber(float delay, bool isOnStart) {
    pending.Stop();
    if (event->GetCallingNumbers().empty()) {
        // If the last number of the batch won a prize, the counts were already reported and are 0,
        // so nothing is sent twice.
        if (drawn.numbers > 0) FireBingoNumbersDrawnAnalytic("draw_end");
        // On opening there was no batch to finish, and OnSetup has already set the normal mode, so
        // there is no sound.
        if (isOnStart) return;
        PlaySoundEffect("ui/bingo_oven_completed");
        GotoNormalPopupMode();
        return WaitBeforeCosts();  // the next batch is sold where he taps to skip
    }
    if (isOnStart) analyticContext = "returned_to_popup";
    GotoBakeMode();
    // With the default times the first number of a batch comes after 2 + 1.5 = 3.5 seconds, the
    // later ones after 2.
    Continue(timeBetweenCupcakes + delay, &BingoEventPopup::CallNextNumber);
}

void BingoEventPopup::Continue(float seconds, Step next) {
    // At most one step is ever waiting: a new one replaces the old.
    pending.Stop();
    pending = StartRoutine(WaitAndDo(seconds, next));
}

Routine BingoEventPopup::WaitAndDo(float seconds, Step next) {
    // The step has to come last, as it may call Continue, which stops this very routine.
    co_await Seconds(seconds);
    (this->*next)();
}

// Only shows the number. It stays at the front of the list until CheckBoardForCalledNumber, so if
// the popup closes before that, it is shown again next time.
void BingoEventPopup::CallNextNumber() {
    if (!event || event->GetCallingNumbers().empty()) return;
    // Each number starts unskipped and unplaced, which allows one tap for each.
    isSkipModeOn = isOnBoard = false;
    calledNumber = event->GetCallingNumbers().front();
    const bool isHit = event->DoesBoardContainNumber(calledNumber);
    const int cupcake = isHit ? bingoEventBoard->CupcakeOf(calledNumber) : event->DudCupcake();
    ShowEventPicture(*cupcakeImage, event->GetCupcakeImage(cupcake));
    ShowEventPicture(*flyingCupcake, event->GetCupcakeImage(cupcake));
    ShowEventPicture(*cupcakeBlurImage, event->GetCupcakeBlurImage(cupcake));
    callingCupcakeNumber->text = std::to_string(calledNumber);
    callingCupcakeAnimator->Play("DrawnNumberEntrance");
    PlaySoundEffect("ui/bingo_cupcake_appear");
    ++drawn.numbers;
}

// Whatever the player sees of it, the number is now called, saved, and paid for.
void BingoEventPopup::CheckBoardForCalledNumber() {
    if (!event || event->GetCallingNumbers().empty()) return;
    if (event->CallNextNumber()) {
        ++drawn.matching;
        return ShowHit();
    }
    const int consolation = event->CurrentSegmentation().BingoCurrencyEarnedPerDud;
    // Only counted for the report here; the event has already been told of the call above.
    drawn.tokens += consolation;
    PlaySoundEffect("ui/bingo_cupcake_bad");
    boardAnimator->Play(isSkipModeOn ? "BingoBoardShakeImmediate" : "BingoBoardShake");
    // No dud clip plays after a skip, so no clip would lead on from here.
    if (isSkipModeOn) return ContinueAfterDud();
    callingCupcakeAnimator->Play(consolation > 0 ? "DrawnNumberDud" : "DrawnNumberDudZero");
    if (consolation > 0) currencyAnimator->Play("CurrencyEarned");
}

void BingoEventPopup::ShowHit() {
    PlaySoundEffect("ui/bingo_cupcake_good");
    if (isSkipModeOn) return PlaceCupcake();
    callingCupcakeAnimator->Play("DrawnNumberMatch");
    // The flight is only for show. The end of the match clip, or a tap, puts the cupcake on the
    // card.
    flight = StartRoutine(FlyToBoard());
}

Routine BingoEventPopup::FlyToBoard() {
    constexpr float duration = 0.55f, height = 160;
    // Needs a number that is on the card, since SpaceOf finds nothing for others; ShowHit runs
    // only for hits.
    const Ref<BingoBoardSpace> space = bingoEventBoard->SpaceOf(calledNumber);
    const Vec2 from = cupcakeImage->Object().Position(), to = space->Object().Position();
    SceneObject& cupcake = flyingCupcake->Object();
    cupcake.SetActive(true);
    co_await CoroutineUtils::SmoothStepOver(duration, [&cupcake, from, to](float part) {
        // A straight line plus a parabola that is 0 at both ends and 160 halfway: 4 * 160 * 0.5 *
        // 0.5.
        cupcake.SetPosition(from + (to - from) * part + Vec2{0, 4 * height * part * (1 - part)});
        // Scales to a final width of 128. A picture 256 wide goes from 1 through 0.75 to 0.5.
        cupcake.scale = 1 + (128.0f / cupcake.width - 1) * part;
    });
    cupcake.SetActive(false);
}

void BingoEventPopup::PlaceCupcake() {
    // A stopped flight never reaches its own last line, so the flying picture is hidden here.
    flight.Stop();
    flyingCupcake->Object().SetActive(false);
    // May run twice for one number, when the tap comes after the clip has ended but before the
    // pattern check. The second run adds no cupcake and only cuts the wait to 0.
    if (!std::exchange(isOnBoard, true)) bingoEventBoard->AddCupcakeToBoard(calledNumber);
    Continue(isSkipModeOn ? 0 : timeBetweenCupcakePlacementAndPatternCheck, &BingoEventPopup::CheckAfterCupcake);
}

void BingoEventPopup::ContinueAfterDud() {
    // A tap can come before the clip has called GiveDudCurrencyReward, so the balance is refreshed
    // here as well.
    UpdateVisuals();
    CheckIfShouldCallNextNumber(0, /*isOnStart=*/false);
}

void BingoEventPopup::EnteringAnimationFinished() {
    // After a tap the step has already been taken, so this and the other two clip endings do
    // nothing.
    if (!isSkipModeOn) CheckBoardForCalledNumber();
}

void BingoEventPopup::MatchAnimationFinished() {
    if (!isSkipModeOn) PlaceCupcake();
}

void BingoEventPopup::DudAnimationExitFinished() {
    if (!isSkipModeOn) ContinueAfterDud();
}

void BingoEventPopup::OnTappedSkip() {
    // Maps the clip now playing to the step that would follow it, so a tap just takes that step
    // early.
    static const std::map<std::string, Step> steps = {
        {"DrawnNumberEntrance", &BingoEventPopup::CheckBoardForCalledNumber},
        {"DrawnNumberMatch", &BingoEventPopup::PlaceCupcake},
        {"DrawnNumberDud", &BingoEventPopup::ContinueAfterDud},
        {"DrawnNumberDudZero", &BingoEventPopup::ContinueAfterDud},
        {"DrawnNumberExit", &BingoEventPopup::ContinueAfterDud}};
    const auto step = steps.find(callingCupcakeAnimator->CurrentState());
    // The flag is set last, so a tap during some other clip is ignored and doesn't use up the
    // skip.
    if (!event || step == steps.end() || std::exchange(isSkipModeOn, true)) return;
    (this->*step->second)();
    // Cuts the clip short. The next number waits at least timeBetweenCupcakes, so its entrance
    // isn't overwritten.
    callingCupcakeAnimator->Play("Default");
}

// ---- The ways out ----

void BingoEventPopup::GoToClaimPatternRewardScreen() {
    // If the event refuses the claim, the popup stays open and readyToClaim keeps its value.
    if (!event || !readyToClaim || IsClosing() || !event->ClaimPrize(readyToClaim)) return;
    // Set before closing, so that Report stays silent on the way to the prize.
    leadsToPrize = true;
    event->OpenPopup<BingoEventRewardPopup>("BingoEvent")->ShowPrize(std::exchange(readyToClaim, 0));
    Close(/*instant=*/true);
}

void BingoEventPopup::ShowShopPopup() {
    if (!event || IsClosing()) return;
    outcome = "ToShopPopup";
    event->OpenPopup<BingoEventShopPopup>("BingoEvent");
    OnCloseButtonPressed();
}

void BingoEventPopup::ClosePopupAndContinueFlow() {
    if (IsClosing()) return;
    const bool losesTickets = event && event->IsLastChance() && event->CanPurchaseBingoBall();
    // Asks first only if tickets for another batch would be lost. With numbers still to be called,
    // he leaves without a question.
    if (!losesTickets || !event->GetCallingNumbers().empty()) return Leave();
    manager->OpenAbove<BingoLeavePopup>()->OnLeave.Add(this, &BingoEventPopup::Leave);
}

void BingoEventPopup::Leave() {
    // Leaving ends the last chance, whether or not the player was asked.
    if (event && event->IsLastChance()) event->EndLastChance();
    OnCloseButtonPressed();
}

void BingoEventPopup::Escape() {
    // tapToSkip is active only while numbers are being called, so it also serves as the sign that
    // Escape must wait.
    if (!tapToSkip->IsActiveSelf()) ClosePopupAndContinueFlow();
}

void BingoEventPopup::FireBingoNumbersDrawnAnalytic(const char* drawOutcome) {
    Fire(BingoNumbersDrawnSignal{{{"context", analyticContext},
                                  {"outcome", drawOutcome},
                                  {"numbers_drawn", drawn.numbers},
                                  {"matching_numbers", drawn.matching},
                                  {"bingo_tokens_earned", drawn.tokens}}});
    drawn = {};
}

void BingoEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("patternRewardPrefab", patternRewardPrefab).Required();
    fields("patternRewardsContainer", patternRewardsContainer).Required();
    fields("faqTooltipObj", faqTooltipObj).Required();
    fields("notEnoughTicketsToBakeObj", notEnoughTicketsToBakeObj).Required();
    fields("tapToSkip", tapToSkip).Required();
    fields("confetti", confetti).Required();
    fields("bingoEventBoard", bingoEventBoard).Required();
    fields("currencyAnimator", currencyAnimator).Required();
    fields("getTicketsButtonAnimator", getTicketsButtonAnimator).Required();
    fields("bakeButtonAnimator", bakeButtonAnimator).Required();
    fields("callingCupcakeAnimator", callingCupcakeAnimator).Required();
    fields("boardAnimator", boardAnimator).Required();
    fields("callingCupcakeNumber", callingCupcakeNumber).Required();
    fields("homeInfo", homeInfo).Required();
    fields("dudCurrencyRewardLabel", dudCurrencyRewardLabel).Required();
    fields("faqDescriptionLabel", faqDescriptionLabel).Required();
    fields("currencyBalance", currencyBalance).Required();
    fields("bakeButtonLabel", bakeButtonLabel).Required();
    fields("bakeCostLabel", bakeCostLabel).Required();
    fields("getCurrencyButtonLabel", getCurrencyButtonLabel).Required();
    fields("cupcakeImage", cupcakeImage).Required();
    fields("cupcakeBlurImage", cupcakeBlurImage).Required();
    fields("flyingCupcake", flyingCupcake).Required();
    fields("winRays", winRays).Required();
    fields("winScene", winScene).Required();
    // Sounds and times may be left out; the times then keep the defaults of the header. The
    // methods use the required members above without testing them.
    fields("bakeSuccessfulSoundFx", bakeSuccessfulSoundFx);
    fields("bakeUnsuccessfulSoundFx", bakeUnsuccessfulSoundFx);
    fields("initialStart", initialStart);
    fields("timeBetweenCupcakes", timeBetweenCupcakes);
    fields("timeBetweenCupcakePlacementAndPatternCheck", timeBetweenCupcakePlacementAndPatternCheck);
    fields("minIntervalBetweenRandomBoardShines", minIntervalBetweenRandomBoardShines);
    fields("maxIntervalBetweenRandomBoardShines", maxIntervalBetweenRandomBoardShines);
    fields("intervalBetweenButtonAttractAnimations", intervalBetweenButtonAttractAnimations);
    // Buttons and clips reach the private methods by these names, so a renamed string has to be
    // changed in the prefab too.
    fields.Operation("BakeNewBatch", &BingoEventPopup::BakeNewBatch).Required();
    fields.Operation("OnTappedSkip", &BingoEventPopup::OnTappedSkip).Required();
    fields.Operation("GoToClaimPatternRewardScreen", &BingoEventPopup::GoToClaimPatternRewardScreen).Required();
    fields.Operation("ShowShopPopup", &BingoEventPopup::ShowShopPopup).Required();
    fields.Operation("ShowInfoPopup", &BingoEventPopup::ShowInfoPopup).Required();
    fields.Operation("ClosePopupAndContinueFlow", &BingoEventPopup::ClosePopupAndContinueFlow).Required();
    fields.Operation("EnteringAnimationFinished", &BingoEventPopup::EnteringAnimationFinished).Required();
    fields.Operation("MatchAnimationFinished", &BingoEventPopup::MatchAnimationFinished).Required();
    fields.Operation("GiveDudCurrencyReward", &BingoEventPopup::GiveDudCurrencyReward).Required();
    fields.Operation("DudAnimationExitFinished", &BingoEventPopup::DudAnimationExitFinished).Required();
}
