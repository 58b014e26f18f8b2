#pragma once
#include "ServerFeature.h"
#include "Trouble.h"

// All that the server knows: its database, its content and its clock.  Opening a world adds the tables and samples of
// the features that are new to it.
class World {
public:
    static constexpr auto domain = "brevlin.test";

    World(const std::string& databaseFile, const std::string& contentFolder,
          ServerFeatures features = AllServerFeatures());

    const ServerFeatures features;
    Database db;
    ServerContent content;
    std::string packs;  // the folder of built content packs; see features/Downloads.cpp

    DateTime Now();                        // in whole seconds
    void AdvanceClock(Duration duration);  // for good: it outlives a restart

    static std::string NewId(const std::string& kind);  // "clan-5f0c9b7e21d4a386"
    static std::string NewSecret();                     // tell it once, and store only its hash
    static std::string Hash(const std::string& secret);

    static std::string Link(const std::string& path) { return fmt::format("https://api.{}{}", domain, path); }
    static std::string DownloadLink(const std::string& path) { return fmt::format("https://cdn.{}{}", domain, path); }
    static Json Links(const std::map<std::string, std::string>& pathsByRelation);  // the "links" of an answer

    // Single values that outlive a restart, for what needs no table.
    std::optional<std::string> Recall(const std::string& name);
    void Remember(const std::string& name, const std::string& value);

    // Who has a websocket open, and for what.
    struct Listener {
        std::string socket;  // its address
        std::string channel, player;
    };
    std::vector<Listener> listeners;
    // To a websocket, when the call has ended well.  An empty text closes it.
    struct Letter {
        std::string socket, text;
    };
    std::vector<Letter> letters;

    const std::string testerKey = NewSecret();  // opens the routes with Access::Tester
    std::vector<Trouble> troubles;
    std::optional<Trouble> TakeTrouble(const Call& call);  // the first one that matches

private:
    void Install(const ServerFeature& feature);
    bool IsFirstTime(const std::string& step);
};
