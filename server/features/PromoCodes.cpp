// The promo codes of content/promo-codes.json, which each player may claim once.
#include "server/World.h"

static constexpr auto promoCodesPath = "promo-codes.json";

namespace {
// A code is good from startTime on and until just before endTime; without endTime it doesn't run
// out.
struct PromoCodeEntry {
    DateTime startTime;
    std::optional<DateTime> endTime;
    std::optional<int> uses;  // by all players together; none: without limit
    Json payload;
    void Describe(Fields& fields) {
        fields("startTime", startTime).Required();
        fields("endTime", endTime);
        fields("uses", uses);
        fields("payload", payload);
    }
};
using PromoCodeEntries = std::map<std::string, PromoCodeEntry>;

// The last two count on from 1003, so PromoEarly is 1004 and PromoExpired 1005. The numbers go to
// the game in both answers, so a new name in between would shift what it is told.
enum PromoClientCode { PromoClaimable = 0, PromoClaimed = 1001, PromoUsedUp = 1003, PromoEarly, PromoExpired };
}

// Reads the file at each call. A missing file is the same as an empty one: every code gets 404.
// The entry is returned by value, as the map ends with this function.
static PromoCodeEntry FindPromoCode(World& world, const Call& call) {
    PromoCodeEntries entries;
    if (const ServerContent::File* file = world.content.Find(promoCodesPath)) FromJson(file->json, entries);
    auto found = entries.find(call.parts.at("code"));
    if (found == entries.end()) throw Refusal{404, "no such promo code"};
    return found->second;
}

// The order decides what a player is told when several reasons hold: who has claimed the code
// hears that, even if it has since expired or been used up.
static int ClaimableStatus(World& world, const Call& call, const PromoCodeEntry& entry) {
    const std::string& code = call.parts.at("code");
    if (world.db.Has("SELECT 1 FROM promo_claims WHERE code = ? AND player = ?", code, call.player))
        return PromoClaimed;
    if (world.Now() < entry.startTime) return PromoEarly;
    if (entry.endTime && world.Now() >= *entry.endTime) return PromoExpired;
    // COUNT(*) yields a row even when there are no claims, so there is a value to dereference.
    const int claims = *world.db.Value<int>("SELECT COUNT(*) FROM promo_claims WHERE code = ?", code);
    // With 3 uses, 2 claims leave the code claimable and 3 use it up.
    return entry.uses && claims >= *entry.uses ? PromoUsedUp : PromoClaimable;
}

static Answer GetPromoCode(World& world, const Call& call) {
    const PromoCodeEntry entry = FindPromoCode(world, call);
    Json code = ToJson(entry);
    // The answer tells the player whether he can claim, but not the limit.
    code.erase("uses");
    return {200,
            "application/vnd.vantrel.promo-codes.promo-code.v1+json",
            {{"claimable", {{"claimableStatus", ClaimableStatus(world, call, entry)}}}, {"promoCode", code}}};
}

static Answer ClaimPromoCode(World& world, const Call& call) {
    // Applies the same test as GetPromoCode, so both agree on the status. The failure is returned
    // and not thrown as a Refusal, because it carries the clientCode.
    if (int status = ClaimableStatus(world, call, FindPromoCode(world, call)); status != PromoClaimable) {
        Json error = {{"clientCode", status}, {"detail", "the code can't be claimed"}, {"status", 422}};
        return {422, "application/json", {{"errors", Json::array({error})}}};
    }
    // Only the claim is recorded here; the payload went out with GetPromoCode. The primary key
    // keeps a player to one claim for each code.
    world.db.Run("INSERT INTO promo_claims VALUES (?, ?)", call.parts.at("code"), call.player);
    return {204};
}

extern const ServerFeature promoCodesFeature = {
    .name = "promo codes",
    .tables = {R"(CREATE TABLE promo_claims (
        code TEXT,
        player TEXT REFERENCES players ON DELETE CASCADE,
        PRIMARY KEY (code, player)))"},
    .routes = {{"GET /promo-codes/code-id/{code}", &GetPromoCode},
               {"PUT /promo-codes/code-id/{code}/claim", &ClaimPromoCode}},
    .content = {{promoCodesPath, &ReadsAs<PromoCodeEntries>}},
};
