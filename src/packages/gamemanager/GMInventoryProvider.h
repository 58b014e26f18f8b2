#pragma once
#include "InventoryRoutes.h"
#include "base/Semaphore.h"
#include "packages/InventoryRuntime/InventoryRules.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/InventoryRuntime/OfflineInventoryProvider.h"

struct InventoryContent {  // what the game tells the inventory about its items
    OfflineInventoryProvider::DefaultCatalog defaultCatalog = [] { return std::nullopt; };
    std::set<std::string> timeLimitedItems;
};

// Keeps the player's files, and the server's copy in step with them.  A change is written at once, and sent 300 ms
// later in one patch with whatever has followed it.  A transaction stays pending until the server is known to have it,
// and every answer is applied to the state as it is then, so nothing is lost or counted twice meanwhile.
class GMInventoryProvider : public OfflineInventoryProvider {
public:
    GMInventoryProvider(const std::string& playerId, UnencryptedFileSystem fileSystem, InventoryContent content,
                        InventoryRoutes& routes, DataStoreManager& stores);

    ItemManager Items{*this};
    // Whether no other device can make this payment any more.  Nothing is sent before that holds for all of them, so
    // that one can still be withdrawn.  Whoever sets this calls SendChanges when the answer changes.
    std::function<bool(const PendingTransaction&)> isSettled = [](auto&) { return true; };
    // A patch without an answer is known by the copy that it has made, until another device changes that.  So whoever
    // changes another's copy notes it first where all of the player's devices can read it.  False: they can't yet.
    std::function<bool(const SentPatch& copy)> noteForAll = [](auto&) { return true; };
    std::function<Task<std::optional<std::vector<SentPatch>>>()> fetchNotes;  // nothing: the call has failed
    std::function<std::string()> deviceId = [] { return "this device"; };     // another one for a copy of its files
    void SendChanges();
    void Withdraw(const std::function<bool(const PendingTransaction&)>& isPaidElsewhere);

    std::function<DateTime()> gameTime = DateTime::UtcNow;  // by which time-limited items end

    bool performMerge = true;  // false leaves the server's copy alone, as during the check before a relink

    Task<> RefreshCatalog() override;
    Task<> RefreshInventory() override;
    bool SaveInventory(const InventoryState& newState) override;
    Task<> WaitForPendingTransactionsCompleteAsync() override;
    void UpdatePlayerId(const std::string& id) override;
    void NoteTime(PendingTransaction& transaction) const override;

    Task<> ConfirmUnansweredPatch();  // for when the connection is back
    Task<> OverwriteServerCopy();     // with the local amounts, whatever it holds
    // The clock has moved by so many seconds: time-limited items that were won by it last as long as they would have.
    void MoveEnds(std::int64_t seconds, std::int64_t now);
    std::optional<std::int64_t> AgreedVersion() const;
    void ForgetAgreedVersion();

private:
    using Generation = int;  // grows when the player changes; the answers to earlier calls are then dropped

    InventoryState NewInventory() override;
    bool MayCall(Generation began) {
        return began == generation && performMerge && !IsUnavailable() && routes.CanCall();
    }
    bool HasUnansweredPatch() const;
    Task<bool> IsLocalVersionOutdated();
    Task<bool> FetchAndMerge(Generation began, bool isPatchRefused = false);
    Task<std::optional<bool>> HasLastPatchArrived(SentPatch copy);
    Task<bool> KeepOwnAmounts(Generation began, InventoryModel olderCopy);
    SentPatch Fetched(const InventoryModel& copy) const;
    bool Agree(InventoryState state, int version);
    InventoryRules Rules() const { return {Items.GetCatalogState(), deviceTime(), timeLimitedItems}; }

    Task<> ProcessQueue();
    Task<> UpdateInventory();
    bool IsAtServer(const InventoryState& state) const;
    Task<> SendPatch(Generation began);
    Task<bool> SendAsNextVersion(Generation began, std::vector<ItemInstance> items);

    InventoryRoutes& routes;
    DataStoreManager& stores;
    std::set<std::string> timeLimitedItems;
    Semaphore talkingToServer;  // a load and a patch take turns
    Semaphore fetchingCatalog;  // either begins with it
    Generation generation = 0;
    bool isQueued = false, queueIsBeingProcessed = false;
};
