/*
 * Shows one of four leaderboards, players or clans, for the world or a region, with the best on
 * cakes and the rest in a list. The tabs and changed data only set state; Update then compares
 * NextView with the current view and calls Show when they differ or a redraw is due. Show sets up
 * the frame and leaves the rows to ShowBoard and ShowRows. While the tab has focus, Update also
 * counts the time spent on each kind and asks its service for fresh data. Setup has to come first,
 * as the surroundings are empty until then.
 */
#include "LeaderboardTab.h"

#include "ClanLeaderboardService.h"
#include "PlayerLeaderboardService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/TabButtonGroup.h"
#include "game/save/Player.h"
#include "game/social/OwnClan.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/ConnectivityService/ConnectivityService.h"

void LeaderboardTab::Setup(Surroundings surroundings) {
    s.emplace(std::move(surroundings));
    rows.emplace(s->profile, s->clan, s->people);
    for (Event<>* change :
         {&s->players.OnLeaderboardsUpdated, &s->clans.OnLeaderboardsUpdated, &s->people.OnMutedChanged,
          &s->profile.OnPlayerNameChanged, &s->profile.OnPlayerIconChanged})
        change->Add(this, &LeaderboardTab::Redraw);
    s->clan.Changed.Add(this, &LeaderboardTab::OnClanChanged);
    board->retry.Add(this, &LeaderboardTab::TryReconnectToGm);
    auto timeLeft = [this]() -> Duration {
        const Duration left = ShownKind().SeasonOf(showsLocal).ends - TimeUtils::GetDateTimeUtcNow();
        // With 0.4 seconds left this gives -1 second, so the label says that the season has ended
        // instead of counting a zero.
        return left < 1s ? -1s : left;  // it is over with its last second
    };
    seasonEnd->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, "Info[SeasonEnded]", "Info[SeasonEndsIn]");
}

void LeaderboardTab::PreLoad() {
    if (!s) return;
    s->players.RequestUpdate();
    s->clans.RequestUpdate();
}

// ---- What it shows ----

static const auto& BoardOf(const auto& service, bool isLocal) {
    return isLocal ? service.LocalBoard() : service.GlobalBoard();
}

// What both kinds have in common is reached through the base class; the ranks differ in type and
// are fetched by BoardOf.
SeasonalBoards& LeaderboardTab::ShownKind() const {
    return showsClans ? static_cast<SeasonalBoards&>(s->clans) : s->players;
}

void LeaderboardTab::OnKindChanged(int index) {
    showsClans = index == 1;
    // Each kind opens on the world's board, so the selected tab and showsLocal are reset together.
    regionTabs->Setup(worldTab);
    OnRegionChanged(0);
}

void LeaderboardTab::OnRegionChanged(int index) {
    showsLocal = index == 1;
    // Unknown differs from whatever NextView returns, so the next Update calls Show as for a new
    // view, and the cakes hop again.
    view = View::Unknown;
    board->Scroll().SetOffset({});
    Redraw();
}

// The board of the clan's region may now be another one.
void LeaderboardTab::OnClanChanged() {
    Redraw();
    // Here regionCode is still the region last drawn, as Show alone updates it. If it has changed,
    // the player is taken back to the world's board of clans instead of finding another region
    // under the same tab.
    if (showsClans && showsLocal && s->clans.RegionCode() != regionCode) OnKindChanged(1);
}

// The teams' boards need a network even where they are known.  An attempt that is made while the page is offline
// does not show until it succeeds, unless the player has asked for it.
LeaderboardTab::View LeaderboardTab::NextView() const {
    const bool mayShow = !showsClans || s->connectivity.HasNetwork();
    if (mayShow && ShownKind().SeasonOf(showsLocal).isKnown) return View::Board;
    const bool isTrying = s->isConnecting() || ShownKind().UpdatingLeaderboards();
    // After a failure the view stays Offline through attempts in the background. A press on retry
    // sets hasTriedAgain, which lets Loading appear; Show then clears it, and Loading lasts as
    // long as the attempt does.
    return isTrying && (view != View::Offline || hasTriedAgain) ? View::Loading : View::Offline;
}

void LeaderboardTab::Update(float seconds) {
    ScrollableTab::Update(seconds);
    if (!s) return;
    if (IsFocused()) {
        (showsClans ? secondsOnClans : secondsOnPlayers) += seconds;
        ShownKind().RequestUpdate();
    }
    const bool hasRoom = listArea->Parent()->Size().y >= heightWithCakes;
    // The room can change with the layout, and the split between cakes and list depends on it.
    if (std::exchange(hasRoomForCakes, hasRoom) != hasRoom) Redraw();
    const View next = NextView();
    // The exchange stands first so that the flag is cleared even when the view changes as well;
    // otherwise the next Update would draw the same thing twice.
    if (std::exchange(needsRedraw, false) || next != view) Show(next);
}

void LeaderboardTab::Show(View next) {
    if (next != view) podium->SetActive(false);  // its cakes hop up for another board, and stand still for a refresh
    view = next;
    if (view != View::Offline) hasTriedAgain = false;
    regionCode = ShownKind().RegionCode();
    // Beside "World", "International" would say the same.
    const bool isElsewhere = regionCode == s->regions.InternationalRegionCode();
    for (const Ref<Label>& name : regionTab->Object().GetAll<Label>(/*inactiveToo=*/true))
        name->text = isElsewhere ? "Heading[Ranks_Elsewhere]" : s->regions.GetRegionLocalisedName(regionCode);
    regionTabs->Object().SetActive(view != View::Offline);
    season->SetActive(view == View::Board);
    // Fills in the time at once, so the label does not show an old text until its next tick.
    seasonEnd->Update(0);
    board->Object().SetActive(true);
    if (view == View::Board)
        ShowBoard();
    else if (view == View::Loading)
        board->ShowLoading();
    else
        board->ShowFailed();
    // Comes after ShowBoard, which decides whether the podium stands. In the other views it is
    // already hidden.
    listArea->height = -(podium->IsActiveSelf() ? belowCakes : belowTabs);
}

void LeaderboardTab::ShowBoard() {
    if (showsClans) {
        // The rows are built from this copy by index, so the service may replace its own list
        // without shifting them.
        shownClans = BoardOf(s->clans, showsLocal).ranks;
        // Clans without a point are removed before the own clan is looked for, so that its index
        // fits the shortened list.
        std::erase_if(shownClans, [](const ClanRankScoreModel& clan) { return clan.score < 1; });
        auto own = std::ranges::find(shownClans, s->clan.Id(), &ClanRankScoreModel::clan);
        ShowRows(int(shownClans.size()), int(own - shownClans.begin()),
                 [this](int index) { return rows->Clan(shownClans[std::size_t(index)]); });
    } else {
        shownPlayers = BoardOf(s->players, showsLocal).ranks;
        auto own = std::ranges::find(shownPlayers, true, &ScoreModel::currentPlayer);
        ShowRows(int(shownPlayers.size()), int(own - shownPlayers.begin()),
                 [this](int index) { return rows->Player(shownPlayers[std::size_t(index)]); });
    }
}

void LeaderboardTab::ShowRows(int count, int ownIndex, std::function<RankView::Entry(int index)> entryAt) {
    // The cakes are filled all together or not at all. With three cakes and 50 entries the list
    // gets 47 rows, and its row 0 shows entry 3; with two entries both go into the list.
    const int onCakes = hasRoomForCakes && count >= int(cakes.size()) ? int(cakes.size()) : 0;
    podium->SetActive(onCakes > 0);
    for (int place = 0; place < onCakes; ++place) cakes[std::size_t(place)]->Show(entryAt(place));
    // The own index is shifted like the rows. It turns negative when the player stands on a cake,
    // and equals the number of rows when he is not on the board.
    ranks->Show<RankView>(
        count - onCakes, [=](RankView& row, int index) { row.Show(entryAt(index + onCakes)); }, ownIndex - onCakes);
    board->ShowRows();
    board->Object().SetActive(count == 0 || count > onCakes);  // it has nothing to say when all stand on cakes
}

void LeaderboardTab::TryReconnectToGm() {
    hasTriedAgain = true;
    // Ends the pause of the shown kind so that its update need not wait, while reconnect sees to
    // the connection itself.
    ShownKind().EndPause();
    s->reconnect();
}

// ---- What is told of it ----

void LeaderboardTab::Focused(FocusState state) {
    const bool wasFocused = IsFocused();
    ScrollableTab::Focused(state);
    // Focus can be reported again without a change. Stopping here keeps the times from being reset
    // or sent twice for one visit.
    if (!s || IsFocused() == wasFocused) return;
    if (!IsFocused()) return SendInteraction();
    secondsOnPlayers = secondsOnClans = 0;
    s->player.TryFireFTUEAnalytic("LeaderboardOpened", s->player.ReachedLevel());
}

void LeaderboardTab::SendInteraction() {
    // The total is the sum of both kinds: 30 seconds on players and 12 on clans are sent as 42, 30
    // and 12.
    Fire(LeaderboardInteractionSignal{{{"context", "Main Menu"},
                                       {"time_taken", secondsOnPlayers + secondsOnClans},
                                       {"time_individual", secondsOnPlayers},
                                       {"time_clan", secondsOnClans}}});
}

// The names given here tie fields and operations to the tab's data, so renaming one means changing
// that data too.
void LeaderboardTab::Describe(Fields& fields) {
    ScrollableTab::Describe(fields);
    fields("heightWithCakes", heightWithCakes).Required();
    fields("belowCakes", belowCakes).Required();
    fields("belowTabs", belowTabs).Required();
    fields("podium", podium).Required();
    fields("listArea", listArea).Required();
    fields("board", board).Required();
    fields("ranks", ranks).Required();
    fields("cakes", cakes).Required();
    fields("regionTabs", regionTabs).Required();
    fields("worldTab", worldTab).Required();
    fields("regionTab", regionTab).Required();
    fields("season", season).Required();
    fields("seasonEnd", seasonEnd).Required();
    fields.Operation("OnKindChanged", &LeaderboardTab::OnKindChanged).Required();
    fields.Operation("OnRegionChanged", &LeaderboardTab::OnRegionChanged).Required();
}
