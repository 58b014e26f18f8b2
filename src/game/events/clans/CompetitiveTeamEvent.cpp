/*
 * Runs an event in which clans compete by the trophies their members win with levels. Two rankings
 * are in play: the members of the player's own clan, held by the inherited leaderboard, and the
 * clans among each other, held by the league and fetched along with the board. Rows, place and
 * reports of the clan read the second one, and OwnRow finds the player's clan in it. The trophies
 * for a win come from the event's data by difficulty, and the same function feeds the collecting,
 * the win and lose display and the checks of the data.
 */
#include "CompetitiveTeamEvent.h"

#include "CompetitiveTeamEventPopups.h"
#include "TeamEventMessagingForNonTeamMembersPopup.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/match/LevelAccountData.h"
#include "game/menu/AdPlacements.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/leaderboards/BoardRows.h"
#include "packages/ConnectivityService/ConnectivityService.h"

EventKeys CompetitiveTeamEvent::Keys() const {
    using enum EventKey::Kind;
    // Names the entries of the event's data together with their kind. A key that is read elsewhere
    // in this class belongs here too, spelled exactly alike: "eventstartsInLabelRel" has a small s
    // both here and in Medallion, so the two must change together.
    static constexpr EventKey keys[] = {
        {"hamperFileNameRel", Name},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"trophiesPerLevelWinRelData", Number},
        {"trophiesPerHardLevelWinRelData", Number},
        {"trophiesPerSuperHardLevelWinRelData", Number},
        {"ButtonRoundImageRel", Picture, {}, /*isOptional=*/true},  // the medallion has a ground of its own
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
        {"offlineMessageLabelRel", Text},
        {"offlineNameLabelRel", Text},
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
    // The ranking of the clans is fetched with the board, so both are renewed together. FetchClans
    // reports whether that part succeeded.
    Board.alsoFetch = [this] { return FetchClans(); };
    // Without a row for the own clan, the rank is 0.
    Board.rankToKeep = [this] { return OwnRow() ? OwnRow()->rank : 0; };
}

// ---- Its life ----

void CompetitiveTeamEvent::OnUpdate() {
    // Moves a clan rank from this event's own saved data to the general one, once. A stored 4
    // becomes cachedRank 4 and the source is emptied; otherwise the next update would write the 4
    // over any newer rank. It happens before the base update, so that this already finds the rank
    // in its place.
    if (std::optional<int> rank = std::exchange(Saved().CachedClanRank, std::nullopt))
        GetSavedDataOfType<LeaderboardEventSaveData>().cachedRank = *rank;
    ClanEvent::OnUpdate();
}

void CompetitiveTeamEvent::Finish() {
    Saved().EventTerminated = true;
    Inbox.ConsumeAllNotifications();
}

// ---- Its medallion and popups ----

std::vector<MedallionFace> CompetitiveTeamEvent::Medallion() {
    // The initialisers have to keep the order in which RankedEventLook declares its fields, or
    // this does not compile.
    static constexpr RankedEventLook look = {
        .title = "mainPopupTitleLabelRel",
        .medallion = "medallionActiveImageRel",
        .medallionAtEnd = "medallionCompleteImageRel",
        .background = "ButtonRoundImageRel",
        .ended = "eventEndedLabelRel",
        .open = "openLabelRel",
        .banner = "eventPopupBannerImageRel",
        .offline = "offlineMessageLabelRel",
        .offlineName = "offlineNameLabelRel",
        .started = {"startPopupTitleLabelRel", "startPopupDescriptionLabelRel"},
        .registering = {"stillRegisteringPopupTitleLabelRel", "stillRegisteringPopupDescriptionLabelRel"},
        .startsIn = "eventstartsInLabelRel",
        .announced = {"announcingPopupTitleLabelRel", "announcingPopupDescriptionLabelRel"},
        .endsIn = "eventEndsInLabelRel",
        .hasStarted = "eventStartedLabelRel"};
    auto faces = FacesOf(look, [this](auto& context) { OpenPopup<CompetitiveTeamEventMainPopup>(context); });
    faces.push_back(Invitation(look, Text("teamEventMessagingMedallionLabelRel"), [this](auto& context) {
        OpenPopup<TeamEventMessagingForNonTeamMembersPopup>(context);
    }));
    // The invitation is now the last face. It is built apart from the others, so it takes its
    // offline text from the first one.
    faces.back().offlineText = faces.front().offlineText;
    return faces;
}

// The place and the trophies differ in whose they are: Collected is what the player has won
// himself, not the score of the clan.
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

Task<bool> CompetitiveTeamEvent::FetchClans() {
    // Any result but success counts as a failure. HasRows looks at the result stored with the
    // ranks, not at this answer.
    const TaskWrapperResult result = co_await league.RequestCompetitiveRanksAsync();
    co_return result == TaskWrapperResult::Succeeded;
}

const ClanRankScoreModel* CompetitiveTeamEvent::OwnRow() const {
    const auto& clans = league.ClansLeaderboardRanksData.scores;
    // Looks through the rows for the current clan's id. The pointer leads into the league's own
    // list, so it must not be kept beyond the next fetch. It is null when the clan is not in the
    // list, for instance before the first fetch, and callers have to check that.
    auto own = std::ranges::find(clans, Clans().CurrentClanId(), &ClanRankScoreModel::clan);
    return own == clans.end() ? nullptr : &*own;
}

bool CompetitiveTeamEvent::HasRows() const {
    // Asks for the result and not for the number of rows: a successful answer without any clan
    // still counts as having rows.
    return league.ClansLeaderboardRanksData.Result == TaskWrapperResult::Succeeded;
}

std::vector<RankedRow> CompetitiveTeamEvent::Rows() const {
    std::vector<RankedRow> rows;
    for (const ClanRankScoreModel& score : league.ClansLeaderboardRanksData.scores) {
        // The list is built anew at each call and keeps the order of the scores. PutOnRow has to
        // come before the move, since the row is spent after it.
        RankedRow row{game.boardRows->Clan(score)};
        PutOnRow(row);
        rows.push_back(std::move(row));
    }
    return rows;
}

namespace {
// What is needed to show another clan. ShowMembersOf tells a failure by ranks.Result alone, so a
// default one must not read as Succeeded.
struct Contributors {
    ClanController::ClanDetails clan;
    LeaderboardRanks ranks;
};
}

static Task<Contributors> FetchContributors(Ref<CompetitiveTeamEvent> event, std::string clanId) {
    // The clan id is taken by value, because the coroutine goes on after its caller's arguments
    // may be gone. Its steps run one after the other: wait until asking is allowed, get the clan,
    // then get its ranks.
    Contributors found;
    co_await ServiceManager::Get<ConnectivityService>()->UntilMayAsk();
    const auto clan = co_await SocialServices::Current().clans->GetClanData(clanId);
    // The event may have gone during the waits, so it is checked before its league is used. If the
    // clan could not be had, the ranks are not asked for and found stays empty, which the caller
    // treats as a failure.
    if (event && clan.IsDone()) found = {clan.data, co_await event->league.RequestOtherClanRanksAsync(clanId)};
    co_return found;
}

Task<> CompetitiveTeamEvent::ShowMembersOf(std::string clanId) {
    const auto& own = Clans().CurrentClan();
    if (own && own->id == clanId)  // the server need not be asked
        co_return CompetitiveTeamEventContributorsPopup::Open(this, *own, Clans().CurrentClanMembers(),
                                                              Leaderboard->LeaderboardRanksData.scores);
    // The event can end its life while the fetch runs. After the first wait, members may be
    // touched only once self has been checked.
    Ref<CompetitiveTeamEvent> self = this;
    const Task<Contributors> fetch = FetchContributors(this, clanId);
    const bool isInSight = co_await game.social->clanFlow->EndsInSight(fetch);
    // When the wait ended without the fetch, an empty Contributors takes its place and leads into
    // the error branch below.
    const Contributors found = isInSight ? co_await fetch : Contributors();
    if (!self) co_return;
    // The general error appears only if the fetch came back in time and there is a connection. A
    // fetch that did not counts as a connection error, even with the connection up.
    if (found.ranks.Result != TaskWrapperResult::Succeeded)
        co_return ClanFlow::ThrowErrorPopup(isInSight && ServiceManager::Get<ConnectivityService>()->ConnectionStatus()
                                                ? ClanErrorType::eGeneral
                                                : ClanErrorType::eConnection);
    CompetitiveTeamEventContributorsPopup::Open(self, found.clan.clan, found.clan.members, found.ranks.scores);
}

// ---- Trophies ----

int CompetitiveTeamEvent::TrophiesFor(LevelSelectionUI difficulty) const {
    // Without the event's data a win brings 5 trophies, whatever the difficulty. With it,
    // difficulties other than hard and very hard take the normal number, and fractions are cut
    // off: 7.9 becomes 7.
    if (!Components.view.is_object()) return 5;
    return int(Number(difficulty == LevelSelectionUI::VeryHard ? "trophiesPerSuperHardLevelWinRelData"
                      : difficulty == LevelSelectionUI::Hard   ? "trophiesPerHardLevelWinRelData"
                                                               : "trophiesPerLevelWinRelData"));
}

std::vector<EventCollectible> CompetitiveTeamEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::LevelWon, .UseGenericCollectibleProcessing = true}};
}

int CompetitiveTeamEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const {
    // The difficulty is that of the level at the time of the call. If the base gives 1 for a win
    // and the level is worth 3 trophies, the result is 3.
    return ClanEvent::CalculateQuantityToCollect(type, baseQuantity) * TrophiesFor(game.levelDifficulty());
}

void CompetitiveTeamEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    // If one of these conditions fails, items is left as it was. The number shown comes from
    // TrophiesFor, like the one that is collected.
    if (CanAddCollectibles() && IsVisible() && IsInClan()
        && HasFlags(accepted, WinLossRewardIconFlag::CompetitiveTeamEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), TrophiesFor(game.levelDifficulty())));
}

// ---- What is told of it ----

void CompetitiveTeamEvent::AddToLevelReport(LevelReport& report) const {
    if (Category() != EventStateCategory::Active) return;
    int trophies = 0;
    for (const EventCollectible& collectible : Collectibles()) {
        const int quantity = collectible.Type == GmcEventCollectibleType::LevelWon ? 1
                             : collectible.Type == GmcEventCollectibleType::Stars  ? report.level.StarsEarned
                                                                                   : 0;
        // Works the number out again by the same steps as the collecting, instead of reading what
        // was added. One win at 5 trophies gives 5, and 10 if the currency is doubled at that
        // time.
        trophies +=
            MultiplyEventCurrencyIfNeeded(service, EventType(), CalculateQuantityToCollect(collectible.Type, quantity));
    }
    report.Add("clan_comp_event_trophies_collected", trophies);
}

void CompetitiveTeamEvent::AddUserProperties(Json& properties) const {
    properties["clan_comp_event_active"] = true;
    properties["clan_comp_event_position"] = Place();
    // A clan without a row is reported with 0, just like one that has a row but no trophies yet.
    // The next property is the player's own share.
    properties["clan_comp_event_trophies"] = OwnRow() ? OwnRow()->score : 0;
    properties["clan_comp_event_player_trophies"] = Collected();
}

std::vector<std::string> CompetitiveTeamEvent::Complaints() const {
    std::vector<std::string> complaints = ClanEvent::Complaints();
    // A value below 1 would turn the whole product in CalculateQuantityToCollect into nothing.
    // Since fractions are cut off, 0.5 is reported as well. Missing data raises no complaint here,
    // because TrophiesFor then answers 5.
    for (LevelSelectionUI difficulty : {LevelSelectionUI::Default, LevelSelectionUI::Hard, LevelSelectionUI::VeryHard})
        if (TrophiesFor(difficulty) < 1) complaints.push_back(fmt::format("{} levels bring no trophies", difficulty));
    return complaints;
}
