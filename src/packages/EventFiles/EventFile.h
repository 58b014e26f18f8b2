#pragma once
#include "base/Base.h"

#include <filesystem>

ENUM(LeagueGroups, Players, Clan, Everybody);

// The league that ranks the event's players, and how the local server's made-up neighbours do in it.
struct EventLeague {
    LeagueGroups groups = LeagueGroups::Players;  // who competes: so many players, one clan, or all clans
    int players = 50;
    double leastPerDay = 0, mostPerDay = 0;  // points of the slowest and of the fastest neighbour
    int step = 1;                            // points of one win
    void Describe(Fields& fields);
};

// A timed event as it is written by hand: server/content/events/README.md explains the members.  The local game server
// and the testers' samples turn it into what the game is sent.
struct EventFile {
    static const DateTime firstMonday;
    static constexpr Duration fortnight = 14 * 24h;

    // One of the times at which the event takes place, and what is different then.
    struct Run {
        int from = 1, to = 14;  // days of the fortnight, with the last one
        Json view = Json::object();
        int number = 0;  // among all times
        bool isForEveryLevel = false;
        struct Times {
            DateTime start, end;
        };
        Times In(int round) const;  // of the fortnights since the first Monday
        void Describe(Fields& fields);
    };
    // What the player gets once the number of collected items compares with `at` ("= 3", ">= 40"), or for a place in
    // the event's league ("place 3", "place 4-10").
    struct Reward {
        std::string at, costs, product;
        JsonObject<std::string, int, void, void> pays;
        void Describe(Fields& fields);
    };

    std::string type, viewType, testerStarts, collectableItemId;
    std::vector<Run> runs;          // none: it always runs,
    bool isOnlyForTesters = false;  // unless it is in no calendar
    Run tester;
    std::optional<int> fromLevel, shownFromLevel;
    Json view = Json::object(), components = Json::object(), customPayload = Json::object();
    std::vector<Reward> rewards;
    std::optional<EventLeague> league;
    bool isGiveaway = false;                                          // players enter a prize draw
    std::map<std::string, std::map<std::string, std::string>> texts;  // by language and id

    std::string MediaType() const { return fmt::format("application/vnd.vantrel.events.{}+json", type); }
    // The server's answer with all that the event of that name consists of.  Each text and picture is also a member of
    // the view, by its own name.
    Json ContentFor(const std::string& name, const Run& run, const std::string& language, const Json& downloads) const;
    // The built pictures and documents in that folder, which the game finds at `address` with their names behind it.
    static Json DownloadsIn(const std::filesystem::path& folder, const std::string& address);
    void Describe(Fields& fields);

private:
    Json ViewFor(const Run& run, const Json& texts, const Json& downloads) const;
    Json ComponentsFor(const Run& run) const;
    Json TextsIn(const std::string& language) const;
};
