// The catalogue, and each player's items under a version.  The amounts are taken on trust.
#include "server/World.h"

// Hands out the catalogue in the answer's form and stores item amounts per player, guarded by a
// version that rises by one with each accepted patch. The definitions answer links to the version
// and items routes. PatchInventory compares the version, checks and writes item by item, stores
// the new version, and answers through GetInventory, so that the client sees what is stored.
static constexpr auto catalogPath = "inventory-catalog.json";  // a link to the catalogue that ships with the game

namespace {
// The timer may be left out. As PatchInventory replaces the whole row, an item sent without its
// timer does not keep the earlier one.
struct PatchedItem {
    std::string itemId;
    int quantity = 0;
    std::optional<std::int64_t> accumulationTimerStart;
    void Describe(Fields& fields) {
        fields("itemId", itemId).Required();
        fields("quantity", quantity).Required();
        fields("accumulationTimerStart", accumulationTimerStart);
    }
};
}

// From the form of the game's files to that of the answer.
static Json CatalogItems(const Json& catalog) {
    // Accumulation is not in this map, since it carries a Rate and is handled apart below. A
    // module of another type makes at() throw, so a new type needs an entry here.
    static const std::map<std::string, std::string> membersByModule = {
        {"Min", "minValue"}, {"Max", "maxValue"}, {"ComponentView", "componentView"}};
    Json items = Json::array();
    for (const Json& definition : catalog.at("DefinitionList")) {
        Json item = {{"initial", definition.at("InitialAllocation")}, {"itemId", definition.at("ID")}};
        // For example, a Max module with the Value 50 becomes "maxValue": 50, and an Accumulation
        // module with the Rate 2 becomes an "accumulation" object whose "rate" is 2.
        for (const Json& module : definition.at("Modules"))
            if (module.at("Type") == "Accumulation")
                item["accumulation"] = {{"rate", module.at("Rate")}};
            else
                item[membersByModule.at(module.at("Type"))] = module.at("Value");
        items.push_back(std::move(item));
    }
    return items;
}

static Json CatalogItems(World& world) {
    const ServerContent::File* file = world.content.Find(catalogPath);
    if (!file) throw Refusal{404, "no catalogue"};
    return CatalogItems(file->json);
}

// A player without a row has version 0, so his first patch must bring version 1.
static int InventoryVersionOf(World& world, const std::string& player) {
    return world.db.Value<int>("SELECT version FROM inventories WHERE player = ?", player).value_or(0);
}

static Answer GetInventoryDefinitions(World& world, const Call& call) {
    const std::string base = "/inventory/" + call.player;
    Json links = World::Links({{"items", base + "/items"}, {"version", base + "/version"}});
    return {200,
            "application/vnd.vantrel.inventory.definitions.v1+json",
            {{"items", CatalogItems(world)}, {"links", links}}};
}

static Answer GetInventoryVersion(World& world, const Call& call) {
    return {200,
            "application/vnd.vantrel.inventory.version.v1+json",
            {{"version", InventoryVersionOf(world, call.player)}}};
}

static Answer GetInventory(World& world, const Call& call) {
    Json items = world.db.Rows(R"(SELECT item AS itemId, quantity, timer_start AS accumulationTimerStart
                                  FROM inventory_items WHERE player = ? ORDER BY item)",
                               call.player);
    return {200,
            "application/vnd.vantrel.inventory.v1+json",
            {{"version", InventoryVersionOf(world, call.player)}, {"items", items}}};
}

// Items that the patch leaves out stay as they are.
static Answer PatchInventory(World& world, const Call& call) {
    const int version = call.Member<int>("version");
    // With version 4 stored only 5 is accepted. A client that still builds on 3 sends 4 and gets
    // the 409, so it cannot overwrite what it has not seen.
    if (version != InventoryVersionOf(world, call.player) + 1) throw Refusal{409, "the inventory has changed"};
    // Read once for all items, and before the first write, so a missing catalogue refuses the
    // patch while nothing has changed.
    const Json catalog = CatalogItems(world);
    for (const PatchedItem& item : call.Member<std::vector<PatchedItem>>("items"))
        if (std::ranges::any_of(catalog, [&](const Json& known) { return known["itemId"] == item.itemId; }))
            world.db.Run("INSERT OR REPLACE INTO inventory_items VALUES (?, ?, ?, ?)", call.player, item.itemId,
                         item.quantity, item.accumulationTimerStart);
        else
            throw Refusal{422, "an item is not in the catalogue"};
    world.db.Run("INSERT OR REPLACE INTO inventories VALUES (?, ?)", call.player, version);
    return GetInventory(world, call);
}

// The content entry converts the catalogue only for the exceptions that a missing member or an
// unknown module type raises; the result is dropped.
extern const ServerFeature inventoryFeature = {
    .name = "inventory",
    .tables = {R"(CREATE TABLE inventories (
                   player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE,
                   version INTEGER NOT NULL))",
               R"(CREATE TABLE inventory_items (
                   player TEXT REFERENCES players ON DELETE CASCADE,
                   item TEXT,
                   quantity INTEGER NOT NULL,
                   timer_start INTEGER,
                   PRIMARY KEY (player, item)))"},
    .routes = {{"GET /inventory/{me}/definitions", &GetInventoryDefinitions},
               {"GET /inventory/{me}/version", &GetInventoryVersion},
               {"GET /inventory/{me}/items", &GetInventory},
               {"PATCH /inventory/{me}/items", &PatchInventory}},
    .playerLinks = {{"inventory", "/inventory/{me}/definitions"}},
    .content = {{catalogPath, [](const Json& json) { CatalogItems(json); }}},
};
