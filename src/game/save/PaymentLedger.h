#pragma once
#include "PlayerInventory.h"
#include "PlayerStateController.h"
#include "game/save/models/economy/PaymentsModel.h"
#include "packages/gamemanager/GMInventoryProvider.h"

// Has each receipt paid on one of the player's devices only, also if two of them pay at the same moment or offline.
//
// The server takes a save only from a device that has merged the latest one.  So each payment is noted in the save, and
// the first one that gets there counts.  A device that finds another's payment there takes its own back.  It still can,
// as its inventory is sent only once the server's save has all of its payments.  While that takes no save, its coins
// wait a minute and no longer: the store has been told that they were delivered.
class PaymentLedger : public Tracked {
public:
    PaymentLedger(GameDataModelProvider& models, PlayerStateController& saves, PlayerInventory& inventory,
                  GMInventoryProvider& provider);

private:
    bool IsSettled(const PendingTransaction& payment);
    bool HasWaitedForSave();
    Task<> SendAfterWait();
    void SendPayments();
    void CompareWithSave();
    bool NoteForAll(const SentPatch& copy);
    Task<std::optional<std::vector<SentPatch>>> FetchNotes();
    void OnServerHolds(const SaveDictionary& save);

    GameDataModelProvider& models;
    PlayerStateController& saves;
    GMInventoryProvider& provider;
    PaymentsModel atServer;
    std::optional<double> waitsSince;  // for the server to take a save
};
