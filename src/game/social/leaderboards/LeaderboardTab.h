#pragma once
#include "BoardRows.h"
#include "game/menu/pages/ScrollableTab.h"

class ClanLeaderboardService;
class ConnectivityService;
class ListView;
class LongList;
class MetaRegionsConfig;
class Player;
class PlayerLeaderboardService;
class SeasonalBoards;
class TabButton;
class TabButtonGroup;
class TimerLabel;

// The page of the main menu with the leaderboards: of players or clans, of the whole world or of a region.  While it is
// open, its boards are refreshed.
class LeaderboardTab : public ScrollableTab {
public:
    struct Surroundings {
        PlayerLeaderboardService& players;
        ClanLeaderboardService& clans;
        PlayerProfileManager& profile;
        OwnClan& clan;
        const MetaRegionsConfig& regions;
        BoardPeople& people;
        Player& player;
        const ConnectivityService& connectivity;
        std::function<bool()> isConnecting;  // the login is still under way
        std::function<void()> reconnect;
    };
    void Setup(Surroundings surroundings);

    void PreLoad() override;
    void Focused(FocusState state) override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    enum class View { Unknown, Loading, Offline, Board };
    SeasonalBoards& ShownKind() const;  // those of players, or of clans
    View NextView() const;
    void Show(View next);
    void ShowBoard();
    void ShowRows(int count, int ownIndex, std::function<RankView::Entry(int index)> entryAt);
    void Redraw() { needsRedraw = true; }
    void OnClanChanged();
    void OnKindChanged(int index);    // 0: players
    void OnRegionChanged(int index);  // 0: the whole world
    void TryReconnectToGm();
    void SendInteraction();

    std::optional<Surroundings> s;
    std::optional<BoardRows> rows;
    std::vector<ScoreModel> shownPlayers;
    std::vector<ClanRankScoreModel> shownClans;
    View view = View::Unknown;
    std::string regionCode;  // that the tab of the region names
    bool needsRedraw = true, showsClans = false, showsLocal = false, hasRoomForCakes = true;
    bool hasTriedAgain = false;  // he has pressed the button for it, and has not seen the attempt yet
    double secondsOnPlayers = 0, secondsOnClans = 0;

    float heightWithCakes = 0;            // of the page; a lower one has only the list
    float belowCakes = 0, belowTabs = 0;  // where the list begins, from the top
    Ref<SceneObject> podium, listArea;
    Ref<ListView> board;
    Ref<LongList> ranks;
    std::vector<Ref<RankView>> cakes;
    Ref<TabButtonGroup> regionTabs;
    Ref<TabButton> worldTab, regionTab;
    Ref<SceneObject> season;
    Ref<TimerLabel> seasonEnd;
};
