#include "CompetitiveTeamEvent.h"

#include "CompetitiveTeamEventPopups.h"
#include "TeamEventMessagingForNonTeamMembersPopup.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/menu/AdPlacements.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/leaderboards/BoardRows.h"

EventKeys CompetitiveTeamEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"hamperFileNameRel", Name},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"trophiesPerLevelWinRelData", Number},
        {"trophiesPerHardLevelWinRelData", Number},
        {"trophiesPerSuperHardLevelWinRelData", Number},
        {"ButtonRoundImageRel", Picture},
        {"medallionActiveImageRel", Picture},
        {"medallionCompleteImageRel", Picture},
        {"eventPopupBannerImageRel", Picture},
        {"mainPopupPodiumBackgroundImageRel", Picture},
        {"mainPopupPodiumDarkBackgroundImageRel", Picture},
        {"eventCollectableItemImageRel", Picture},
        {"teamEventMessagingBannerImageRel", Picture},
        {"rewardBackgroundImageRel", Picture},
        {"eventstartsInLabelRel", Text},
        {"eventStartedLabelRel", Text},
        {"eventEndsInLabelRel", Text},
        {"eventEndedLabelRel", Text},
        {"openLabelRel", Text},
        {"announcingPopupTitleLabelRel", Text},
        {"announcingPopupDescriptionLabelRel", Text},
        {"startPopupTitleLabelRel", Text},
        {"startPopupDescriptionLabelRel", Text},
        {"stillRegisteringPopupTitleLabelRel", Text},
        {"stillRegisteringPopupDescriptionLabelRel", Text},
        {"mainPopupTitleLabelRel", Text},
        {"toolTipDescriptionLabelRel", Text},
        {"contributorsPopupTitleLabelRel", Text},
        {"dividerLabelRel", Text},
        {"teamEventMessagingHeaderLabelRel", Text},
        {"teamEventMessagingSubHeaderLabelRel", Text},
        {"teamEventMessagingSubDescription1LabelRel", Text},
        {"teamEventMessagingSubDescription2LabelRel", Text},
        {"teamEventMessagingSubDescription3LabelRel", Text},
        {"teamEventMessagingButtonLabelRel", Text},
        {"teamEventMessagingMedallionLabelRel", Text},
    };
    return keys;
}

CompetitiveTeamEvent::CompetitiveTeamEvent(EventService& service, const EventSurroundings& game)
    : ClanEvent(service, game) {
    Board.alsoFetch = [this] { return FetchClans(); };
}

EventBundles CompetitiveTeamEvent::AssetBundles() const {
    const std::string hamper = Name("hamperFileNameRel");
    return {.optional = hamper.empty() ? std::vector<std::string>() : std::vector{"Hampers_" + hamper}};
}

// ---- Its life ----

// A player who takes part goes on also without the packs, as a prize has another hamper then.
std::vector<FSMState> CompetitiveTeamEvent::States() {
    using enum EventStateCategory;
    using Self = CompetitiveTeamEvent;
    static constexpr auto checkEligibility = "CheckEligibilityState";
    const auto isEnded = WhenClanIsKnown(&Self::IsEventEnded), isIn = WhenClanIsKnown(&Self::IsParticipating),
               hasNoClan = WhenClanIsKnown(&Self::IsNotInClan), isLate = WhenClanIsKnown(&Self::HasJoinedTooLate),
               isStarted = WhenClanIsKnown(&Self::IsEventStarted);
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, WhenClanIsKnown(&Self::IsFinished)}, {EventStates::Loading, isStarted}}},
        {EventStates::Loading,
         Loading,
         {{EventStates::Participant, isIn},
          {EventStates::Terminated, isEnded},
          {EventStates::Announcement, WhenClanIsKnown(&Self::CanBegin)},
          {EventStates::Promote, WhenClanIsKnown(&Self::CanInvite)}},
         [this] { (void)HasAllRequiredAssetBundles(); }},
        {EventStates::Promote,
         Active,
         {{EventStates::Terminated, WhenClanIsKnown(&Self::IsNotPromotable)},
          {checkEligibility, WhenClanIsKnown(&Self::IsInClan)},
          {EventStates::Terminated, isEnded}}},
        {checkEligibility,
         Active,
         {{EventStates::Terminated, isLate}, {EventStates::Announcement, WhenClanIsKnown(&Self::IsInClan)}}},
        {EventStates::Announcement,
         Announcement,
         {{EventStates::Terminated, isEnded}, {Registering, isStarted}, {EventStates::PreAnnouncement, hasNoClan}}},
        {Registering,
         Announcement,
         {{EventStates::Active, When(&Self::IsRegistered)}, {EventStates::Terminated, isEnded}},
         {},
         [this] { Board.Register(); }},
        {EventStates::Active,
         Active,
         {{EventStates::Terminated, isLate},
          {EventStates::Terminated, hasNoClan},
          {EventStates::Participant, isIn},
          {EventStates::Terminated, isEnded}}},
        {EventStates::Participant,
         Active,
         {{EventStates::Terminated, isLate},
          {EventStates::Terminated, hasNoClan},
          {EventStates::Ending, WhenClanIsKnown(&Self::IsBoardFinal)}},
         [this] {
             Inbox.AddNotification({.Id = EventStates::Participant, .Type = Notification::EventStarted});
             Board.Enter();
         }},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::IsSettled)}}},
        {EventStates::Terminated, Terminated},
    };
}

void CompetitiveTeamEvent::Finish() {
    Saved().EventTerminated = true;
    Inbox.ConsumeAllNotifications();
}

// ---- Its medallion and popups ----

std::vector<MedallionFace> CompetitiveTeamEvent::Medallion() {
    const MedallionFace face = {.Picture = "medallionActiveImageRel",
                                .Background = "ButtonRoundImageRel",
                                .EndedText = Text("eventEndedLabelRel"),
                                .Open = [this](auto& context) { OpenNotice(context); },
                                .NeedsServer = true};
    MedallionFace invitation = face, announced = face, registering = face, active = face, running = face, ended = face;
    invitation.State = EventStates::Promote;
    invitation.Words = [this] { return Text("teamEventMessagingMedallionLabelRel"); };
    announced.State = EventStates::Announcement;
    announced.CountsTo = [this] { return StartTime; };
    announced.TimeText = Text("eventstartsInLabelRel");
    registering.State = Registering;
    registering.Words = [] { return "Info[Generic_Loading]"; };
    active.State = EventStates::Active;
    active.TakeNews = [this] { return TakeStartNews(); };

    running.State = EventStates::Participant;
    running.Badge = [this] { return Place() > 0 ? fmt::format("#{}", Place()) : ""; };
    running.TakeNews = [this] { return Board.IsReachable() && HasRows() && TakeStartNews(); };
    ended.State = EventStates::Ending;
    ended.Picture = "medallionCompleteImageRel";
    ended.Words = [this] { return Text(ClaimablePrizes().empty() ? "eventEndedLabelRel" : "openLabelRel"); };
    ended.Badge = running.Badge;
    ended.TakeNews = [this] { return Board.IsReachable() && !IsFinished(); };
    for (MedallionFace* board : {&running, &ended})
        board->Open = [this](auto& context) { OpenPopup<CompetitiveTeamEventMainPopup>(context); };
    return {invitation, announced, registering, active, running, ended};
}

void CompetitiveTeamEvent::OpenNotice(const std::string& context) {
    const std::string banner = Picture("eventPopupBannerImageRel");
    if (IsInState(EventStates::Promote))
        OpenPopup<TeamEventMessagingForNonTeamMembersPopup>(context);
    else if (IsInState(EventStates::Active))
        OpenPopup<BaseEventStartPopup>(context)->Fill(
            {banner, Text("startPopupTitleLabelRel"), Text("startPopupDescriptionLabelRel")});
    else if (IsInState(EventStates::Announcement))
        OpenPopup<BaseEventAnnouncingPopup>(context)->Fill(
            {banner, Text("announcingPopupTitleLabelRel"), Text("announcingPopupDescriptionLabelRel")});
    else
        OpenPopup<BaseEventStillRegisteringPopup>(context)->Fill(
            {banner, Text("stillRegisteringPopupTitleLabelRel"), Text("stillRegisteringPopupDescriptionLabelRel")});
}

EventRewardLook CompetitiveTeamEvent::PrizeLook() const {
    return {.title = Text("mainPopupTitleLabelRel"),
            .background = Picture("rewardBackgroundImageRel"),
            .hamper = Name("hamperFileNameRel"),
            .type = RewardType::eCompetitiveTeamEvent,
            .adPlacement = AdPlacements::CompetitiveTeamEventReward,
            .position = Place(),
            .trophies = Collected()};
}

// ---- The clans ----

// A clan that has dropped out of the ranks keeps its last place.
Task<bool> CompetitiveTeamEvent::FetchClans() {
    Ref<CompetitiveTeamEvent> self = this;
    const TaskWrapperResult result = co_await league.RequestCompetitiveRanksAsync();
    if (!self || result != TaskWrapperResult::Succeeded) co_return false;
    const auto& clans = league.ClansLeaderboardRanksData.scores;
    auto own = std::ranges::find(clans, Clans().CurrentClanId(), &ClanRankScoreModel::clan);
    if (own != clans.end() && own->rank > 0) Saved().CachedClanRank = own->rank;
    co_return true;
}

bool CompetitiveTeamEvent::HasRows() const {
    return league.ClansLeaderboardRanksData.Result == TaskWrapperResult::Succeeded;
}

std::vector<RankedRow> CompetitiveTeamEvent::Rows() const {
    std::vector<RankedRow> rows;
    for (const ClanRankScoreModel& score : league.ClansLeaderboardRanksData.scores) {
        RankedRow row{game.boardRows->Clan(score)};
        PutOnRow(row);
        rows.push_back(std::move(row));
    }
    return rows;
}

Task<> CompetitiveTeamEvent::ShowMembersOf(std::string clanId) {
    Ref<CompetitiveTeamEvent> self = this;
    std::optional<ClanFlow::Waiting> waiting(*game.social->clanFlow);
    const auto clan = co_await Clans().GetClanData(clanId);
    LeaderboardRanks ranks;
    if (self && clan.IsDone()) ranks = co_await league.RequestOtherClanRanksAsync(clanId);
    waiting.reset();
    if (!self) co_return;
    if (ranks.Result != TaskWrapperResult::Succeeded) co_return ClanFlow::ThrowErrorPopup(ClanErrorType::eGeneral);
    CompetitiveTeamEventContributorsPopup::Launch(self, clan.data.clan, MemberRows(clan.data.members, ranks.scores));
}

// ---- Trophies ----

int CompetitiveTeamEvent::TrophiesFor(LevelSelectionUI difficulty) const {
    constexpr double usual = 5;
    return int(Number(difficulty == LevelSelectionUI::VeryHard ? "trophiesPerSuperHardLevelWinRelData"
                      : difficulty == LevelSelectionUI::Hard   ? "trophiesPerHardLevelWinRelData"
                                                               : "trophiesPerLevelWinRelData",
                      usual));
}

std::vector<EventCollectible> CompetitiveTeamEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::LevelWon,
             .PublicScoreName = "levelWins",
             .UseGenericCollectibleProcessing = true}};
}

int CompetitiveTeamEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const {
    return ClanEvent::CalculateQuantityToCollect(type, baseQuantity) * TrophiesFor(game.levelDifficulty());
}

void CompetitiveTeamEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (CanAddCollectibles() && IsInClan() && HasFlags(accepted, WinLossRewardIconFlag::CompetitiveTeamEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), TrophiesFor(game.levelDifficulty())));
}

// ---- What is told of it ----

void CompetitiveTeamEvent::AddUserProperties(Json& properties) const {
    const auto& clans = league.ClansLeaderboardRanksData.scores;
    auto own = std::ranges::find(clans, Clans().CurrentClanId(), &ClanRankScoreModel::clan);
    properties["clan_comp_event_active"] = Category() == EventStateCategory::Active;
    properties["clan_comp_event_position"] = Place();
    properties["clan_comp_event_trophies"] = own == clans.end() ? 0 : own->score;
    properties["clan_comp_event_player_trophies"] = Collected();
}

std::vector<std::string> CompetitiveTeamEvent::Complaints() const {
    std::vector<std::string> complaints = ClanEvent::Complaints();
    for (LevelSelectionUI difficulty : {LevelSelectionUI::Default, LevelSelectionUI::Hard, LevelSelectionUI::VeryHard})
        if (TrophiesFor(difficulty) < 1) complaints.push_back(fmt::format("{} levels bring no trophies", difficulty));
    return complaints;
}
