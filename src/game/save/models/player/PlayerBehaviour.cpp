/*
 * Keeps the player's visits, play time, ad and level histories, reported funnel steps and bans,
 * and defines how they are stored and merged. Reading goes through BeforeReading, the field list
 * in Describe and then AfterReading, which turns stored values into those used at run time;
 * BeforeWriting does the reverse for the play time. TakeFtueStep and SetCachedRemotePlayerProfile
 * record what they report in the same call, so that a repeat can be recognised. Merge changes this
 * record alone, field by field: larger values, unions of collections, and a few rules of its own.
 */
#include "PlayerBehaviour.h"

#include "FtueFunnel.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"
#include "packages/gamemanager/PlayerProfileModels.h"

std::int64_t PlayerBehaviour::SecondsSinceInstall() const {
    return FirstBootDate == 0 ? 0 : TimeUtils::GetUtcNow() - FirstBootDate;
}

// Counts full days since the first start, not calendar days: 47 hours give 1.
int PlayerBehaviour::DaysSinceInstall() const { return int(SecondsSinceInstall() / TimeUtils::kDayInSeconds); }

// Compares the calendar day of this visit with that of the last one. With a streak of 4, a last
// visit yesterday gives 5, one earlier today leaves 4, and a longer gap gives 1, as does a last
// visit on a later day, after the clock was set back.
int PlayerBehaviour::GetUpdatedDaysInARowReturned() {
    // Both times get the present offset, so that a change of time zone does not by itself move one
    // against the other.
    const std::int64_t now = TimeUtils::GetUtcNow(), offset = TimeUtils::GetLocalOffsetToUtc(true);
    const std::int64_t today = TimeUtils::GetDayFromTime(now + offset);
    const std::int64_t lastDay = LastVisitDate == 0 ? today : TimeUtils::GetDayFromTime(LastVisitDate + offset);
    // Comes before the counting, so that a stored 0 with a visit yesterday gives 2 and not 1.
    TakeLarger(CurrentDaysInRowReturned, 1);
    if (today == lastDay + 1)
        CountUp(CurrentDaysInRowReturned);
    else if (today != lastDay)
        CurrentDaysInRowReturned = 1;
    // LastVisitDate may be replaced only after lastDay has been taken from it. A second call on
    // the same day keeps the streak, but measures TimeSinceLastVisit from the first call.
    const std::int64_t lastVisit = std::exchange(LastVisitDate, now);
    TimeSinceLastVisit = lastVisit == 0 ? 0 : now - lastVisit;
    return CurrentDaysInRowReturned;
}

float PlayerBehaviour::TotalPlayTime() const { return float(playTimeAtStart + TimeUtils::SecondsOfThisRun()); }

// A save that is read a second time already holds the run so far, which must not count twice.
void PlayerBehaviour::SetTotalPlayTime(float seconds) { playTimeAtStart = seconds - TimeUtils::SecondsOfThisRun(); }

// Trims against the given time, not the clock, and only when something is added. With time
// 3000000, entries at 408000 or earlier go, so one exactly 30 days old is dropped. Each entry is
// tested, not just the front ones, because a merge can append older times at the end.
static void AddToHistory(std::vector<std::int64_t>& history, std::int64_t time) {
    std::erase_if(history, [=](std::int64_t entry) { return entry <= time - PlayerBehaviour::StaleTime; });
    history.push_back(time);
}

void PlayerBehaviour::AddLevelCompletedTimeStampAndTrimStaleEntries(std::int64_t time) {
    AddToHistory(LevelsCompletedAdvancedData, time);
}

void PlayerBehaviour::AddAdWatchedTimeStampAndTrimStaleEntries(std::int64_t time) {
    AddToHistory(AdsWatchedAdvancedData, time);
}

// The level is checked before TriggeredFtueSteps is touched, so a step asked for after lastLevel
// is not marked as reported.
std::optional<FTUESignal> PlayerBehaviour::TakeFtueStep(const std::string& stepKey, int currentLevelIndex) {
    if (currentLevelIndex > FtueFunnelStep::lastLevel) return {};
    const FtueFunnelStep* step = FtueFunnelStep::Find(stepKey);
    // The insert both tests and marks. It stands behind the null check, so that an unknown key is
    // not stored, and before IsRepeatable, so that a repeatable step is stored too, yet still
    // yields a signal on later calls.
    if (!step || (!TriggeredFtueSteps.insert(stepKey).second && !step->IsRepeatable())) return {};
    // The steps share one time, so TimeTaken runs from whichever step was taken last: steps at
    // 1000 and 1045 give 45 for the second. It is 0 when no step came before.
    const std::int64_t now = TimeUtils::GetUtcNow(), previous = std::exchange(LastFtueStepTriggerTime, now);
    return FTUESignal{.Stage = std::string(step->origin),
                      .StepName = stepKey,
                      .StepNumber = step->number,
                      .TimeTaken = previous < 1 ? 0 : int(now - previous),
                      .LevelID = currentLevelIndex};
}

// Clearing the flag makes ChatChosenAt treat the stamp as a real choice. The stamp itself is left
// to the caller.
void PlayerBehaviour::SetClanChatActive(bool isActive) {
    clanChatActive = isActive;
    isChatStampFromReading = false;
}

// A ban without an end counts as ending at the latest possible date: it is longer than a dated
// one, but not longer than another without an end, which therefore is not reported again.
static bool IsLongerBan(const BanModel& ban, const BanModel& before) {
    return ban.End().value_or(DateTime::latest) > before.End().value_or(DateTime::latest);
}

std::vector<AntiSocialBehaviourSignal>
PlayerBehaviour::SetCachedRemotePlayerProfile(const GetPlayerProfileResponse* profile) {
    using Profile = GetPlayerProfileResponse;
    // The new copy is made before the old profile is let go, and "before" keeps the old one alive
    // for the comparison below.
    const auto before =
        std::exchange(cachedRemotePlayerProfile, profile ? std::make_shared<Profile>(*profile) : nullptr);
    std::vector<AntiSocialBehaviourSignal> newBans;
    // Null empties the cache, so the next profile has nothing to be compared with and each ban in
    // it counts as new.
    if (!profile) return newBans;
    for (auto [context, kind] : {std::pair("Report", &Profile::reportBan), {"Chat", &Profile::chatBan}}) {
        // A ban that stayed the same or became shorter gives no signal. The second value of the
        // signal is true for a ban without an end.
        const std::optional<BanModel>& ban = profile->*kind;
        const bool hadBan = before && (*before).*kind;
        if (ban && (!hadBan || IsLongerBan(*ban, *((*before).*kind)))) newBans.push_back({context, !ban->End()});
    }
    return newBans;
}

void PlayerBehaviour::Reset() { throw std::logic_error("PlayerBehaviour cannot be reset"); }

// ---- The record ----

static void ReadFirstBootVersion(const std::string& text, void* value) {
    // Text that AppVersion rejects with a DataError does not stop the reading: the version stays
    // empty, and AfterReading fills in 1.0.0.
    auto& version = *static_cast<std::optional<AppVersion>*>(value);
    try {
        version = AppVersion(text);
    } catch (const DataError&) { version.reset(); }
}

static std::string PrintFirstBootVersion(const void* value) {
    auto& version = *static_cast<const std::optional<AppVersion>*>(value);
    return version ? version->RawVersion : "";
}

static constexpr StoredForm<std::optional<AppVersion>> versionAsText = {
    {.kind = FieldType::Text, .parse = ReadFirstBootVersion, .print = PrintFirstBootVersion}};

// The two entries are the same for every record; Status stays false even when TriggeredFtueSteps
// holds the step.
static Json LegacyFtueSteps(const PlayerBehaviour&) {  // older builds expect them
    auto step = [](const char* key, const char* origin, int number, const char* name) -> Json {
        return {{"Item1", key},
                {"Item2", {{"Origin", origin}, {"Status", false}, {"StepNumber", number}, {"AnalyticsName", name}}}};
    };
    return Json::array({step("PlayScreen", "MainMenuSceneController", 0, "PlayScreen"),
                        step("LevelStart1", "LevelSelectPopup", 1, "Level1StartPopup")});
}

void PlayerBehaviour::Describe(Fields& fields) {
    fields("LastPurchaseDate", LastPurchaseDate);
    fields("LastTargetedSaleEndDate", LastTargetedSaleEndDate);
    fields("FirstBootDate", FirstBootDate);
    DescribeAs(fields, "FirstBootAppVersion", FirstBootAppVersion, versionAsText);
    // Only a carrier between record and run: BeforeWriting fills it from TotalPlayTime, and
    // AfterReading hands it to SetTotalPlayTime.
    fields("TotalPlayTime", storedPlayTime);
    fields("PotentialSpender", PotentialSpender);
    fields("Spender", Spender);
    fields("RepeatedSpender", RepeatedSpender);
    fields("AdsWatched", AdsWatched);
    fields("AdWatcher", AdWatcher);
    fields("AdWatcherExtended", AdWatcherExtended);
    fields("AdsWatchedAdvancedData", AdsWatchedAdvancedData);
    // The stored name differs from the member's, as it does in the next line. Saves are read by
    // the stored name, so it must not be adjusted to the member.
    fields("LevelsCompleteAdvancedData", LevelsCompletedAdvancedData);
    fields("SalesBrowsingAdvancedData", SaleBrowsingAdvancedData);
    fields("Returned1DayAfterInstall", Returned1DayAfterInstall);
    fields("Returned3DayAfterInstall", Returned3DayAfterInstall);
    fields("Returned7DayAfterInstall", Returned7DayAfterInstall);
    fields("Returned3DaysInARow", Returned3DaysInARow);
    fields("Returned7DaysInARow", Returned7DaysInARow);
    fields("CurrentDaysInRowReturned", CurrentDaysInRowReturned);
    fields("LastVisitDate", LastVisitDate);
    fields("MileStone50Reached", MileStone50Reached);
    fields("MileStone140Reached", MileStone140Reached);
    DescribeConstant<0>(fields, "FTUEStepNumber", *this);
    DescribeDerived<LegacyFtueSteps>(fields, "FTUEBehaviour", *this);
    fields("SamplingRate", SamplingRate);
    fields("HasRatedGame", HasRatedGame);
    fields("RatingType", RatingType);
    fields("LastLevelRateGameFlowTriggered", LastLevelRateGameFlowTriggered);
    fields("RatingCooldown", RatingCooldown);
    fields("ShouldShowRating", ShouldShowRating);
    fields("PreferredUnit", PreferredUnit);
    fields("LastGiftRequestUtc", LastGiftRequestUtc);
    fields("PromotedAnother", PromotedAnother);
    DescribeAs(fields, "ReportedMessages", ReportedMessages, setAsList);
    fields("ClanChatActive", clanChatActive);
    fields("ClanChatActiveTimeStamp", ClanChatActiveTimeStamp);
    fields("NumAdsConsentPopupShown", NumAdsConsentPopupShown);
    fields("NumAttemptsAdsGDPR", NumAttemptsAdsGDPR);
    fields("NumAttemptsAdsIDFA", NumAttemptsAdsIDFA);
    fields("LevelFacebookWasShown", LevelFacebookWasShown);
    fields("SeenShopBundles", SeenShopBundles);
    fields("SeenProductPlacements", SeenProductPlacements);
    DescribeAs(fields, "TriggeredFtueSteps", TriggeredFtueSteps, setAsList);
    fields("LastFtueStepTriggerTime", LastFtueStepTriggerTime);
    fields("NameChangedAt", NameChangedAt);
    fields("ClanNameChangedAt", ClanNameChangedAt);
    fields("MinigamesSeen", MinigamesSeen);
    fields("MinigamesPlayed", MinigamesPlayed);
    fields("PredictedSpenderEventSent", PredictedSpenderEventSent);
    fields("TotalCoinsSpent", TotalCoinsSpent);
    fields("TimeSinceNotificationReminder", TimeSinceNotificationReminder);
    fields("LastLevelNotificationsReminderSeen", LastLevelNotificationsReminderSeen);
    fields("HasSeenFirstReminder", HasSeenFirstReminder);
    fields("UnclaimedLevelMultiplierCoinReward", UnclaimedLevelMultiplierCoinReward);
    fields("LevelMultiplierReceipt", LevelMultiplierReceipt);
}

// These differ from a new player's -1 and true. A rate of 0 counts as drawn, because only a
// negative one means that it is not.
void PlayerBehaviour::BeforeReading() {
    SamplingRate = 0;
    clanChatActive = false;
}

void PlayerBehaviour::AfterReading() {
    if (!FirstBootAppVersion) FirstBootAppVersion = AppVersion(1, 0, 0);
    // With 1000 stored and 20 seconds into the run, playTimeAtStart becomes 980, so the total
    // continues from 1000.
    SetTotalPlayTime(storedPlayTime);
    if (ClanChatActiveTimeStamp != 0) return;
    // No stamp means no choice: the chat is switched on, and the flag keeps the stamp set here
    // from winning a merge.
    clanChatActive = isChatStampFromReading = true;
    ClanChatActiveTimeStamp = TimeUtils::GetUtcNow();
}

// ---- Merging: what is not named here keeps this device's value ----

MergeResult PlayerBehaviour::Merge(const PlayerBehaviour& other) {
    // The earlier version stays. An empty optional compares as less than any version, so without
    // the check on the other one, a copy that has none would erase this one.
    if (!FirstBootAppVersion || (other.FirstBootAppVersion && other.FirstBootAppVersion < FirstBootAppVersion))
        FirstBootAppVersion = other.FirstBootAppVersion;
    MergeChatSwitch(other);
    RatingType = other.RatingType;
    PreferredUnit = other.PreferredUnit;
    // The server's copy may be older than the payout.  Only a device that began without a save learns from it, once.
    if (!std::exchange(wasMerged, true) && !IsFromSave()
        && UnclaimedLevelMultiplierCoinReward < other.UnclaimedLevelMultiplierCoinReward) {
        // The amount and its receipt belong together and must come from the same copy. As the
        // first merge sets wasMerged whatever the rest of the condition says, a later merge cannot
        // bring back a reward that has been paid since.
        UnclaimedLevelMultiplierCoinReward = other.UnclaimedLevelMultiplierCoinReward;
        LevelMultiplierReceipt = other.LevelMultiplierReceipt;
    }
    MergeLargerValues(other);
    MergeCollections(other);
    return MergeResult::WithMerge();
}

std::int64_t PlayerBehaviour::ChatChosenAt() const { return isChatStampFromReading ? 0 : ClanChatActiveTimeStamp; }

// A record without a choice is stamped when it is read, which must not make it newer than a real choice.
void PlayerBehaviour::MergeChatSwitch(const PlayerBehaviour& other) {
    // A tie keeps this device's switch, also when neither side has a choice and both give 0.
    if (other.ChatChosenAt() <= ChatChosenAt()) return;
    clanChatActive = other.clanChatActive;
    ClanChatActiveTimeStamp = other.ClanChatActiveTimeStamp;
    isChatStampFromReading = false;
}

void PlayerBehaviour::MergeLargerValues(const PlayerBehaviour& other) {
    // Comparing the parts before this run is enough, since TotalPlayTime adds the same seconds to
    // either. For the flags below, the larger value is true, so a milestone reached in one copy
    // stays reached.
    TakeLarger(playTimeAtStart, other.playTimeAtStart);
    TakeLarger(FirstBootDate, other.FirstBootDate);
    TakeLarger(LastPurchaseDate, other.LastPurchaseDate);
    TakeLarger(Spender, other.Spender);
    TakeLarger(RepeatedSpender, other.RepeatedSpender);
    TakeLarger(PotentialSpender, other.PotentialSpender);
    TakeLarger(AdsWatched, other.AdsWatched);
    TakeLarger(AdWatcher, other.AdWatcher);
    TakeLarger(AdWatcherExtended, other.AdWatcherExtended);
    TakeLarger(Returned1DayAfterInstall, other.Returned1DayAfterInstall);
    TakeLarger(Returned3DayAfterInstall, other.Returned3DayAfterInstall);
    TakeLarger(Returned7DayAfterInstall, other.Returned7DayAfterInstall);
    TakeLarger(CurrentDaysInRowReturned, other.CurrentDaysInRowReturned);
    TakeLarger(LastVisitDate, other.LastVisitDate);
    TakeLarger(Returned3DaysInARow, other.Returned3DaysInARow);
    TakeLarger(Returned7DaysInARow, other.Returned7DaysInARow);
    TakeLarger(MileStone50Reached, other.MileStone50Reached);
    TakeLarger(MileStone140Reached, other.MileStone140Reached);
    TakeLarger(LastLevelRateGameFlowTriggered, other.LastLevelRateGameFlowTriggered);
    TakeLarger(NameChangedAt, other.NameChangedAt);
    TakeLarger(ClanNameChangedAt, other.ClanNameChangedAt);
    TakeLarger(LastFtueStepTriggerTime, other.LastFtueStepTriggerTime);
    TakeLarger(LastGiftRequestUtc, other.LastGiftRequestUtc);
    TakeLarger(PromotedAnother, other.PromotedAnother);
    // INT_MAX is larger than any level, so a link followed in one copy stays followed after the
    // merge.
    TakeLarger(LevelFacebookWasShown, other.LevelFacebookWasShown);
    TakeLarger(MinigamesSeen, other.MinigamesSeen);
    TakeLarger(MinigamesPlayed, other.MinigamesPlayed);
    TakeLarger(LastTargetedSaleEndDate, other.LastTargetedSaleEndDate);
    TakeLarger(NumAdsConsentPopupShown, other.NumAdsConsentPopupShown);
    TakeLarger(NumAttemptsAdsGDPR, other.NumAttemptsAdsGDPR);
    TakeLarger(NumAttemptsAdsIDFA, other.NumAttemptsAdsIDFA);
    TakeLarger(PredictedSpenderEventSent, other.PredictedSpenderEventSent);
    TakeLarger(TotalCoinsSpent, other.TotalCoinsSpent);
    TakeLarger(TimeSinceNotificationReminder, other.TimeSinceNotificationReminder);
    TakeLarger(LastLevelNotificationsReminderSeen, other.LastLevelNotificationsReminderSeen);
    TakeLarger(HasSeenFirstReminder, other.HasSeenFirstReminder);
}

void PlayerBehaviour::MergeCollections(const PlayerBehaviour& other) {
    AppendMissing(AdsWatchedAdvancedData, other.AdsWatchedAdvancedData);
    AppendMissing(LevelsCompletedAdvancedData, other.LevelsCompletedAdvancedData);
    AppendMissing(SaleBrowsingAdvancedData, other.SaleBrowsingAdvancedData);
    AppendMissing(SeenShopBundles, other.SeenShopBundles);
    AppendMissing(SeenProductPlacements, other.SeenProductPlacements);
    // With the union, TakeFtueStep finds the steps that the other copy has reported and does not
    // report them again, unless they are repeatable.
    TriggeredFtueSteps.insert(other.TriggeredFtueSteps.begin(), other.TriggeredFtueSteps.end());
    ReportedMessages.insert(other.ReportedMessages.begin(), other.ReportedMessages.end());
}
