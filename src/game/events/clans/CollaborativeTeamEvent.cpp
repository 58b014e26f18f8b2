#include "CollaborativeTeamEvent.h"

#include "CollaborativeTeamEventPopups.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/menu/AdPlacements.h"
#include "game/social/clans/ClanController.h"

static constexpr auto clanGoal = "formula-collaborative-goal-v1";

EventKeys CollaborativeTeamEvent::Keys() const {
    using enum EventKey::Kind;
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

// A chest opens as soon as the clan has its stars, and the places count once they can no longer change.
CollaborativeTeamEvent::CollaborativeTeamEvent(EventService& service, const EventSurroundings& game)
    : ClanEvent(service, game) {
    Board.alsoFetch = [this] { return FetchEnd(); };
    Progress.CanCompleteGoals = [] { return true; };
    Progress.Formulas[clanGoal] = [this](auto& parameters) { return StarsAskedFor(parameters); };
    Progress.ProgressEvaluators[clanGoal] = [this] { return std::optional(ClanStars()); };
    Progress.ProgressEvaluators[GoalRule::constantType] = [this] { return FinalPlace(); };
}

// ---- Its life ----

// A clan whose goal is reached early gets its prizes then, and its ranks stay as they are.
void CollaborativeTeamEvent::OnUpdate() {
    if (!IsInState(EventStates::Complete)) ClanEvent::OnUpdate();
    if (HasRows()) GetSavedDataOfType<QJBaseEventSaveData>().cachedScore = ClanStars();
}

bool CollaborativeTeamEvent::HasCompleted() const {
    return hasLeagueClosedEarly
           || std::ranges::all_of(Chests(), [this](const Chest& chest) { return Progress.IsCompleted(chest.goalId); });
}

// Who leaves the clan leaves its chests, too.
bool CollaborativeTeamEvent::IsForfeited() const {
    return IsNotInClan() || (IsInState(EventStates::Complete) && HasJoinedTooLate());
}

// The ranks count also without the league's own data.
Task<bool> CollaborativeTeamEvent::FetchEnd() {
    Ref<CollaborativeTeamEvent> self = this;
    const TaskWrapperResult result = co_await league.RequestLeagueLeaderboardDataAsync();
    if (self && result == TaskWrapperResult::Succeeded)
        hasLeagueClosedEarly = league.LeagueLeaderboardData.EndAt < EndTime;
    co_return true;
}

void CollaborativeTeamEvent::Finish() {
    Saved().EventTerminated = true;
    Inbox.ConsumeAllNotifications();
}

// ---- Its medallion ----

std::vector<MedallionFace> CollaborativeTeamEvent::Medallion() {
    static constexpr RankedEventLook look = {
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
    faces.push_back(Invitation(look, "Prompt[Clans_Join]",
                               [this](auto& context) { OpenPopup<CollaborativeTeamEventJoinPopup>(context); }));
    faces.back().TakeNews = [this] { return TakeStartNews(); };
    faces.back().OfflineText = faces.front().OfflineText;
    faces.push_back(*std::ranges::find(faces, EventStates::Ending, &MedallionFace::State));
    faces.back().State = EventStates::Complete;
    for (MedallionFace& face : faces) {
        if (face.State == EventStates::Active)
            face.Open = [this](auto& context) { OpenPopup<CollaborativeTeamEventStartPopup>(context); };
        if (face.State == EventStates::Complete || face.State == EventStates::Ending)
            face.Words = [this] { return ClaimablePrizes().empty() ? Text("eventEndedLabelRel") : "Prompt[OpenGift]"; };
        if (face.State != EventStates::Participant) continue;
        face.Badge = [this] { return ClaimablePrizes().empty() ? "" : "!"; };
        face.Progress = [this] {
            const float filled = ChestsFilledBy(ClanStars() - Unprocessed());
            return filled < float(Chests().size()) ? filled - std::floor(filled) : 1;
        };
    }
    return faces;
}

// ---- The goal of the clan ----

void CollaborativeTeamEvent::OnDataUpdated() {
    ClanEvent::OnDataUpdated();
    if (Chests().size() != 3) throw DataError(fmt::format("a clan fills three chests, not {}", Chests().size()));
}

std::optional<int> CollaborativeTeamEvent::StarsAskedFor(const ProgressModule::Parameters& parameters) const {
    auto offset = parameters.find("stars_offset"), multiplier = parameters.find("stars_multiplier");
    if (!IsRegistered() || offset == parameters.end() || multiplier == parameters.end()) return std::nullopt;
    const std::int64_t members = std::max(league.ParticipantsCount(), 1);
    return int(std::clamp<std::int64_t>(offset->second + members * multiplier->second, 1, INT_MAX));
}

std::vector<CollaborativeTeamEvent::Chest> CollaborativeTeamEvent::Chests() const {
    std::vector<Chest> chests;
    for (const EventReward& reward : Progress.Rewards)
        for (const Goal& goal : Progress.GetGoals(reward))
            if (auto rule = std::ranges::find(goal.rules, clanGoal, &GoalRule::formulaType); rule != goal.rules.end())
                chests.push_back({reward.Id, goal.Id, Progress.TryGetRuleValue(*rule).value_or(0)});
    std::ranges::stable_sort(chests, {}, &Chest::stars);
    return chests;
}

int CollaborativeTeamEvent::ClanStars() const {
    if (!HasRows()) return GetSavedDataOfType<QJBaseEventSaveData>().cachedScore;
    std::int64_t stars = 0;
    for (const ScoreModel& score : Leaderboard->LeaderboardRanksData.scores)
        stars += score.currentPlayer ? Collected() : std::max(score.rankedScore, 0);
    return int(std::min<std::int64_t>(stars, INT_MAX));
}

float CollaborativeTeamEvent::ChestsFilledBy(int stars) const {
    float filled = 0;
    int previous = 0;
    for (const Chest& chest : Chests()) {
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

std::optional<int> CollaborativeTeamEvent::FinalPlace() const {
    const bool isFinal = Category() == EventStateCategory::Ending || IsBoardFinal();
    return isFinal && HasRows() && Place() > 0 ? std::optional(Place()) : std::nullopt;
}

std::vector<std::string> CollaborativeTeamEvent::ClaimablePrizes() const {
    std::vector<std::string> ids = ClanEvent::ClaimablePrizes();
    for (const Chest& chest : Chests())
        if (Progress.IsClaimable(chest.rewardId)) ids.push_back(chest.rewardId);
    return ids;
}

bool CollaborativeTeamEvent::HasOnlyPrizeOfPlace() const {
    const std::vector<std::string> ids = ClanEvent::ClaimablePrizes();
    return !ids.empty() && ids == ClaimablePrizes();
}

Task<> CollaborativeTeamEvent::PresentChest(std::string rewardId) {
    Ref<CollaborativeTeamEvent> self = this;
    EventRewardFlow flow(self, rewardId, PrizeLookOf(rewardId));
    co_await flow.Run();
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
    const std::vector<Chest> chests = Chests();
    if (rewardId == chests.back().rewardId) look.hamper = Name("hamperFinalFileNameRel");
    if (std::ranges::count(chests, rewardId, &Chest::rewardId) == 0) look.hamper = hamperOfPlace;
    return look;
}

// ---- Stars ----

int CollaborativeTeamEvent::StarsFor(LevelSelectionUI difficulty) const {
    return int(Number(difficulty == LevelSelectionUI::VeryHard ? "progressPerSuperHardLevel"
                      : difficulty == LevelSelectionUI::Hard   ? "progressPerHardLevel"
                                                               : "progressPerLevel"));
}

std::vector<EventCollectible> CollaborativeTeamEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::LevelWon, .UseGenericCollectibleProcessing = true}};
}

int CollaborativeTeamEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int) const {
    return type == GmcEventCollectibleType::LevelWon ? StarsFor(game.levelDifficulty()) : 0;
}

void CollaborativeTeamEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (CanAddCollectibles() && IsVisible() && IsInClan()
        && HasFlags(accepted, WinLossRewardIconFlag::CollaborativeTeamEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), StarsFor(game.levelDifficulty())));
}

// ---- What is told of it ----

void CollaborativeTeamEvent::AddUserProperties(Json& properties) const {
    properties["clan_collab_event_active"] = Category() == EventStateCategory::Active;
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
