#include "server/World.h"

// What a dollar is worth elsewhere.  The rates are fixed, and always of today.
static Answer GetExchangeRates(World& world, const Call&) {
    const ServerContent::File* file = world.content.Find("exchange-rates.json");
    if (!file) throw Refusal{404, "there is no exchange-rates.json"};
    Json rates = file->json;
    rates["timestamp"] = world.Now().ToEpochSeconds();
    return {200, "application/json", rates};
}

extern const ServerFeature exchangeRatesFeature = {
    .name = "exchange-rates",
    .routes = {{"GET /latest.json", &GetExchangeRates, Access::Anyone}},
};
