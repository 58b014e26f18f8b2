/*
 * Asks the leaderboards service for ranks, dates, scores and registrations, and shows each answer
 * as text. Two pages share a base that finds the service and ties a group of buttons to one output
 * label. A press starts a routine that awaits the button's question and writes the returned text
 * to that label. The free functions above the pages turn the service's models into that text, with
 * one form for failures. Both pages read their text fields only when a button is pressed.
 */
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/Leaderboards/LeaderboardsService.h"

namespace {
// The status code comes before the message, so a failure with an empty message still tells
// something.
std::string FailureOf(const BaseResponse& answer) {
    return fmt::format("Failed: {} {}", answer.StatusCode, TextShaper::Literal(answer.ErrorMessage));
}

std::string Listed(const std::map<std::string, int>& scores) {
    std::string text;
    for (auto& [type, value] : scores) text += fmt::format("{} - {}\n", type, value);
    return text;
}

// Takes the first of the two members that holds a string: with a number as nickname and "Ann" as
// display-name the result is "Ann". The type is checked before the value is read, since the
// profile may have any shape.
std::string NameIn(const Json& profile) {  // which another player's game wrote
    for (const char* member : {"nickname", "display-name"})
        if (profile.is_object() && profile.contains(member) && profile[member].is_string())
            return profile[member].get<std::string>();
    return "?";
}

// A profile that is no object, or has no such member, counts as not flagged.
bool IsFlagged(const Json& profile) {
    return profile.is_object() && profile.contains("flagged") && profile["flagged"] == true;
}

// Only the name goes through TextShaper::Literal; the colour tags are put around the finished
// line, so they still work as marks. An own row with rank 3 and score 120 reads "3 - Ann - 120" in
// green.
std::string RankLine(int rank, const std::string& name, int score, bool isOwn, bool isFlagged) {
    const std::string line =
        fmt::format("{} - {} - {}{}", rank, TextShaper::Literal(name), score, isFlagged ? " - flagged" : "");
    return isOwn ? "<color=green>" + line + "</color>\n" : line + "\n";
}

std::string UrlLine(const std::vector<GenericLink>& links) {
    return "URL: " + TextShaper::Literal(FindLink(links, "self")) + "\n";
}

// Missing parts are named in words, so that an empty answer can be told from a failed one.
std::string SeasonText(const std::string& scoreType, const std::string& flushTime,
                       const std::vector<std::string>& ordering) {
    return fmt::format("Score type: {}\nFlush time: {}\nOrdering: {}\n", scoreType,
                       flushTime.empty() ? "no data, unable to determine" : flushTime,
                       ordering.empty() ? "No ordering specified" : fmt::format("{}", fmt::join(ordering, " ")));
}

// The error is checked last, and a failed answer drops the rows gathered so far in favour of its
// status.
std::string RanksText(const LeaderboardRanksModel& ranks) {
    std::string text = UrlLine(ranks.links);
    for (const ScoreModel& row : ranks.scores)
        text += RankLine(row.rank, NameIn(row.playerProfile), row.rankedScore, row.currentPlayer,
                         IsFlagged(row.playerProfile));
    return ranks.WasError ? FailureOf(ranks) : text;
}

// Clan rows carry no mark for the own one, so it is found by comparing ids with the one passed in.
std::string RanksText(const ClanRanksModel& ranks, const std::string& ownClan) {
    std::string text = UrlLine(ranks.links);
    for (const ClanRankScoreModel& row : ranks.scores)
        text += RankLine(row.rank, row.name, row.score, row.clan == ownClan, row.flagged);
    return ranks.WasError ? FailureOf(ranks) : text;
}
}

// What the pages of leaderboards share: an answer is shown below the buttons that asked for it.
class LeaderboardsPageBase : public DebugMenuPage {
protected:
    using Answer = std::function<Task<std::string>()>;

    // The rows are added only when there is a service, so the code of the derived pages uses it
    // without checking for null.
    void OnPageOpened() override {
        service = ServiceManager::Get<LeaderboardsService>();
        if (service)
            AddLeaderboardRows();
        else
            AddLabel("There are no leaderboards.");
    }
    virtual void AddLeaderboardRows() = 0;

    // Each call makes its own output, so the groups of a page do not overwrite each other, while
    // the buttons of one group do. The label takes marks because RankLine colours the own row with
    // tags.
    void AddQuestions(const std::vector<std::pair<const char*, Answer>>& questions) {
        auto output = std::make_shared<std::string>();
        for (auto& [caption, ask] : questions) AddButton(caption, [=, this] { StartRoutine(Show(ask, output)); });
        AddLiveLabel([output] { return *output; })->hasMarks = true;
    }

    Ref<LeaderboardsService> service;

private:
    // Both parameters are copies, which keeps the question and its output alive across the wait.
    // With two questions of a group under way, the one that ends last is the one left on the
    // label.
    static Routine Show(Answer ask, std::shared_ptr<std::string> output) {
        *output = "Fetching...";
        *output = co_await ask();
    }
};

// Fetches any leaderboard, and joins those of clans and leagues.
class LeaderboardsDebugPage : public LeaderboardsPageBase {
    void AddLeaderboardRows() override {
        addsOwnRow = AddToggle("Add the own row", true, nullptr);
        ignoresCache = AddToggle("Ignore the cache", false, nullptr);

        AddHeading("This season");
        region = AddTextField("Region, such as DE");
        clan = AddTextField("Id of the clan");
        // Fills the field for the questions below, which take the clan from there and not from the
        // player.
        AddButton("The own clan's id", [this] {
            const std::optional<ClanDataModel>& own = SocialServices::Current().clans->CurrentClan();
            clan->entry->SetText(own ? own->id : "");
        });
        AddQuestions({{"Players of the world", [this] { return Players(""); }},
                      {"Players of the region", [this] { return Players(region->entry->text); }},
                      {"Clans of the world", [this] { return Clans(""); }},
                      {"Clans of the region", [this] { return Clans(region->entry->text); }},
                      {"Enter the clan", [this] { return EnterClan(); }}});

        AddHeading("Any board");
        address = AddTextField("Address");
        rows = AddTextField("Number of rows");
        bucket = AddTextField("Bucket, such as a clan");
        AddQuestions({{"All addresses", [this] { return Addresses(); }},
                      {"Its players", [this] { return PlayersByAddress(); }},
                      {"Its clans", [this] { return ClansByAddress(); }},
                      {"Enter the own clan", [this] { return EnterOwnClan(); }}});

        AddHeading("Leagues");
        league = AddTextField("Address of the league");
        league->entry->SetText(practiceLeague);
        AddQuestions({{"Its dates", [this] { return LeagueDates(); }},
                      {"Join", [this] { return JoinLeague(); }},
                      {"The own group", [this] { return OwnGroup(); }}});
    }

    // The values are given by position: first the own row, then the cache.
    LeaderboardsService::Options Options() const { return {addsOwnRow->IsOn(), ignoresCache->IsOn()}; }
    // Text that is no number becomes 0 and so means no limit: "20" asks for 20 rows, while "abc"
    // and "-5" leave the number open.
    std::optional<int> Rows() const {
        const int count = std::atoi(rows->entry->text.c_str());
        return count > 0 ? std::optional(count) : std::nullopt;
    }

    Task<std::string> Players(std::string countryCode) {
        const auto ranks = co_await service->GetFlushingLeaderboardRanks(countryCode, Options());
        co_return SeasonText(ranks.data.scoreType, ranks.data.leaderboardFlushTime, ranks.data.ordering)
            + RanksText(ranks);
    }
    Task<std::string> Clans(std::string countryCode) {
        // The id is copied before the wait, so the rows are compared with the clan that was asked
        // about, even if the field changes meanwhile.
        const std::string own = clan->entry->text;
        const auto ranks = co_await service->GetFlushingClanRanks(countryCode, own, Options());
        // Zero ticks mean that no flush time is known, and then no date is made of them.
        const std::string flushTime = ranks.flushTime.ticks ? ranks.flushTime.ToText() : "";
        co_return SeasonText(ranks.scoreType, flushTime, ranks.ordering) + RanksText(ranks, own);
    }
    Task<std::string> EnterClan() {
        co_return co_await service->RegisterClanToLeaderboards(clan->entry->text) ? "Entered" : "Failed";
    }
    Task<std::string> Addresses() {
        const LeaderboardsListModel list = co_await service->GetLeaderboardsList();
        std::string text;
        // The prefix makes each id a full address, which can be typed into the address field for
        // the questions beside this one.
        for (auto& board : list.leaderboards) text += boards + board.id + "\n";
        co_return list.WasError ? FailureOf(list) : text;
    }
    Task<std::string> PlayersByAddress() {
        const LeaderboardRanksQuery query{.recordsSize = Rows(), .bucketId = bucket->entry->text};
        co_return RanksText(
            co_await service->GetLeaderboardRanksByUrl(address->entry->text, query, ignoresCache->IsOn()));
    }
    // The clan whose row turns green comes from the field of the season's part above.
    Task<std::string> ClansByAddress() {
        const std::string own = clan->entry->text;
        co_return RanksText(
            co_await service->GetClansLeaderboardRanksByUrl(address->entry->text, Rows(), ignoresCache->IsOn()), own);
    }
    Task<std::string> EnterOwnClan() {
        const SimpleResponse answer = co_await service->RegisterClanToLeaderboardByUrl(address->entry->text);
        co_return answer.WasError ? FailureOf(answer) : "Entered";
    }
    Task<std::string> LeagueDates() {
        const LeagueResponse answer = co_await service->GetLeague(league->entry->text);
        co_return answer.WasError ? FailureOf(answer) : fmt::format("From {} to {}", answer.startAt, answer.endAt);
    }
    Task<std::string> JoinLeague() {
        co_return fmt::format("{}", co_await service->PutRegistration(league->entry->text));
    }
    // Takes two requests: the first finds the player's team in the league, the second fetches the
    // ranks from that team's leaderboard. If the first fails there is no leaderboard to ask for,
    // and its failure is the answer.
    Task<std::string> OwnGroup() {
        // Read before the first wait, so that both steps follow the toggle as it stood at the
        // press.
        const bool asksAnew = ignoresCache->IsOn();
        const MyTeamResponse group = co_await service->GetMyTeam(league->entry->text);
        if (group.WasError) co_return FailureOf(group);
        co_return RanksText(co_await service->GetLeaderboardRanksByUrl(group.TeamLeaderboard(), {}, asksAnew));
    }

    // On the local server:
    static constexpr auto practiceLeague = "https://api.brevlin.test/teams/leagues/practice";
    static constexpr auto boards = "https://api.brevlin.test/player-scores/leaderboards/";
    Ref<ToggleItem> addsOwnRow, ignoresCache;
    Ref<DebugTextField> region, clan, address, rows, bucket, league;
};
DEBUG_PAGE(LeaderboardsDebugPage);

// Sends scores, and shows and empties what is remembered of the leaderboards.
class LeaderboardScoresDebugPage : public LeaderboardsPageBase {
    void AddLeaderboardRows() override {
        AddHeading("The player's scores");
        type = AddTextField("Score, such as game_level");
        value = AddTextField("Its value");
        clan = AddTextField("Id of the clan");
        // A score needs a type, and a value that is no number is kept as 0. Adding the same type
        // again replaces it: game_level 5 and then 7 sends only 7.
        AddButton("Add to those to send", [this] {
            if (!type->entry->text.empty()) scores[type->entry->text] = std::atoi(value->entry->text.c_str());
        });
        AddButton("Send none of them", [this] { scores.clear(); });
        AddLiveLabel([this] { return "To send:\n" + Listed(scores); });
        AddQuestions({{"Send", [this] { return Send(); }}, {"Get", [this] { return Get(); }}});

        AddHeading("Remembered");
        AddIntValueEditor("Seconds", service->CacheExpirySeconds(), 1, 3600,
                          [this](int seconds) { service->SetCacheExpirySeconds(seconds); });
        AddButton("Empty the caches", [this] { service->ClearCaches(); });
        // Shows what the service holds, so the effect of sending and of emptying the caches can be
        // seen here.
        AddLiveLabel([this] {
            std::string text = "Last scores sent:\n" + Listed(service->LastScoresSent()) + "Ranks:\n";
            for (auto& [key, item] : service->Cache().Items()) text += fmt::format("{} - {}\n", item.scoreType, key);
            return text;
        });
    }

    // Sends the whole collected map at once. The page does not empty it afterwards, so a second
    // press sends the same scores again.
    Task<std::string> Send() { co_return co_await service->SendScores(scores, clan->entry->text) ? "Sent" : "Failed"; }
    Task<std::string> Get() {
        const PlayerScoresModel answer = co_await service->GetScores();
        co_return answer.WasError ? FailureOf(answer) : Listed(answer.ByType());
    }

    std::map<std::string, int> scores;
    Ref<DebugTextField> type, value, clan;
};
DEBUG_PAGE(LeaderboardScoresDebugPage);
