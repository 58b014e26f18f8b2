/*
 * Shows a countdown to the next daily reward in the popup's description. The label is given a
 * function to ask for the time left, so the popup itself keeps no clock.
 */
#include "ClocheRewardPopup.h"

#include "game/framework/time/TimerLabel.h"
#include "game/menu/HomeServices.h"

void ClocheRewardPopup::OnAwake() {
    auto timeLeft = [] {
        // Looked up at each call and not captured, so the function holds no reference to the
        // service. Without a service the time is 0, which becomes -1 below.
        Ref<IDailyReward> reward = HomeServices::Current().dailyReward;
        const std::int64_t seconds = reward ? reward->GetTimeUntilCanClaimNextDailyReward() : 0;
        return Duration(std::chrono::seconds(seconds > 0 ? seconds : -1));  // below 0 the label shows its final text
    };
    descriptionText->Object().Add<TimerLabel>().SetupTimerVerbose(
        timeLeft, TimeFormatType::LongVariable, "Info[DailyReward_Ready]", "Info[DailyReward_AvailableIn]");
}

void ClocheRewardPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("descriptionText", descriptionText).Required();
}
