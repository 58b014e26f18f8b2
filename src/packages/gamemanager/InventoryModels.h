#pragma once
// The inventory's documents on the game server, and what the device remembers of them.
#include "Responses.h"
#include "packages/Datastores/DataStoreManager.h"
#include "packages/InventoryRuntime/InventoryState.h"
#include "packages/InventoryRuntime/ItemDefinition.h"

struct AccumulationModel {
    int rate = 0;
    void Describe(Fields& fields) { fields("rate", rate); }
};

struct InventoryDefinitionModel {
    static constexpr auto ContentType = "application/vnd.vantrel.inventory.definitions.v1+json";
    struct Item {
        int initial = 0;
        std::string itemId;
        std::optional<int> minValue, maxValue;
        Json componentView;
        std::optional<AccumulationModel> accumulation;
        void Describe(Fields& fields);
    };
    std::vector<Item> items;

    CatalogState ToCatalog() const;
    void Describe(Fields& fields) { fields("items", items).Required(); }
};

struct InventoryVersionModel {
    static constexpr auto ContentType = "application/vnd.vantrel.inventory.version.v1+json";
    int version = 0;
    void Describe(Fields& fields) { fields("version", version).Required(); }
};

// The server's copy, and also the body of a patch.
struct InventoryModel {
    static constexpr auto ContentType = "application/vnd.vantrel.inventory.v1+json";
    struct Item {
        std::string itemId;
        int quantity = 0;
        std::optional<std::uint64_t> accumulationTimerStart;
        void Describe(Fields& fields);
    };
    int version = 0;
    std::vector<Item> items;

    // Leaves out the items that the catalogue doesn't know.
    static InventoryModel Of(const InventoryState& state, const CatalogState& catalog, int version);
    std::vector<ItemInstance> ToInstances() const;
    bool HasDuplicates() const;
    void Describe(Fields& fields);
};

// The server's copy as a change of account asks for it.
struct RemoteInventoryState : IRemoteState {
    BaseResponse Response;
    std::optional<InventoryModel> Inventory;

    bool WasNon404Error() const override { return Response.WasError && Response.StatusCode != 404; }
    bool IsNullData() const override { return !Inventory; }
};

// The version on which this device and the server last agreed.
struct InventoryData : DataStoreBase {
    static constexpr auto fullName = "Vantrel.GameManager.PersistentData.InventoryData";
    std::int64_t InventoryVersion = 0;
    DateTime LastSyncTime;
    bool HasBeenFetched = false;
    std::string PlayerID;  // whose version it is: a kill during a change of account must not hand it to the next one

    void Describe(Fields& fields) override;
};
