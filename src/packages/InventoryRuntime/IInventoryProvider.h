#pragma once
#include "InventoryState.h"
#include "ItemDefinition.h"

// The storage behind an ItemManager.  Loading never waits and never fails, so no transaction can fall between a load
// and the use of its result.  What may wait, such as asking a server, is done by the Refresh before it.
class IInventoryProvider : public Tracked {
public:
    virtual Task<> RefreshCatalog() { co_return; }
    virtual Task<> RefreshInventory() { co_return; }
    virtual CatalogState LoadCatalog() = 0;
    virtual InventoryState LoadInventory() = 0;
    virtual bool SaveInventory(const InventoryState& newState) = 0;  // true: it is on the disk
    virtual void RepeatFailedSave() {}                               // the disk may have room by now
    virtual Task<> WaitForPendingTransactionsCompleteAsync() { co_return; }
    virtual void UpdatePlayerId(const std::string& id) = 0;
    virtual void NoteTime(PendingTransaction&) const {}  // if it has items that last for a time

    std::function<DateTime()> deviceTime = DateTime::UtcNow;  // by which items accumulate
};
