/*
 * Runs an event in which won levels bring league points and raise a tier, and the tier sets what
 * the next win brings. States leads it from loading through registration and participation to its
 * end, while the level hooks change points and tier in the saved data. Medallion, popups and
 * reports read the same values. OnDataUpdated must have filled the multipliers before a tier is
 * read, because tiers are clamped to that table. Two values live in memory only: the tier the
 * medallion still shows and the points of the last win.
 */
#include "HotStreakEvent.h"

#include "HotStreakEventPopup.h"
#include "HotStreakPips.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/match/LevelAccountData.h"
#include "game/menu/AdPlacements.h"
#include "game/save/Player.h"
#include "game/save/models/MergeRules.h"

static constexpr auto points = GmcEventCollectibleType::HotStreakCollectibles;

EventKeys HotStreakEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"offlineMessageLabelRel", Text},
        {"titleLabelRel", Text},
        {"endedLabelRel", Text},
        {"endsInLabelRel", Text},
        {"startPopupDescriptionLabelRel", Text},
        {"startPopupDescriptionLabelEocRel", Text},
        {"mainDescLabelRel", Text},
        {"mainDescLabelEocRel", Text},
        {"tooltipInfoLabelRel", Text},
        {"tooltipInfoLabelEocRel", Text},
        {"stillRegisteringPopupDescriptionLabelRel", Text},
        {"medallionPlayerPositionBackgroundRel", Picture, {66, 66, 66, 66}},
        {"medallionPlayerMultiplierBackgroundRel", Picture},
        {"medallionActiveRel", Picture},
        {"startPopupTitleRibbonRel", Picture},
        {"startPopupZorbelImageRel", Picture},
        {"startPopupSandwichImageRel", Picture},
        {"startPopupPanelRel", Picture, {126, 86, 126, 86}},
        {"leaderboardPopupTitleRibbonRel", Picture},
        {"leaderboardPopupPanelRel", Picture, {120, 295, 120, 166}},
        {"eventCurrencyMetaInfoRel", Picture},
        {"panelScrollboxHeaderBackRel", Picture},
        {"rewardContainerLeaderboardIconRel", Picture},
        {"eventEndedPopupPodiumBackgroundRel", Picture},
        {"rewardPopupBackgroundImageRel", Picture},
        {"hamperFileNameRel", Name},
        {"towerFileNameRel", Name},
        {"ovenBackgroundFileNameRel", Name},
    };
    return keys;
}

EventBundles HotStreakEvent::AssetBundles() const {
    EventBundles bundles = {.essential = HampersIn({"hamperFileNameRel"})};
    // A key without a name adds no bundle, and a name such as "Tall" asks for "HotStreak_Tall".
    for (const char* key : {"towerFileNameRel", "ovenBackgroundFileNameRel"})
        if (const std::string name = Name(key); !name.empty()) bundles.essential.push_back("HotStreak_" + name);
    return bundles;
}

void HotStreakEvent::OnDataUpdated() {
    RankedEvent::OnDataUpdated();
    if (!Items.TryGetCollectedItemValue(CollectibleId)) throw DataError("it lists no collectable-item to count with");
    // Read into a local list first, so that a throw leaves the former multipliers in place. An
    // empty list must not get through: Clamped would have the upper bound -1, and MultiplierOf
    // would have nothing to index.
    std::vector<int> tiers;
    EventContent::Read(EventContent::MemberOf(CustomPayload(), "WinstreakMultiplierTiers"), tiers);
    if (tiers.empty()) throw DataError("it does not say how many points a win brings");
    multipliers = std::move(tiers);
}

// ---- Its life ----

std::vector<FSMState> HotStreakEvent::States() {
    using enum EventStateCategory;
    using Self = HotStreakEvent;
    const auto isEnded = When(&Self::IsEventEnded);
    // From Loading, CanGoOn and CanBegin exclude each other, as one needs IsParticipating and the
    // other its opposite. A registered player with points goes on to Participant even after the
    // end, and so still reaches the result, while IsMissed terminates the event for the others.
    // Active and Registering also end in Terminated directly, as without a registration there is
    // no place to pay.
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, When(&Self::IsTerminated)}, {EventStates::Loading, When(&Self::IsEventStarted)}}},
        {EventStates::Loading,
         Loading,
         {{EventStates::Participant, When(&Self::CanGoOn)},
          {EventStates::Active, When(&Self::CanBegin)},
          {EventStates::Terminated, When(&Self::IsMissed)}}},
        {EventStates::Active, Active, {{Registering, When(&Self::HasPoints)}, {EventStates::Terminated, isEnded}}},
        {Registering,
         Active,
         {{EventStates::Participant, When(&Self::IsRegistered)}, {EventStates::Terminated, isEnded}},
         {},
         [this] { Board.Register(); }},
        {EventStates::Participant,
         Active,
         {{EventStates::Ending, When(&Self::IsBoardFinal)}},
         [this] {
             Inbox.AddNotification({.Id = "HSE_Participant", .Type = Notification::EventStarted});
             Board.Enter();
         }},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::IsFinished)}}},
        {EventStates::Terminated, Terminated},
    };
}

// The saved time counts only if it is not before the event's end and has passed. Should the end
// move beyond a recorded termination, the event no longer passes for terminated.
bool HotStreakEvent::IsTerminated() const {
    const DateTime time = GetSavedDataOfType<SavedDataEvent>().TerminationTime;
    return time >= EndTime && time <= Now();
}

// A player takes part in one hot streak at a time.
bool HotStreakEvent::IsOtherEventBlockingThisEvent() const {
    // Another streak blocks from the moment it has points and a registration until it is
    // terminated, so one that is over but not yet finished still blocks. Events of other types
    // fail the cast and are passed over.
    return std::ranges::any_of(service.GetAllEvents(), [this](const Ref<LiveEvent>& event) {
        auto other = event.As<HotStreakEvent>();
        return other && other.Get() != this && !other->IsTerminated() && other->IsParticipating();
    });
}

bool HotStreakEvent::IsReady() const { return HasAllRequiredAssetBundles() && !IsLoginUnderWay(); }

bool HotStreakEvent::CanBegin() const {
    return IsActive() && !IsParticipating() && !IsOtherEventBlockingThisEvent() && IsReady();
}

// ---- What it shows ----

std::vector<MedallionFace> HotStreakEvent::Medallion() {
    // One face is altered step by step, and each push_back stores a copy, so a member keeps its
    // value in later rows until it is replaced. Participant thus inherits the news of the start,
    // and Ending the league popup. Board.IsReachable() is asked first, so that without a
    // connection TakeStartNews is not called and the news is not used up.
    MedallionFace face = {.state = EventStates::Active,
                          .picture = "medallionActiveRel",
                          .endedText = Text("endedLabelRel"),
                          .extra = HotStreakPips::path,
                          .takeNews = [this] { return Board.IsReachable() && TakeStartNews(); },
                          .open = [this](auto& context) { OpenPopup<HotStreakEventStartPopup>(context); },
                          .needsServer = true,
                          .offlineText = Text("offlineMessageLabelRel"),
                          .waitingTitle = Text("titleLabelRel")};
    std::vector<MedallionFace> faces = {face};
    face.state = EventStates::Participant;
    face.open = [this](auto& context) { OpenPopup<HotStreakEventPopup>(context); };
    faces.push_back(face);
    face.state = EventStates::Ending;
    face.takeNews = [this] { return HasResultToShow(); };
    face.leadsToPrize = [this] { return !ClaimablePrizes().empty(); };
    faces.push_back(face);
    // The face still carries what Ending needed. The prize check and the news are emptied here, or
    // the Registering row would have them too.
    face.leadsToPrize = {};
    face.state = Registering;
    face.takeNews = {};
    face.open = [this](auto&) { OpenStillRegisteringPopup("StillRegisteringPopup: " + CurrentState().Id); };
    faces.push_back(face);
    return faces;
}

void HotStreakEvent::OpenStillRegisteringPopup(const std::string& context) {
    OpenPopup<BaseEventStillRegisteringPopup>(context)->Fill(
        {.banner = Picture("startPopupSandwichImageRel"),
         .title = Text("titleLabelRel"),
         .description = Text("stillRegisteringPopupDescriptionLabelRel")});
}

EventRewardLook HotStreakEvent::PrizeLook() const {
    return {.title = Text("titleLabelRel"),
            .background = Picture("rewardPopupBackgroundImageRel"),
            .hamper = Name("hamperFileNameRel"),
            .type = RewardType::eHotStreakEvent,
            .adPlacement = AdPlacements::HotStreakEvent,
            .context = EventName,
            .position = Place(),
            .trophies = Collected()};
}

// ---- Levels ----

std::vector<EventCollectible> HotStreakEvent::Collectibles() const {
    // The generic processing makes the collection flow send the points flying to the medallion
    // before it calls ShowCollected.
    return {{.Type = points, .UseGenericCollectibleProcessing = true}};
}

int HotStreakEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int) const {
    // The base quantity plays no part: the current tier alone decides, and other types of
    // collectible bring nothing.
    return type == points ? GetMultiplier() : 0;
}

void HotStreakEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    // After a win the tier has already risen, so the points of that win are taken from
    // pointsOfLastWin. With multipliers 1, 2, 4, a win at tier 0 shows 1, although GetMultiplier
    // then says 2. Before a result, the value is what a win would bring.
    if (Category() == EventStateCategory::Active && HasFlags(accepted, WinLossRewardIconFlag::HotStreakEvent))
        items.push_back(
            BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), pointsOfLastWin.value_or(GetMultiplier())));
}

// Mini-games don't tell when they are lost, so they leave no mark.
void HotStreakEvent::LevelEntered(GameProgressionMode mode) {
    pointsOfLastWin.reset();
    if (mode != GameProgressionMode::SideMap && !game.isPlayingMiniGame()) MarkLevel(true);
}

void HotStreakEvent::LevelWon(GameProgressionMode mode) {
    if (mode == GameProgressionMode::SideMap) return;
    // Points are added and noted before the tier rises, as they belong to the tier at which the
    // level was played. With multipliers 1, 2, 4, a win at tier 1 counts 2 and leads to tier 2;
    // the next counts 4, and the clamp keeps the tier at 2.
    TryAddCollectibles(points, 0);
    Board.AskAgain();
    pointsOfLastWin = GetMultiplier();
    SetTier(Tier() + 1);
    CountUp(Saved().Wins);
    // A loss leaves the old tier as the one last seen. Without this, a loss at tier 3 followed by
    // a win would look in the popup like a fall from 3 to 1 rather than a rise from 0 to 1.
    if (Tier() == 1) Saved().WinstreakToAnimateFromInPopup = 0;
    MarkLevel(false);
}

void HotStreakEvent::LevelLost(GameProgressionMode mode) {
    if (mode != GameProgressionMode::SideMap) Reset();
}

void HotStreakEvent::LevelCutShort(GameProgressionMode) {
    // The streak stays as it is and only the mark goes, so the next start won't take the level for
    // an abandoned one. Without a mark of this run there is nothing to write.
    if (game.openLevels->contains(Id())) MarkLevel(false);
}

void HotStreakEvent::SetTier(int tier) {
    // Only the first change since home last showed a result notes the old tier, so several levels
    // in a row keep the earliest one. Until ShowCollected clears it, MultiplierOnMedallion goes by
    // it.
    if (!tierOnMedallion) tierOnMedallion = Tier();
    Saved().CurrentWinstreakMultiplierTier = Clamped(tier);
}

void HotStreakEvent::Reset() {
    // This must come before the tier falls: it keeps the lost tier as the last seen, from which
    // the popup lets the tower collapse.
    SyncSeenAndCurrentTier();
    SetTier(0);
    MarkLevel(false);
}

// The event may be made anew in the middle of a level, so the mark of this run stands outside of it.
void HotStreakEvent::MarkLevel(bool isOpen) {
    if (isOpen)
        game.openLevels->insert(Id());
    else
        game.openLevels->erase(Id());
    // The saved flag outlives the run and the set does not; OnInitialise compares the two.
    Saved().LevelEntered = isOpen;
    game.player->RequestWriteProgressSaveDataToExternal("Hot Streak Event", {.forceOfflineSave = true});
}

// A mark that an earlier run has left is a level that was abandoned.
void HotStreakEvent::OnInitialise() {
    // If the set has the id, the event was merely made anew and its level is still being played.
    if (!Saved().LevelEntered || game.openLevels->contains(Id())) return;
    ChangeOnce("", [this] { Reset(); });
    // Reset has noted the old tier for the medallion. Clearing it shows the fallen one at once,
    // with no collection flow for it.
    tierOnMedallion.reset();
}

// The medallion follows by itself.
Routine HotStreakEvent::ShowCollected(Ref<EventMedallion>) {
    GetSavedDataOfType<QJBaseEventSaveData>().UnprocessedCollectibles.clear();
    // Now MultiplierOnMedallion equals GetMultiplier again, so IsEventFlowRequired turns false and
    // the pips change at their next update.
    tierOnMedallion.reset();
    co_return;
}

void HotStreakEvent::AddToLevelReport(LevelReport& report) const {
    // Levels on the side map don't touch the streak, so they report zeros.
    report.Add("win_streak_comp_event_trophies", report.level.IsOnSideMap() ? 0 : Collected());
    report.Add("win_streak_comp_event_level", report.level.IsOnSideMap() ? 0 : Tier());
}

void HotStreakEvent::AddUserProperties(Json& properties) const {
    const std::vector<ScoreModel> scores = Board.Scores();
    auto own = std::ranges::find(scores, true, &ScoreModel::currentPlayer);
    properties["win_streak_comp_event_active"] = true;
    properties["win_streak_comp_event_trophies"] = Collected();
    properties["win_streak_comp_event_position"] = Place();
    // Until the board has a score of the player, the bucket is empty.
    properties["win_streak_comp_event_bucket"] = own == scores.end() ? "" : own->bucket;
}

// ---- For testers ----

void HotStreakEvent::ChangeCurrency(int change) {
    if (change > 0) Items.CollectItemById(CollectibleId, unsigned(change));
    if (change < 0) Items.ConsumeItemById(CollectibleId, unsigned(-change));
}

void HotStreakEvent::ChangeTier(int change) {
    SetTier(Tier() + change);
    tierOnMedallion.reset();
    // As after a first win, a low tier is animated from the bottom.
    if (Tier() <= 1) Saved().WinstreakToAnimateFromInPopup = 0;
    MarkLevel(false);
}
