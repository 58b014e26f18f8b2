#pragma once
#include "PlayerInventory.h"
#include "PlayerStateController.h"
#include "game/save/models/economy/PaymentsModel.h"
#include "packages/gamemanager/GMInventoryProvider.h"

// Has each receipt paid on one of the player's devices only, also if two of them pay at the same moment or offline.
//
// The server takes a save only from a device that has merged the latest one.  So each payment is noted in the save, and
// the first one that gets there counts.  A device that finds another's payment there takes its own back.  It still can,
// as its inventory is sent only once the server's save has all of its payments.
class PaymentLedger : public Tracked {
public:
    PaymentLedger(GameDataModelProvider& models, PlayerStateController& saves, PlayerInventory& inventory,
                  GMInventoryProvider& provider);

private:
    bool IsSettled(const PendingTransaction& payment) const;
    void CompareWithSave();
    bool NoteForAll(const SentPatch& copy);
    void NoteOwnPatch(const SentPatch& patch);
    Task<std::optional<GMInventoryProvider::Notes>> FetchNotes();
    void OnServerHolds(const SaveDictionary& save);

    GameDataModelProvider& models;
    PlayerStateController& saves;
    GMInventoryProvider& provider;
    PaymentsModel atServer;
};
