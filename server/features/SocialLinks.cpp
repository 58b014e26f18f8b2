// Accounts of social networks, and to whom they belong.  Their tokens are taken on trust.
#include "SocialLinks.h"

#include "Players.h"

// Both the list for the player and the check in PutSocialLink use this, so a network added here is
// shown and can be linked.
static constexpr const char* offeredNetworks[] = {"facebook"};

// Some networks name the account only in their token.
static std::string AccountIn(const Call& call) {
    // The first member that isn't empty wins, so userId goes before the tokens. An empty userId
    // with an authToken of "abc" gives "abc".
    for (const char* member : {"userId", "authToken", "jwtToken", "authCode"})
        if (auto account = call.Member<std::optional<std::string>>(member, {}); account && !account->empty())
            return *account;
    throw Refusal{422, "no account is named"};
}

static std::optional<std::string> OwnerOf(World& world, const std::string& network, const std::string& account) {
    return world.db.Value<std::string>("SELECT player FROM social_links WHERE network = ? AND account = ?", network,
                                       account);
}

// A linked account leads to its owner, whatever session the caller has. An account that nobody
// owns leads to the player of the current session; it isn't linked here, which is left to
// PutSocialLink.
std::string OwnerOfSocialAccount(World& world, const Call& login) {
    if (auto owner = OwnerOf(world, login.Member("socialPlatform"), AccountIn(login))) return *owner;
    const std::string credentials = login.Header("Authorization");
    // substr throws if it starts beyond the end, so the start is limited to the length: a missing
    // header gives an empty token. "Bearer abc" gives "abc".
    auto asking = PlayerWithToken(world, credentials.substr(std::min(credentials.size(), strlen("Bearer "))));
    if (!asking) throw Refusal{401, "no session"};
    return *asking;
}

static Answer GetSocialLinks(World& world, const Call& call) {
    Json networks = Json::array();
    for (const char* network : offeredNetworks) {
        const bool isLinked =
            world.db.Has("SELECT 1 FROM social_links WHERE network = ? AND player = ?", network, call.player);
        networks.push_back({{"id", network}, {"name", network}, {"isLinked", isLinked}});
    }
    return {200, "application/vnd.vantrel.players.social-list.v2+json", {{"networks", networks}}};
}

static Answer PutSocialLink(World& world, const Call& call) {
    // The & belongs to network alone; account is a string of its own, as AccountIn returns a
    // value.
    const std::string &network = call.parts.at("network"), account = AccountIn(call);
    if (std::ranges::find(offeredNetworks, network) == std::end(offeredNetworks)) throw Refusal{404, "no such network"};
    // An account without an owner counts as the caller's own, so only a different player's link is
    // refused.
    if (OwnerOf(world, network, account).value_or(call.player) != call.player)
        throw Refusal{409, "the account belongs to another player"};
    // A player has one account in each network, so linking B drops his A. It also clears the row
    // when he links the same account again, which the INSERT would otherwise fail on.
    world.db.Run("DELETE FROM social_links WHERE network = ? AND player = ?", network, call.player);
    world.db.Run("INSERT INTO social_links VALUES (?, ?, ?)", network, account, call.player);
    return {200, "application/vnd.vantrel.players.social-link.v2+json", Json::object()};
}

static Answer DeleteSocialLink(World& world, const Call& call) {
    // Run's result of zero means that there was no link to remove.
    if (!world.db.Run("DELETE FROM social_links WHERE network = ? AND player = ?", call.parts.at("network"),
                      call.player))
        throw Refusal{404, "not linked"};
    return {204};
}

// The key gives an account one owner. That a player has only one account in a network is kept by
// PutSocialLink, not by the table. GetPlayer sends the entry in playerLinks with {me} filled in.
extern const ServerFeature socialLinksFeature = {
    .name = "social links",
    .tables = {R"(CREATE TABLE social_links (
        network TEXT NOT NULL,
        account TEXT NOT NULL,
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        PRIMARY KEY (network, account)))"},
    .routes =
        {
            {"GET /players/{me}/social-links", &GetSocialLinks},
            {"PUT /players/{me}/social-link/{network}", &PutSocialLink},
            {"DELETE /players/{me}/social-link/{network}", &DeleteSocialLink},
        },
    .playerLinks = {{"social-networks", "/players/{me}/social-links"}},
};
