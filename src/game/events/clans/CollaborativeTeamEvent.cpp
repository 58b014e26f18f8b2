/*
 * Runs an event in which a clan fills three chests with the stars of all its members and also
 * competes for a place. The targets of the chests follow from the number of members that the
 * server counted, so they exist only after registration. Chests() keeps them sorted by stars, and
 * the progress, the medallion and the prizes build on that order. ClanStars adds the player's own
 * count to the board's scores, or falls back on the saved total while there are no rows.
 */
#include "CollaborativeTeamEvent.h"

#include "CollaborativeTeamEventPopups.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/menu/AdPlacements.h"
#include "game/social/clans/ClanController.h"

// Ties the goals in the data to the code: ClanRuleOf looks for it, and the constructor registers
// both the formula and the progress under it.
static constexpr auto clanGoal = "formula-collaborative-goal-v1";

EventKeys CollaborativeTeamEvent::Keys() const {
    using enum EventKey::Kind;
    // The kind has to fit the way a key is read below. StarsFor, for one, reads the three progress
    // keys as numbers, and the prize looks read the hampers as names.
    static constexpr EventKey keys[] = {
        {"hamperFileNameRel", Name},
        {"hamperFinalFileNameRel", Name},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"progressPerLevel", Number},
        {"progressPerHardLevel", Number},
        {"progressPerSuperHardLevel", Number},
        {"eventEndsInLabelRel", Text},
        {"eventEndedLabelRel", Text},
        {"eventOfflineMessageLabelRel", Text},
        {"eventOfflineNameLabelRel", Text},
        {"eventStillRegisteringPopupDescriptionLabelRel", Text},
        {"eventStartPopupDescriptionLabelRel", Text},
        {"eventMainPopupTitleLabelRel", Text},
        {"toolTipDescriptionLabelRel", Text},
        {"teamEventJoinClanDescriptionLabelRel", Text},
        {"teamEventJoinClanDescriptionNoChatLabelRel", Text},
        {"topRibbonImageRel", Picture},
        {"sideRibbonImageRel", Picture},
        {"startPopupBackgroundPanelImageRel", Picture, {126, 126, 86, 86}},
        {"startPopupChestsImageRel", Picture},
        {"eventCollectableItemImageRel", Picture},
        {"currencyViewBackgroundImageRel", Picture, {65, 0, 65, 0}},
        {"eventMainPopupBannerHighlightImageRel", Picture, {30, 0, 30, 0}},
        {"eventLeaderboardHighlightImageRel", Picture, {64, 22, 64, 48}},
        {"rewardIconCountContainerImageRel", Picture, {26, 30, 27, 10}},
        {"medallionBackgroundImageRel", Picture},
        {"medallionActiveImageRel", Picture},
        {"medallionCompleteImageRel", Picture},
        {"eventStartPopupBannerImageRel", Picture},
        {"eventMainPopupBannerImageRel", Picture},
        {"rewardChestImageRel", Picture},
        {"rewardChestBigImageRel", Picture},
        {"teamEventMessagingBannerImageRel", Picture},
        {"rewardBackgroundImageRel", Picture},
    };
    return keys;
}

// Null: the goal is for a place.
static const GoalRule* ClanRuleOf(const Goal& goal) {
    // Points into the goal's own rules, so it is valid only as long as that goal lives.
    auto rule = std::ranges::find(goal.rules, clanGoal, &GoalRule::formulaType);
    return rule == goal.rules.end() ? nullptr : &*rule;
}

// A chest opens as soon as the clan has its stars, and the places count once they can no longer change.
CollaborativeTeamEvent::CollaborativeTeamEvent(EventService& service, const EventSurroundings& game)
    : ClanEvent(service, game) {
    Board.alsoFetch = [this] { return FetchEnd(); };
    Board.betweenRegistrations = 1s;
    // A goal for the clan may complete at any time. One for a place waits for IsPlaceFinal, or a
    // passing rank would earn its prize.
    Progress.CanCompleteGoal = [this](const Goal& goal) { return ClanRuleOf(goal) || IsPlaceFinal(); };
    // The formula gives the stars that are asked for, and the evaluator below the stars that the
    // clan has; a chest is complete by comparing the two.
    Progress.Formulas[clanGoal] = [this](auto& parameters) { return StarsAskedFor(parameters); };
    Progress.ProgressEvaluators[clanGoal] = [this] { return std::optional(ClanStars()); };
}

// ---- Its life ----

// A clan whose goal is reached early gets its prizes then, and its ranks stay as they are.
void CollaborativeTeamEvent::OnUpdate() {
    // Leaving out the base update in Complete keeps the ranks still. The state is asked for again
    // below, as that update may have changed it.
    if (!IsInState(EventStates::Complete)) ClanEvent::OnUpdate();
    if (IsInState(EventStates::Complete) || IsInState(EventStates::Participant)) ClaimForLaterVersion();
    // Saved only with rows, since without them ClanStars returns this very value. It bridges the
    // time until the board arrives at the next start.
    if (HasRows()) GetSavedDataOfType<QJBaseEventSaveData>().cachedScore = ClanStars();
}

bool CollaborativeTeamEvent::HasCompleted() const {
    // Either is enough: the league has closed before the planned end, or the last open chest is
    // complete. The base class then moves a participant to Complete.
    return hasLeagueClosedEarly
           || std::ranges::all_of(Chests(), [this](const Chest& chest) { return Progress.IsCompleted(chest.goalId); });
}

// Who leaves the clan leaves its chests, too.
bool CollaborativeTeamEvent::IsForfeited() const {
    // Joining late costs the prize only in Complete; in Ending just leaving the clan does.
    return IsNotInClan() || (IsInState(EventStates::Complete) && HasJoinedTooLate());
}

// The ranks count also without the league's own data.
Task<bool> CollaborativeTeamEvent::FetchEnd() {
    Ref<CollaborativeTeamEvent> self = this;
    // The event may be gone when the answer arrives, so self is tested before a member is touched.
    // After a failed request the flag keeps its value.
    const TaskWrapperResult result = co_await league.RequestLeagueLeaderboardDataAsync();
    if (self && result == TaskWrapperResult::Succeeded)
        hasLeagueClosedEarly = league.LeagueLeaderboardData.EndAt < EndTime;
    // True also after a failure, so that missing league data does not hold up the board.
    co_return true;
}

void CollaborativeTeamEvent::Finish() {
    Saved().EventTerminated = true;
    Inbox.ConsumeAllNotifications();
}

// ---- Its medallion ----

std::vector<MedallionFace> CollaborativeTeamEvent::Medallion() {
    static constexpr RankedEventLook look = {
        .title = "eventMainPopupTitleLabelRel",
        .medallion = "medallionActiveImageRel",
        .medallionAtEnd = "medallionCompleteImageRel",
        .background = "medallionBackgroundImageRel",
        .ended = "eventEndedLabelRel",
        .open = "eventEndedLabelRel",
        .banner = "eventStartPopupBannerImageRel",
        .offline = "eventOfflineMessageLabelRel",
        .offlineName = "eventOfflineNameLabelRel",
        .registering = {"eventMainPopupTitleLabelRel", "eventStillRegisteringPopupDescriptionLabelRel"}};
    auto faces = FacesOf(look, [this](auto& context) { OpenPopup<CollaborativeTeamEventMainPopup>(context); });
    // Changes a face in place and relies on FacesOf having made one for each state that is named
    // below.
    auto faceOf = [&](const char* state) -> MedallionFace& {
        return *std::ranges::find(faces, state, &MedallionFace::state);
    };
    faceOf(EventStates::Active).open = [this](auto& context) { OpenPopup<CollaborativeTeamEventStartPopup>(context); };
    faceOf(EventStates::Participant).badge = {};
    faceOf(EventStates::Participant).takeNews = {};  // its start popup has said all
    faceOf(EventStates::Participant).progress = [this] { return ProgressOfNextChest(); };
    faceOf(EventStates::Ending).words = [this] {
        return ClaimablePrizes().empty() ? Text("eventEndedLabelRel") : "Prompt[OpenGift]";
    };
    // Copied after the words of Ending were set, so that Complete says the same; the waiting chest
    // is copied from it in turn.
    MedallionFace complete = faceOf(EventStates::Ending);
    complete.state = EventStates::Complete;
    MedallionFace chestWaits = complete;
    chestWaits.state = EventStates::Participant;
    // Shares the state Participant with the ordinary face and applies only while a prize can be
    // claimed.
    chestWaits.when = [this] { return !ClaimablePrizes().empty(); };
    chestWaits.badge = [] { return "!"; };
    chestWaits.takeNews = {};
    MedallionFace invitation = Invitation(
        look, "Prompt[Clans_Join]", [this](auto& context) { OpenPopup<CollaborativeTeamEventJoinPopup>(context); });
    invitation.takeNews = [this] { return TakeStartNews(); };
    invitation.offlineText = complete.offlineText;
    // Goes to the front, so that the waiting chest comes before the ordinary face of a
    // participant. It must follow the last use of faceOf, as inserting can invalidate its
    // references.
    faces.insert(faces.begin(), {chestWaits, complete, invitation});
    return faces;
}

// The stars that have yet to fly may be more than is known of the clan.
float CollaborativeTeamEvent::ProgressOfNextChest() const {
    // Stars still to be shown are held back, but never below zero. With chests at 10, 30 and 60
    // and 20 stars left, 1.5 chests are filled and the bar shows 0.5.
    const float filled = ChestsFilledBy(std::max(ClanStars() - Unprocessed(), 0));
    // When all chests are full the fraction would be 0, so a full bar is returned instead.
    return filled < float(Chests().size()) ? filled - std::floor(filled) : 1;
}

// ---- The goal of the clan ----

void CollaborativeTeamEvent::OnDataUpdated() {
    ClanEvent::OnDataUpdated();
    // Chests() compares only the number of members, so without this new data would leave the old
    // chests in place.
    chests.clear();
    // Other methods take the last chest without asking whether there is one; this check lets them.
    if (Chests().size() != 3) throw DataError(fmt::format("a clan fills three chests, not {}", Chests().size()));
}

std::optional<int> CollaborativeTeamEvent::StarsAskedFor(const ProgressModule::Parameters& parameters) const {
    auto offset = parameters.find("stars_offset"), multiplier = parameters.find("stars_multiplier");
    // No value means that the target can't be known yet, which differs from a target of zero.
    if (!IsRegistered() || offset == parameters.end() || multiplier == parameters.end()) return std::nullopt;
    const std::int64_t members = MembersAtStart();
    // An offset of 20 and a multiplier of 15 ask a clan of 10 for 20 + 10 * 15 = 170 stars. The
    // sum is made in 64 bits and held between 1 and the largest int, so a chest is never full from
    // the start.
    return int(std::clamp<std::int64_t>(offset->second + members * multiplier->second, 1, INT_MAX));
}

// Made anew when the server has counted the members: the medallion asks several times in each frame.
const std::vector<CollaborativeTeamEvent::Chest>& CollaborativeTeamEvent::Chests() const {
    const int members = IsRegistered() ? MembersAtStart() : 0;
    // The exchange stores the new count while comparing it. A rebuild replaces the list, so a
    // reference from an earlier call must not be kept across one.
    if (chests.empty() || std::exchange(membersOfChests, members) != members) chests = MakeChests();
    return chests;
}

// Its first goal for the clan decides.
std::vector<CollaborativeTeamEvent::Chest> CollaborativeTeamEvent::MakeChests() const {
    std::vector<Chest> made;
    for (const EventReward& reward : Progress.Rewards) {
        const std::vector<Goal> goals = Progress.GetGoals(reward);
        auto goal = std::ranges::find_if(goals, ClanRuleOf);
        // Rewards without a goal for the clan, such as those for places, are no chests.
        if (goal == goals.end()) continue;
        const std::optional<int> stars = Progress.TryGetRuleValue(*ClanRuleOf(*goal));
        // Before registration a missing number is normal and the chest gets 0 stars; afterwards it
        // points to bad parameters and is logged.
        if (!stars && IsRegistered())
            Log(LogLevel::Error,
                "[LeaderboardEvent] Impossible to determine the parameters of the formula of the goal " + goal->Id);
        made.push_back({reward.Id, goal->Id, stars.value_or(0)});
    }
    // While all chests still have 0 stars, the stable sort keeps them in the order of the data.
    std::ranges::stable_sort(made, {}, &Chest::stars);
    return made;
}

int CollaborativeTeamEvent::ClanStars() const {
    if (!HasRows()) return GetSavedDataOfType<QJBaseEventSaveData>().cachedScore;
    std::int64_t stars = 0;
    // The player's own count replaces the board's, which may lag behind, and negative scores add
    // nothing. Others with 12 and -1 and 8 of his own make 12 + 0 + 8 = 20.
    for (const ScoreModel& score : Leaderboard->LeaderboardRanksData.scores)
        stars += score.currentPlayer ? Collected() : std::max(score.rankedScore, 0);
    return int(std::min<std::int64_t>(stars, INT_MAX));
}

float CollaborativeTeamEvent::ChestsFilledBy(int stars) const {
    float filled = 0;
    int previous = 0;
    for (const Chest& chest : Chests()) {
        // The part of the current chest counts from the target before it: with 10, 30 and 60, 20
        // stars give 1 + (20 - 10) / (30 - 10) = 1.5. For stars from 0 the divisor is positive, as
        // they have reached the previous target but not this one.
        if (stars < chest.stars) return filled + float(stars - previous) / float(chest.stars - previous);
        ++filled;
        previous = chest.stars;
    }
    return filled;
}

std::vector<RankedRow> CollaborativeTeamEvent::Rows() const {
    std::vector<RankedRow> rows = MemberRows(Clans().CurrentClanMembers(), Leaderboard->LeaderboardRanksData.scores);
    for (RankedRow& row : rows) PutOnRow(row);
    return rows;
}

// ---- Prizes ----

static constexpr auto hamperOfPlace = "ClanPlace";  // one of the game's own

// The chests have no place.
RankRewards::Options CollaborativeTeamEvent::RulesOfPlaces() const {
    // A goal of the constant type marks a reward for a place, which keeps the chests out of the
    // base class's ranking of prizes.
    auto isForPlace = [this](const EventReward& reward) {
        return std::ranges::any_of(Progress.GetGoals(reward), [](const Goal& goal) {
            return std::ranges::find(goal.rules, GoalRule::constantType, &GoalRule::formulaType) != goal.rules.end();
        });
    };
    return {.isWanted = isForPlace};
}

bool CollaborativeTeamEvent::IsPlaceFinal() const {
    // An ended event is not enough: without rows or with a place of 0 there is no rank to pay for.
    return (Category() == EventStateCategory::Ending || IsBoardFinal()) && HasRows() && Place() > 0;
}

std::vector<std::string> CollaborativeTeamEvent::ClaimablePrizes() const {
    // The base class brings the prizes for places, and the chests follow in the order of their
    // stars.
    std::vector<std::string> ids = ClanEvent::ClaimablePrizes();
    for (const Chest& chest : Chests())
        if (Progress.IsClaimable(chest.rewardId)) ids.push_back(chest.rewardId);
    return ids;
}

bool CollaborativeTeamEvent::HasOnlyPrizeOfPlace() const {
    const std::vector<std::string> ids = ClanEvent::ClaimablePrizes();
    // Both lists start with the same prizes, so they are equal exactly when no chest can be
    // claimed.
    return !ids.empty() && ids == ClaimablePrizes();
}

// The id is taken by value, as the task goes on after the caller's string may be gone.
Task<> CollaborativeTeamEvent::PresentChest(std::string rewardId) {
    Ref<CollaborativeTeamEvent> self = this;
    EventRewardFlow flow(self, rewardId, PrizeLookOf(rewardId));
    co_await flow.ShowNext();
    // Opens the main popup again only while the event goes on for the player; after the wait it
    // may have ended or be gone.
    if (self && IsInState(EventStates::Participant)) OpenPopup<CollaborativeTeamEventMainPopup>("RewardClaimed");
}

EventRewardLook CollaborativeTeamEvent::PrizeLook() const {
    return {.title = Text("eventMainPopupTitleLabelRel"),
            .background = Picture("rewardBackgroundImageRel"),
            .hamper = Name("hamperFileNameRel"),
            .type = RewardType::eCollaborativeTeamEvent,
            .adPlacement = AdPlacements::CollaborativeTeamEventReward,
            .position = Place(),
            .trophies = Collected()};
}

EventRewardLook CollaborativeTeamEvent::PrizeLookOf(const std::string& rewardId) const {
    EventRewardLook look = PrizeLook();
    look.context = "CollaborativeTeamEvent_" + rewardId;
    const std::vector<Chest>& all = Chests();
    // Sorted by stars, the last chest is the one that asks for the most.
    if (rewardId == all.back().rewardId) look.hamper = Name("hamperFinalFileNameRel");
    // An id that belongs to no chest is a prize for a place.
    if (std::ranges::count(all, rewardId, &Chest::rewardId) == 0) look.hamper = hamperOfPlace;
    return look;
}

// ---- Stars ----

int CollaborativeTeamEvent::StarsFor(LevelSelectionUI difficulty) const {
    // The conversion cuts off fractions, so a value below 1 in the data brings no stars;
    // Complaints reports that.
    return int(Number(difficulty == LevelSelectionUI::VeryHard ? "progressPerSuperHardLevel"
                      : difficulty == LevelSelectionUI::Hard   ? "progressPerHardLevel"
                                                               : "progressPerLevel"));
}

std::vector<EventCollectible> CollaborativeTeamEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::LevelWon,
             .UseGenericCollectibleProcessing = true,
             .CollectibleProcessingFxName = "Star"}};
}

int CollaborativeTeamEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int) const {
    // The quantity that is passed in is ignored: a win brings the stars of its difficulty, and
    // other collectibles bring none.
    return type == GmcEventCollectibleType::LevelWon ? StarsFor(game.levelDifficulty()) : 0;
}

void CollaborativeTeamEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    // Uses the same StarsFor and difficulty as the collecting itself, so the number shown
    // beforehand is the one that a win brings.
    if (CanAddCollectibles() && IsVisible() && IsInClan()
        && HasFlags(accepted, WinLossRewardIconFlag::CollaborativeTeamEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), StarsFor(game.levelDifficulty())));
}

// ---- What is told of it ----

void CollaborativeTeamEvent::AddUserProperties(Json& properties) const {
    properties["clan_collab_event_active"] = Category() == EventStateCategory::Active;
    // The last chest asks for the most stars and so stands for the whole goal; it is 0 while no
    // target is known.
    properties["clan_collab_event_goal"] = Chests().back().stars;
    properties["clan_collab_event_progress"] = ClanStars();
    properties["clan_collab_event_player_progress"] = Collected();
}

std::vector<std::string> CollaborativeTeamEvent::Complaints() const {
    std::vector<std::string> complaints = ClanEvent::Complaints();
    for (LevelSelectionUI difficulty : {LevelSelectionUI::Default, LevelSelectionUI::Hard, LevelSelectionUI::VeryHard})
        if (StarsFor(difficulty) < 1) complaints.push_back(fmt::format("{} levels bring no stars", difficulty));
    return complaints;
}
