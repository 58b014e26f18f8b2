/*
 * Carries the rating question from a flag in PlayerBehaviour to its answer. SetShouldShowRating
 * raises the flag, an idle home screen spends it in TryShowFlow, Show opens the popup, and
 * OnAnswered stores the cooldown and acts on the choice. shownState remembers which face is up,
 * for the analytics.
 */
#include "RateUsFlow.h"

#include "RateUsSettingsModel.h"
#include "engine/Screen.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/models/player/PlayerBehaviour.h"

bool RateUsFlow::IsAFixedLevelToShow() const {
    constexpr int firstFixedLevel = 10;  // whatever the settings say
    // Once level 11 is reached, 10 is the last level won and matches firstFixedLevel.
    const int wonLevel = player.ReachedLevel() - 1;
    return wonLevel == firstFixedLevel
           || std::ranges::count(remoteSettings.GetDataModelCopy<RateUsSettingsModel>().FixedLevels, wonLevel) > 0;
}

void RateUsFlow::SetShouldShowRating() { player.Model<PlayerBehaviour>()->ShouldShowRating = true; }

// The login may end in a popup of its own, or replace the player's state.
void RateUsFlow::OnHomeIdle() {
    // During a login the flag stays set, so a later idle call can still ask.
    if (!IsLoginUnderWay()) TryShowFlow();
}

void RateUsFlow::TryShowFlow() {
    PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    // The flag is spent even when the cooldown still runs: the question is dropped, not put off.
    if (!std::exchange(behaviour.ShouldShowRating, false) || TimeUtils::GetUtcNow() < behaviour.RatingCooldown) return;
    behaviour.LastLevelRateGameFlowTriggered = player.ReachedLevel();
    Show(behaviour.RatingType == LastRatingType::Declined ? RateUsPopupState::Secondary : RateUsPopupState::Initial);
}

void RateUsFlow::Show(RateUsPopupState state) {
    auto popup = LoadScreen<RateUsPopup>(RateUsPopup::PopupPath);
    popup->Setup(shownState = state);
    popup->Answered.Add(this, &RateUsFlow::OnAnswered);
    Report("load");
    CurrentScene().PopupManager->Open(popup);
}

void RateUsFlow::OnAnswered(RateUsAnswer answer) {
    const auto settings = remoteSettings.GetDataModelCopy<RateUsSettingsModel>();
    PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    behaviour.RatingType = LastRatingType::None;
    // Only a thumbs up gets the accepted cooldown; Later, Contact_Us and Close count as declined
    // too.
    behaviour.RatingCooldown =
        TimeUtils::GetUtcNow()
        + (answer == RateUsAnswer::Thumbs_Up ? settings.RateUsCooldownAccepted : settings.RateUsCooldownDeclined);
    player.RequestWriteProgressSaveDataToExternal("Rate Us", {.forceOfflineSave = true});
    // Sent before Show below can change shownState, so the answer is reported with the face it was
    // given on.
    Report(ToJson(answer));
    if (answer == RateUsAnswer::Thumbs_Up) openStorePage();
    if (answer == RateUsAnswer::Contact_Us) showSupportConversation();
    // Goes straight to Show, since TryShowFlow would stop at the spent flag.
    if (answer == RateUsAnswer::Thumbs_Down && !isFurnishing()) Show(RateUsPopupState::Secondary);
}

void RateUsFlow::Report(const std::string& pressedContext) const {
    Fire(RateUsSignal{"Rate_Us", shownState == RateUsPopupState::Initial, pressedContext});
}
