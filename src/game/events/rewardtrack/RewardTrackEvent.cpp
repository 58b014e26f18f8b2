/*
 * Runs an event in which collected items fill one tier after another. The collected total decides
 * the tier, and the save holds whether the player has entered, whether the event is over and which
 * tiers are paid. The conditions in States read these, so opening the main popup or paying a tier
 * is what lets the event move on. After a level, ShowCollected first runs the bar and then pays,
 * because paying also clears the count of items still to be shown.
 */
#include "RewardTrackEvent.h"

#include "RewardTrackEventPopup.h"
#include "RewardTrackEventRewardHamperPopup.h"
#include "RewardTrackPips.h"
#include "RewardTrackProgressBar.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/EventUserProperties.h"
#include "game/events/home/EventMedallion.h"
#include "game/events/levels/ObjectiveTrackers.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/rewards/EventRewards.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"

static constexpr auto collectibles = GmcEventCollectibleType::RewardTrackCollectibles;

EventKeys RewardTrackEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"EventNameLabelRel", Text},
        {"ObjectiveDescriptionLabelRel", Text},
        {"EventWonLabelRel", Text},
        {"GrandPrizeLabelRel", Text},
        {"RewardLabelRel", Text},
        {"MedallionImageRel", Picture},
        {"InGameCollectibleImageRel", Picture},
        {"EventMetaInfoImageRel", Picture},
        {"MainPopupBackgroundImageRel", Picture},
        {"MainPopupRotatingLightRaysImageRel", Picture},
        {"MainPopupGlowImageRel", Picture},
        {"MainPopupCollectiblesImageRel", Picture},
        {"MainPopupCoinsImageRel", Picture},
        {"MainPopupHeaderRibbonImageRel", Picture},
        {"MainPopupBottomPanelImageRel", Picture, {80, 80, 80, 80}},
        {"ZorbelMainPopupImageRel", Picture},
        {"ZorbelEventCompletedImageRel", Picture},
        {"GrandPrizeImageRel", Picture},
        {"GrandPrizeRibbonImageRel", Picture},
        {"ProgressBarObjectiveBackgroundImageRel", Picture},
        {"ProgressBarFillImageRel", Picture, {60, 0, 160, 0}},
        {"ProgressBarFrameImageRel", Picture, {60, 0, 160, 0}},
        {"ObjectiveTypeRel", Name},
        {"AssetsFolderNameRel", Name},
        {"optionalSeasonalAssetsZipRel", Folder},
    };
    return keys;
}

// ---- Its life ----

std::vector<FSMState> RewardTrackEvent::States() {
    using enum EventStateCategory;
    using Self = RewardTrackEvent;
    // Promote waits for the required level, Active for the player to see the start, and
    // Participant for a full track or the end of the event. Ending holds on until all is paid and
    // no popup is open. Complete can be left in the same way, but only after the farewell, unless
    // the event ends first.
    const auto hasCompleted = When(&Self::HasCompleted), isEnded = When(&Self::IsEventEnded);
    // Terminated can be reached from Ending without a farewell popup, so entering it notes the end
    // in the save as well.
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Loading, When(&Self::CanLoad)}, {EventStates::Terminated, When(&Self::IsMissed)}}},
        {EventStates::Loading,
         Loading,
         {{EventStates::Promote, When(&Self::CanPromote)},
          {EventStates::Active, When(&Self::CanActivate)},
          {EventStates::Participant, When(&Self::CanParticipate)},
          {EventStates::Terminated, When(&Self::IsMissed)}}},
        {EventStates::Promote, Active, {{EventStates::Active, When(&Self::HasReachedRequiredLevel)}}},
        {EventStates::Active,
         Active,
         {{EventStates::Participant, When(&Self::Entered)}, {EventStates::Ending, isEnded}}},
        {EventStates::Participant, Active, {{EventStates::Complete, hasCompleted}, {EventStates::Ending, isEnded}}},
        {EventStates::Complete,
         Ending,
         {{EventStates::Ending, isEnded}, {EventStates::Terminated, When(&Self::IsFarewellSeen)}}},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::IsAllPaid)}}},
        {EventStates::Terminated, Terminated, {}, [this] { Saved().IsTerminated = true; }},
    };
}

bool RewardTrackEvent::HasReached(const char* criterion) const {
    // A criterion that is not given counts as 0.
    return game.player->ReachedLevel() >= Components.Criterion(criterion).value_or(0);
}

// A player takes part in one track at a time.
bool RewardTrackEvent::IsAnyJoined() const {
    // Other kinds of event do not count. A track that is terminated no longer counts either, which
    // leaves room for the next one to become Active.
    return std::ranges::any_of(service.GetAllEvents(), [](const Ref<LiveEvent>& event) {
        auto track = event.As<RewardTrackEvent>();
        return track && track->Entered() && !track->IsTerminated();
    });
}

std::vector<MedallionFace> RewardTrackEvent::Medallion() {
    MedallionFace face = {.picture = "MedallionImageRel",
                          .background = "ProgressBarObjectiveBackgroundImageRel",
                          .progress =
                              [this] {
                                  const TierFill fill = ShownFill();
                                  // The objective is at least 1, because EventTiers::Create throws
                                  // for less, so this can't divide by zero. 5 of 20 gives 0.25.
                                  return float(fill.from) / float(fill.objective);
                              },
                          .extra = RewardTrackPips::path,
                          .open = [this](auto& context) { OpenMainPopup(context); }};
    std::vector<MedallionFace> faces;
    // One face is changed and copied again and again. These three states carry no news, so they
    // come before takeNews and newsContext are set, which would otherwise stay in their copies.
    for (const char* state : {EventStates::Promote, EventStates::Participant, EventStates::Ending}) {
        face.state = state;
        faces.push_back(face);
    }
    face.state = EventStates::Active;
    // Opening the main popup in this state sets Entered, and so the news ends by itself.
    face.takeNews = [this] { return !Entered(); };
    face.newsContext = "EventStartedAutoPopup";
    faces.push_back(face);
    face.state = EventStates::Complete;
    // The farewell waits until the last tier is paid. OpenMainPopup then sets IsTerminated, which
    // takes the news away.
    face.takeNews = [this] { return !HasUnclaimedRewards() && !IsTerminated(); };
    face.newsContext = "EventCompletedAutoPopup";
    faces.push_back(face);
    return faces;
}

// Whoever sees the start takes part, and whoever sees the end is done.
void RewardTrackEvent::OpenMainPopup(const std::string& context) {
    using enum MainPopupMode;
    const bool isDone = IsInState(EventStates::Complete) && !HasUnclaimedRewards();
    // Complete with a tier still unpaid shows the running event, not the farewell, so the event
    // can't be closed over a reward.
    const MainPopupMode mode = IsInState(EventStates::Active) ? EventStarted : isDone ? EventCompleted : LiveEvent;
    OpenPopup<RewardTrackEventPopup>(context)->SetMode(mode);
    if (mode == EventStarted) {
        Inbox.ConsumeAllNotifications();
        // This flag moves the event from Active to Participant, where the levels begin to count.
        Saved().Entered = true;
    }
    // IsFarewellSeen needs this flag, but also that no popup is open, so the event stays in
    // Complete while the player reads the farewell.
    if (mode == EventCompleted) Saved().IsTerminated = true;
}

// ---- The track ----

void RewardTrackEvent::OnDataUpdated() {
    // Checked before the tiers are replaced: a track without this item could not count anything.
    if (!Items.TryGetCollectedItemValue(CollectibleId)) throw DataError("it lists no collectable-item to count with");
    tiers.Create(Progress);
}

int RewardTrackEvent::GetCurrentTierProgress() const {
    // With tiers of 10 and 20, a total of 15 gives 5. Past the end of the track it exceeds the
    // objective: 40 gives 30 of 20.
    return Collected() - tiers.Tier(GetCurrentTier()).TotalCurrencyToReachTier;
}

TierFill RewardTrackEvent::ShownFill() const {
    // The same total at both ends gives a run that stands still. There is one at least, since the
    // tier found is never beyond the last.
    return tiers.FillsBetween(CollectedAndShown(), CollectedAndShown()).front();
}

TierFill RewardTrackEvent::FillWithThisLevel() const {
    const int objective = GetCurrencyObjectiveForCurrentTier();
    // With 5 of 20 collected and 18 on the board this shows 20. The other 3 belong to the next
    // tier and are not shown here.
    const int collected = std::min(GetCurrentTierProgress() + game.countedOnBoard(*this), objective);
    return {GetCurrentTier(), collected, collected, objective};
}

int RewardTrackEvent::GrandPrizeAmount() const {
    // Only the first credit of the last tier counts as the grand prize; a tier without credits
    // gives 0.
    const auto& credits = tiers.Tier(tiers.MaxTier()).Credits;
    return credits.empty() ? 0 : credits.front().quantity;
}

// ---- What is collected ----

std::vector<EventCollectible> RewardTrackEvent::Collectibles() const {
    return {{.Type = collectibles, .UseGenericCollectibleProcessing = true}};
}

// "CollectBlueTokens", or its number.  All else means rockets.
std::optional<std::string> RewardTrackEvent::ColourToCollect() const {
    const std::string objective = Name("ObjectiveTypeRel");
    // The order is part of the setting's format: "1" means Green just as "CollectGreenTokens"
    // does, so sorting or inserting colours would change what a number collects.
    static constexpr const char* colours[] = {"Blue", "Green", "Orange", "Purple", "Red", "Yellow"};
    for (std::size_t number = 0; number < std::size(colours); ++number)
        if (objective == fmt::format("Collect{}Tokens", colours[number]) || objective == std::to_string(number))
            return colours[number];
    return std::nullopt;
}

std::vector<BoardObjective> RewardTrackEvent::ObjectivesOnBoard() const {
    // In Active the player has not yet seen the start, and in Ending no new level should count, so
    // the board has no objective there.
    if (!IsInState(EventStates::Participant)) return {};
    const auto colour = ColourToCollect();
    // The leading colons reach the global Name; the member Name would look up a setting instead.
    return {{.count = colour ? BoardCounts::TokensOf(::Name(*colour)) : BoardCounts::CreatedRockets(),
             .picture = GetCollectibleSprite(),
             .countsWholeLevel = true}};
}

bool RewardTrackEvent::CanAddCollectibles() const {
    // Complete is left out, because the track is already full there.
    return IsInState(EventStates::Participant) || IsInState(EventStates::Ending);
}

void RewardTrackEvent::SubmitObjectiveProgress(int count) {
    TryAddCollectibles(collectibles, count, {.isExact = true});
}

void RewardTrackEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    // A count of 0 adds no entry, nor does a screen whose accepted icons leave this event out.
    const int count = game.countedOnBoard(*this);
    if (count > 0 && HasFlags(accepted, WinLossRewardIconFlag::RewardTrackEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, Picture("EventMetaInfoImageRel"), count));
}

// ---- Paying ----

Routine RewardTrackEvent::ShowCollected(Ref<EventMedallion> medallion) {
    // The event may be gone when the routine resumes, so this handle is tested after the waits
    // before a member is used.
    Ref<RewardTrackEvent> self = this;
    // A reward has to follow the bar that earns it, so then the routine waits for the bar. Without
    // one the bar runs beside the rest.
    const bool hasReward = !UnpaidTiers().empty();
    if (hasReward)
        co_await RewardTrackProgressBar::RunBeside(medallion, this);
    else if (medallion)  // the player can go on meanwhile
        medallion->StartRoutine(RewardTrackProgressBar::RunBeside(medallion, this));
    if (hasReward) co_await UntilLoginHasEnded();
    if (!self) co_return;
    // Nothing is due, but the call still clears the unprocessed count. Otherwise
    // HasUnclaimedRewards would stay true and home would ask for this flow again.
    if (!hasReward) co_return (void) PayCompletedTiers();
    // Paid and shown in one frame: what waits for its popup would be held back for good if home is left before.
    co_await Announce([=]() -> Ref<AbstractPopupController> {
        // The list is empty if the event is gone, the payment was refused or another device has
        // paid, and then no popup opens.
        const std::vector<RewardCredit> paid = self ? self->PayCompletedTiers() : std::vector<RewardCredit>();
        if (paid.empty()) return nullptr;
        auto popup = LoadScreen<RewardTrackEventRewardHamperPopup>(RewardTrackEventRewardHamperPopup::PopupPath);
        popup->Setup(self, paid);
        return popup;
    });
}

static void AddCredit(std::vector<RewardCredit>& sum, const RewardCredit& credit) {
    // Credits of one currency are added up: 5 from one tier and 10 from the next are shown as 15.
    // The other members stay those of the first credit.
    auto same = std::ranges::find(sum, credit.currency, &RewardCredit::currency);
    if (same == sum.end())
        sum.push_back(credit);
    else
        same->quantity += credit.quantity;
}

std::vector<int> RewardTrackEvent::UnpaidTiers() const {
    std::vector<int> unpaid;
    // Ends rise from tier to tier, so the first one above the total stops the search. With ends
    // 10, 30 and 60, a total of 30 and tier 1 paid, the answer is tier 2.
    for (int tier = 1; tier <= tiers.MaxTier() && tiers.End(tier) <= Collected(); ++tier)
        if (!Contains(Saved().PaidTiers, tier)) unpaid.push_back(tier);
    return unpaid;
}

// Each tier has a receipt of its own: when a killed game comes back, other tiers may be full as well.
std::vector<RewardCredit> RewardTrackEvent::PayCompletedTiers() {
    std::vector<RewardCredit> paid;
    // Clearing this before the payment loses no reward: a refused tier is still among the
    // UnpaidTiers, which keeps HasUnclaimedRewards true.
    SetUnprocessed(0);
    // The loop runs over a list of its own, so the mark can add to PaidTiers meanwhile. The break
    // on a refusal leaves the later tiers for next time too.
    for (int tier : UnpaidTiers()) {
        const auto& credits = tiers.Tier(tier).Credits;
        const GrantResult result = Pay(fmt::format("tier-{}", tier), PayoutsOf(credits), RewardType::eRewardTrackEvent,
                                       [&] { Saved().PaidTiers.push_back(tier); });
        if (result == GrantResult::Refused) break;     // home tries again next time
        if (result != GrantResult::Granted) continue;  // another device has paid it
        // Only what this call has granted is summed, so the popup doesn't show a tier paid
        // elsewhere.
        for (const RewardCredit& credit : credits) AddCredit(paid, credit);
    }
    // Written at once, also if no tier was granted, since the unprocessed count has been reset in
    // any case.
    game.player->RequestWriteProgressSaveDataToExternal("Reward Collected",
                                                        {.immediate = true, .forceOfflineSave = true});
    return paid;
}

void RewardTrackEvent::SetUnprocessed(int count) {
    // Replaces the count instead of adding to it, so ChangeCurrency works out the new count first.
    GetSavedDataOfType<QJBaseEventSaveData>().UnprocessedCollectibles[CollectibleId] = count;
}

void RewardTrackEvent::AddUserProperties(Json& properties) const {
    // Tier and progress follow the collected total, which can be ahead of the bar shown at home.
    EventUserProperties::AddToTables(properties, "reward_track_event_", fmt::format("{}_{}", AnalyticName(), Id()),
                                     {{"current_tier", GetCurrentTier()},
                                      {"max_tier", tiers.MaxTier()},
                                      {"tier_objective", Name("ObjectiveTypeRel")},
                                      {"tier_progress", GetCurrentTierProgress()},
                                      {"tier_goal", GetCurrencyObjectiveForCurrentTier()}});
}

// ---- For testers ----

std::vector<std::string> RewardTrackEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    const std::string objective = Name("ObjectiveTypeRel");
    // ColourToCollect takes an unknown objective for rockets without a word, so a misspelt one is
    // noticed here.
    if (!ColourToCollect() && objective != "CreateRocketSpecials")
        complaints.push_back(fmt::format("nobody can collect \"{}\"", objective));
    // This also finds goals that have no reward at their position, whose credits
    // EventTiers::Create leaves empty.
    for (int tier = 1; tier <= tiers.MaxTier(); ++tier)
        if (tiers.Tier(tier).Credits.empty()) complaints.push_back(fmt::format("tier {} pays nothing", tier));
    return complaints;
}

void RewardTrackEvent::ChangeCurrency(int change, bool isToBeShown) {
    if (change > 0) TryAddCollectibles(collectibles, change, {.isExact = true, .isSilent = !isToBeShown});
    // An increase is finished here. A decrease goes on only in the states that may also collect.
    if (change >= 0 || !CanAddCollectibles()) return;
    TryDeductCollectibles(collectibles, -change);
    // What is still to be shown shrinks as well, but not below 0: with 8 waiting, -3 leaves 5 and
    // -10 leaves 0.
    if (isToBeShown) SetUnprocessed(std::max(Unprocessed() + change, 0));
}

void RewardTrackEvent::TerminateCompletedOrEndedEvent() {
    const bool isOver = IsInState(EventStates::Complete) || IsInState(EventStates::Ending);
    // Stands in for the farewell popup, so Complete can be left without it. An unpaid tier
    // prevents this.
    if (isOver && !HasUnclaimedRewards()) Saved().IsTerminated = true;
}

void RewardTrackEvent::ResetSaveData() {
    // This forgets the paid tiers, so the collected items have to go too; if they stayed, the full
    // tiers would count as unpaid again.
    Saved() = {};
    SetUnprocessed(0);
    Items.ConsumeItemById(CollectibleId, unsigned(Collected()));
}
