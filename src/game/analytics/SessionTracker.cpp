/*
 * Keeps one session record inside the save and decides when it gives way to the next. Loading
 * callbacks first settle when the last session ended; a launch, resume or reload then runs the
 * transition check, which either carries the record on or announces it and starts a new one. From
 * then on, begun ties this run to its record, and signs of life move the end time of that one
 * only. Signals for adverts, gifts and chat add to whichever record the save holds.
 */
#include "SessionTracker.h"

#include "SaveDataOnQuitSettingsModel.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

SessionTracker::SessionTracker(Player& player, const GlobalRemoteSettingsProvider& settings, SignalBus& signalBus)
    : SessionStartTime(TimeUtils::GetDateTimeUtcNow()),
      player(player),
      settings(settings),
      signalBus(signalBus) {
    player.OnEndSessionTimeRead.Add(this, &SessionTracker::OnEndSessionTimeRead);
    player.Models.OnNewDataModelsSet.Add(this, &SessionTracker::OnModelsRead);
    player.OnStartUpdatingLocalSaveData.Add(this, [this] {
        // While quitting, the end time is already set; moving it again would part it from the one
        // that is written on its own.
        if (!isQuitting) UpdateSessionEndTime();
    });
}

Ref<SessionDataModel> SessionTracker::Model() const { return player.Models.TryGet<SessionDataModel>(); }

SessionData SessionTracker::Current() const { return Model() ? Model()->Session : SessionData(); }

// A save from elsewhere normally has another start time, so its record isn't taken for the one
// this run began.
bool SessionTracker::IsUnderWay() const { return begun != DateTime() && Current().StartTime == begun; }

std::optional<Duration> SessionTracker::TimeBetweenSessions() const {
    return SessionEndTime == DateTime() ? std::nullopt : std::optional(SessionStartTime - SessionEndTime);
}

// ---- The end of the last session: each save has one, and the last pause may have left a later one ----

void SessionTracker::OnEndSessionTimeRead(DateTime endTime) {
    if (begun != DateTime() || !Model()) return;  // later loads come while the next session is under way
    Model()->Session.EndTime = std::max(Model()->Session.EndTime, endTime);
}

void SessionTracker::OnModelsRead() {
    // Taken before the first transition, which may replace the saved end.
    if (begun == DateTime()) SessionEndTime = Current().EndTime;
}

// ---- Sessions ----

void SessionTracker::OnProgressReloaded() {
    // A reload that brings back the running session changes nothing.
    if (IsUnderWay()) return;
    SessionEndTime = Current().EndTime;
    CheckForSessionTransition(0);
}

// With 900 allowed, 600 seconds away carries the session on and 901 ends it. Less than 1 ends it
// too, as when the clock was set back. A limit of 0 ends any record that has an end time.
void SessionTracker::CheckForSessionTransition(std::int64_t mostSecondsAway) {
    if (!Model()) return;
    SessionData session = Current();
    const DateTime now = TimeUtils::EpochSecondsToDateTime(TimeUtils::GetUtcNow());
    const bool hasEnd = session.EndTime != DateTime();
    auto dayOfYear = [](DateTime time) { return time.ToText().substr(5, 5); };
    // Counted before the signal, so that the finished record includes it, and then carried into
    // the next.
    if (hasEnd && dayOfYear(session.EndTime) != dayOfYear(now)) ++session.ActiveDays;
    const std::int64_t away = (now - session.EndTime) / 1s;
    const bool isOver = hasEnd && (mostSecondsAway < 1 || away < 1 || away > mostSecondsAway);
    // Listeners that ask for the current session still get the old one here.
    if (isOver) signalBus.Fire(SessionCompletedSignal{session});
    // A record with neither start nor end goes from number 0 to session 1 without an announcement.
    if (isOver || session.StartTime == DateTime())
        session = {.SessionNumber = session.SessionNumber + 1,
                   .StartTime = now,
                   .EndTime = now + 1s,
                   .ActiveDays = session.ActiveDays};
    begun = session.StartTime;
    Model()->Session = std::move(session);
}

// ---- Signs of life ----

void SessionTracker::UpdateSessionEndTime() {
    if (IsUnderWay()) Model()->Session.EndTime = TimeUtils::GetDebugSessionEndTime();
}

void SessionTracker::SaveSessionEndTime() {
    if (!IsUnderWay()) return;
    UpdateSessionEndTime();
    if (settings.GetDataModelCopy<SaveDataOnQuitSettingsModel>().splitSave)
        player.RequestWriteEndSessionSaveDataToExternal(Current().EndTime);
    else
        player.RequestWriteProgressSaveDataToExternal("Session Tracker", {.immediate = true, .forceOfflineSave = true});
}

void SessionTracker::OnAppClosed() {
    // Set first, as the save asked for next may run the update callback.
    isQuitting = true;
    SaveSessionEndTime();
}

// ---- What is counted ----

void SessionTracker::ListenToSignals() {
    signalBus.Subscribe<AppLaunchedSignal>(this, &SessionTracker::OnAppLaunched);
    signalBus.Subscribe<AppPausedSignal>(this, &SessionTracker::SaveSessionEndTime);
    signalBus.Subscribe<AppResumedSignal>(this, &SessionTracker::OnAppResumed);
    signalBus.Subscribe<AppClosedSignal>(this, &SessionTracker::OnAppClosed);

    // The plus signs below turn the lambdas into function pointers, from which Signal can be
    // deduced. The model is looked up at each signal, since a load may replace it; without one the
    // signal goes uncounted.
    auto count = [this]<class Signal>(void (*add)(SessionData&, const Signal&)) {
        signalBus.Subscribe<Signal>(this, [this, add](const Signal& signal) {
            if (Model()) add(Model()->Session, signal);
        });
    };
    count(+[](SessionData& session, const AdRequestedSignal& ad) { ++session.AdsRequested[ad.Provider]; });
    count(+[](SessionData& session, const AdShownSignal& ad) { ++session.AdsShown[ad.Provider]; });
    count(+[](SessionData& session, const AdSeenSignal& ad) {
        ++session.AdsSeen[ad.Provider];
        ++session.AdsSeenContext[ad.Context];
    });
    count(+[](SessionData& session, const AdClickedSignal& ad) { ++session.AdsClicked[ad.Provider]; });
    count(+[](SessionData& session, const XPromoShownSignal& promo) {
        ++session.CrossPromoShown[promo.Type][promo.Name];
    });
    count(+[](SessionData& session, const ClanGiftSentSignal&) { ++session.ClanGiftsSent; });
    // A message that failed for some other reason adds to none of the three counts.
    count(+[](SessionData& session, const ClanChatMessageSentSignal& message) {
        if (message.SentSuccessfully)
            ++session.ClanMessagesSent;
        else if (message.BlockedByProfanityFilter)
            ++session.ClanMessagesBlockedProfanity;
        else if (message.BlockedBySpamFilter)
            ++session.ClanMessagesBlockedSpam;
    });
}
