// The prize draws of events: who has entered, and with how many tickets.
#include "Giveaways.h"

// Keeps one entry per player and draw, and answers for its tickets. OpenGiveaway must have made
// the draw's row before EnterGiveaway accepts anyone; reading or setting tickets then needs the
// entry that EnterGiveaway made. Refusals that the game tells apart travel as these client codes
// through RefuseEntry, the others are thrown as Refusal. The codes count up from 2001, so a new
// one belongs at the end.
enum GiveawayClientCode { HasEnteredBefore = 2001, IsNoEmail, IsTakenEmail };  // the game knows these numbers

Json OpenGiveaway(World& world, const std::string& id) {
    world.db.Run("INSERT OR IGNORE INTO giveaways VALUES (?)", id);
    return World::Links({{"giveaway", fmt::format("/giveaways/{}/registrations", id)}});
}

static Answer RefuseEntry(GiveawayClientCode code, const char* detail) {
    const Json error = {{"clientCode", int(code)}, {"detail", detail}, {"status", 422}};
    return {422, "application/json", {{"errors", Json::array({error})}}};
}

static bool LooksLikeEmail(const std::string& email) {
    const std::size_t at = email.find('@');
    return at != 0 && at != email.npos && email.find('.', at) != email.npos && email.size() < 255;
}

static Answer EnterGiveaway(World& world, const Call& call) {
    const std::string &draw = call.parts.at("draw"), email = call.Member("email");
    if (!world.db.Has("SELECT 1 FROM giveaways WHERE id = ?", draw)) throw Refusal{404, "no such draw"};
    // Comes before the checks of the address, so a second try gets 2001 whatever address it
    // brings.
    if (world.db.Has("SELECT 1 FROM giveaway_entries WHERE draw = ? AND player = ?", draw, call.player))
        return RefuseEntry(HasEnteredBefore, "the player has entered before");
    if (!LooksLikeEmail(email)) return RefuseEntry(IsNoEmail, "this is no e-mail address");
    if (world.db.Has("SELECT 1 FROM giveaway_entries WHERE draw = ? AND lower(email) = lower(?)", draw, email))
        return RefuseEntry(IsTakenEmail, "somebody else has entered with this address");
    world.db.Run("INSERT INTO giveaway_entries VALUES (?, ?, ?, ?, ?, 0)", draw, call.player, call.Member("name"),
                 email, call.Member<bool>("marketingUsageConsent", false));
    return {204};
}

static Answer GetGiveawayEntry(World& world, const Call& call) {
    auto tickets = world.db.Value<int>("SELECT tickets FROM giveaway_entries WHERE draw = ? AND player = ?",
                                       call.parts.at("draw"), call.player);
    if (!tickets) throw Refusal{404, "the player has not entered"};
    return {200, "application/vnd.vantrel.giveaways.registration.v1+json", {{"tickets", *tickets}}};
}

static Answer SetGiveawayTickets(World& world, const Call& call) {
    const int tickets = std::clamp(call.Member<int>("tickets"), 0, 1'000'000);
    // Sets the number and does not add to it. Run gives the count of changed rows, and 0 means
    // that there is no entry.
    if (world.db.Run("UPDATE giveaway_entries SET tickets = ? WHERE draw = ? AND player = ?", tickets,
                     call.parts.at("draw"), call.player)
        == 0)
        throw Refusal{404, "the player has not entered"};
    return {204};
}

extern const ServerFeature giveawaysFeature = {
    .name = "giveaways",
    .tables = {"CREATE TABLE giveaways (id TEXT PRIMARY KEY)",
               R"(CREATE TABLE giveaway_entries (
        draw TEXT REFERENCES giveaways ON DELETE CASCADE,
        player TEXT REFERENCES players ON DELETE CASCADE,
        name TEXT, email TEXT, marketing INTEGER, tickets INTEGER,
        PRIMARY KEY (draw, player)))"},
    .routes = {{"GET /giveaways/{draw}/registrations", &GetGiveawayEntry},
               {"POST /giveaways/{draw}/registrations", &EnterGiveaway},
               {"POST /giveaways/{draw}/tickets", &SetGiveawayTickets}},
};
