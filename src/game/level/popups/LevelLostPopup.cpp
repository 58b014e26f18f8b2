/*
 * Shows what a lost level has cost and turns the player's choice into an event for whoever opened
 * the popup. Setup stores the loss and must run before Show, which reads the lives in it to choose
 * the heart animation and to start the timer. Update then drives that timer until the infinite
 * lives run out, and hides the attempt panel once its event is over. The buttons share one guard,
 * so presses are ignored while the popup closes or an ad is busy.
 */
#include "LevelLostPopup.h"

#include "LevelPopups.h"
#include "engine/Particles.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/level/LevelServices.h"
#include "game/menu/IGiftInbox.h"

// ---- What it shows ----

void LevelLostPopup::Setup(const Loss& newLoss) {
    loss = newLoss;
    LevelServices& services = LevelServices::Current();
    if (services.metaGame)
        services.metaGame->ShowRewardMultiplierTag(*multiplierRewardTagView, services.levels.GetLevelSelectionUI());
    PrepareAds();
    SetLevelTitle(*titleTextWithAd, titleTextLocKey);
    ApplySideMapSkin();
    DressForLevel(Object(), *this);
    DressSignInPanel(signInPanel);
    bool isFirstTryRunning = services.events && services.events->IsFirstTryCompletionRunning();
    attemptPanelContainer->SetActive(isFirstTryRunning);
    if (isFirstTryRunning) services.events->ShowAttemptPanel(*attemptPanelContainer);
    // A loss without lives has cost nothing, so no heart is shown breaking.
    for (auto& heart : heartBrokenAnimPrefabs) heart->Object().SetActive(bool(loss.lives));
}

void LevelLostPopup::PrepareAds() {
    LevelServices& services = LevelServices::Current();
    bool hasAd = services.RequestAdIfAvailable(AdPlacements::RetryWithBoost, services.levels.LevelFileName());
    // With no heart and no gifted life left, an ad for a life is requested as well. Its answer
    // isn't kept, because the button below depends on the boost ad alone.
    if (services.inventory->GetQuantity("Heart") < 1 && !(services.gifts && services.gifts->HasGiftedLife()))
        services.RequestAdIfAvailable(AdPlacements::ExtraLife);
    advertButton->SetActive(hasAd && services.CurrentProgression() != GameProgressionMode::SideMap);
}

void LevelLostPopup::ApplySideMapSkin() {
    auto* look = SideMapLook();
    if (!look) return;
    // Each picture is replaced only if the side map names one; an empty name keeps what the prefab
    // has.
    if (!look->LevelLostPopupLivesImageRel.empty()) livesImage->picture = look->LevelLostPopupLivesImageRel;
    if (!look->LevelLostPopupBrokenLivesImageRel.empty())
        brokenLivesImage->picture = look->LevelLostPopupBrokenLivesImageRel;
    if (!look->LevelLostPopupLivesParticlesImageRel.empty())
        livesParticleSystemRenderer->pictures = {look->LevelLostPopupLivesParticlesImageRel};
}

bool LevelLostPopup::HasLives(PlayerLivesMode state) const {
    return loss.lives && loss.lives->GetLivesState() == state;
}

void LevelLostPopup::Show() {
    AbstractPopupWithSignInPanel::Show();
    // HasLives is false without a lives controller, so a running timer implies that loss.lives is
    // set. UpdateInfiniteLivesTimer relies on this and uses it unchecked.
    isTimerRunning = HasLives(PlayerLivesMode::Infinite) && !LevelServices::Current().IsPlayingSideMap();
    timerContainer->SetActive(isTimerRunning);
    // The flag is used up even when infinite lives take precedence in the next line. With other
    // lives the first Show sends BreakHeart and a later one BreakHeartInstant.
    bool breaksNow = std::exchange(loss.shouldShowBrokenHeartAnim, false);  // not again when it comes back
    SetHeartTrigger(isTimerRunning ? "InfiniteLives" : breaksNow ? "BreakHeart" : "BreakHeartInstant");
    RefreshClanIfAny();
}

void LevelLostPopup::SetHeartTrigger(const std::string& trigger) {
    for (auto& heart : heartBrokenAnimPrefabs) heart->SetTrigger(trigger);
}

void LevelLostPopup::Update(float) {
    Ref<ILiveEvents> events = LevelServices::Current().events;
    // This only hides the panel; showing it is left to Setup.
    if (attemptPanelContainer->IsActiveSelf() && !(events && events->IsFirstTryCompletionRunning()))
        attemptPanelContainer->SetActive(false);
    if (isTimerRunning) UpdateInfiniteLivesTimer();
}

void LevelLostPopup::UpdateInfiniteLivesTimer() {
    Duration left = loss.lives->InfiniteLivesTimeRemaining();
    timerText->text = LocalizationManager::LocalizeTimeSpan(left, TimeFormatType::MixedVariable);
    if (left > 0s) return;
    // Cleared before the fade starts, otherwise Update would come back here on the next frame and
    // start another fade.
    isTimerRunning = false;
    SetHeartTrigger("RegularLives");
    StartRoutine(FadeTimer(0.5f));
}

Routine LevelLostPopup::FadeTimer(float duration) {
    // The alpha runs against the elapsed part: at 0.25 of the duration it is 0.75. The container
    // is switched off only after the fade has ended.
    co_await CoroutineUtils::NormalisedTimeFunction(duration, [this](float part) { timerContainer->alpha = 1 - part; });
    timerContainer->SetActive(false);
}

// ---- The choice ----

void LevelLostPopup::PrimaryButtonCallback() {
    if (IsDecided()) return;
    // A retry is announced while the popup is still open, whereas leaving is announced after
    // closing has been requested. Listeners of the two events therefore find it in different
    // states.
    RetryPressed.Raise();
    OnCloseButtonPressed();
}

void LevelLostPopup::SecondaryButtonCallback() {
    if (IsDecided()) return;
    OnCloseButtonPressed();
    LeavePressed.Raise();
}

void LevelLostPopup::OnWatchAdButtonPressed() {
    // The popup stays open and isBusyWithAd is not set here. The listener has to set it while the
    // ad runs, or the other buttons still take a choice.
    if (!IsDecided() && LevelServices::Current().ads) AdPressed.Raise();
}

void LevelLostPopup::InitWithSpoofData() {
    Setup({.lives = MenuServices::Current().lives});
    titleTextWithAd->Localise({128});
    // Comes after Setup, because PrepareAds may have hidden the button.
    advertButton->SetActive(true);
    Show();
}

void LevelLostPopup::Describe(Fields& fields) {
    AbstractPopupWithSignInPanel::Describe(fields);
    DescribeTheme(fields);
    fields("titleTextWithAd", titleTextWithAd).Required();
    fields("titleTextLocKey", titleTextLocKey);
    fields("heartBrokenAnimPrefabs", heartBrokenAnimPrefabs);
    fields("livesImage", livesImage).Required();
    fields("brokenLivesImage", brokenLivesImage).Required();
    fields("livesParticleSystemRenderer", livesParticleSystemRenderer).Required();
    fields("timerContainer", timerContainer).Required();
    fields("timerText", timerText).Required();
    fields("multiplierRewardTagView", multiplierRewardTagView).Required();
    fields("attemptPanelContainer", attemptPanelContainer).Required();
    fields("advertButton", advertButton).Required();
    fields.Operation("PrimaryButtonCallback", &LevelLostPopup::PrimaryButtonCallback).Required();
    fields.Operation("SecondaryButtonCallback", &LevelLostPopup::SecondaryButtonCallback).Required();
    fields.Operation("OnWatchAdButtonPressed", &LevelLostPopup::OnWatchAdButtonPressed).Required();
}
