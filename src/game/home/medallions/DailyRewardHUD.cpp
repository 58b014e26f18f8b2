/*
 * Shows one of two states, chosen anew each frame from the seconds left until the next claim: a
 * cooldown with its timer, or the offer of an ad. A press opens the info popup in the first state
 * and starts the ad in the second, and the reward is created only if the ad flow reports success.
 */
#include "DailyRewardHUD.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimerLabel.h"
#include "game/menu/HomeServices.h"
#include "game/menu/MenuServices.h"

static std::int64_t SecondsUntilDailyReward() {
    Ref<IDailyReward> reward = HomeServices::Current().dailyReward;
    // Without the feature the answer is 0, which reads as no cooldown.
    return reward ? reward->GetTimeUntilCanClaimNextDailyReward() : 0;
}

void DailyRewardHUD::Created() {
    Ref<IDailyReward> reward = HomeServices::Current().dailyReward;
    if (!reward || !reward->IsVisible()) return Object().SetActive(false);
    cooldownTimerText->Object().Add<TimerLabel>().SetupTimer(
        [] { return Duration(std::chrono::seconds(SecondsUntilDailyReward())); }, TimeFormatType::LongVariable, "");
}

void DailyRewardHUD::Update(float) {
    const bool isCoolingDown = SecondsUntilDailyReward() > 0;
    cooldownState->SetActive(isCoolingDown);
    canWatchAdState->SetActive(!isCoolingDown);
}

void DailyRewardHUD::OnPressed() {
    HomeServices& home = HomeServices::Current();
    // A press while an earlier ad task is still running is dropped, so one task at a time can lead
    // to a reward.
    if (!home.TakesPresses() || !home.dailyReward || !watching.IsEnded()) return;
    if (cooldownState->IsActive())
        CurrentScene().PopupManager->Open(home.dailyReward->CreateInfoPopup());
    else
        watching = WatchAd();
}

Task<> DailyRewardHUD::WatchAd() {
    Ref<IDailyReward> reward = HomeServices::Current().dailyReward;
    Ref<IAdsFlow> ads = MenuServices::Current().ads;
    if (ads && co_await ads->TryShowAd(AdPlacements::DailyReward) && reward) reward->CreateRewardAndOpenPopup();
}

void DailyRewardHUD::Describe(Fields& fields) {
    fields("canWatchAdState", canWatchAdState).Required();
    fields("cooldownState", cooldownState).Required();
    fields("cooldownTimerText", cooldownTimerText).Required();
    fields.Operation("OnPressed", &DailyRewardHUD::OnPressed).Required();
}
