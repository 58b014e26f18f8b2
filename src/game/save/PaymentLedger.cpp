#include "PaymentLedger.h"

#include "game/save/document/SerializationService.h"

PaymentLedger::PaymentLedger(GameDataModelProvider& models, PlayerStateController& saves, PlayerInventory& inventory,
                             GMInventoryProvider& provider)
    : models(models),
      saves(saves),
      provider(provider) {
    inventory.isInSharedRecord = [&models](const std::string& receipt) {
        return models.Get<PaymentsModel>()->Payments.contains(receipt);
    };
    inventory.OnReceiptPaid.Add(this, &PaymentLedger::CompareWithSave);
    provider.isSettled = [this](const PendingTransaction& payment) { return IsSettled(payment); };
    provider.noteForAll = [this](const SentPatch& copy) { return NoteForAll(copy); };
    provider.noteOwnPatch = [this](const SentPatch& patch) { NoteOwnPatch(patch); };
    provider.fetchNotes = [this] { return FetchNotes(); };
    provider.Items.InventoryLoaded.Add(this, &PaymentLedger::CompareWithSave);
    models.OnNewDataModelsSet.Add(this, &PaymentLedger::CompareWithSave);
    saves.OnServerHolds.Add(this, &PaymentLedger::OnServerHolds);
}

// If the server takes no save in this run, coins must not wait for it.
bool PaymentLedger::IsSettled(const PendingTransaction& payment) const {
    return payment.Receipt.empty() || atServer.Has(payment.Receipt, payment.PaymentId) || saves.IsUploadBlocked();
}

// The game may have been killed before a payment came into the save.
void PaymentLedger::CompareWithSave() {
    if (!saves.AreModelsThisPlayers() || !provider.Items.IsReady()) return;
    PaymentsModel& record = *models.Get<PaymentsModel>();
    bool isAnyNew = false;
    for (const PendingTransaction& payment : provider.Items.GetInventoryState().Transactions)
        if (!payment.Receipt.empty()) isAnyNew |= record.Add(payment.Receipt, payment.PaymentId);
    if (isAnyNew) saves.RequestSave({});  // to the server, too
    provider.Withdraw([&](const PendingTransaction& payment) {
        return record.Payments.contains(payment.Receipt) && !record.Has(payment.Receipt, payment.PaymentId);
    });
}

bool PaymentLedger::NoteForAll(const SentPatch& copy) {
    if (atServer.HasCopy(copy) || saves.IsUploadBlocked()) return true;
    if (!saves.AreModelsThisPlayers()) return false;
    models.Get<PaymentsModel>()->AddCopy(copy);
    saves.RequestSave({.immediate = true});  // to the server, too
    return false;
}

// Only for who has several devices: the first of them that goes on from another's copy notes that.
void PaymentLedger::NoteOwnPatch(const SentPatch& patch) {
    if (!saves.AreModelsThisPlayers()) return;
    PaymentsModel& record = *models.Get<PaymentsModel>();
    if (record.Copies.empty()) return;
    record.AddPatch(patch);
    saves.RequestSave({.immediate = true});
}

Task<std::optional<GMInventoryProvider::Notes>> PaymentLedger::FetchNotes() {
    const std::optional<SaveDictionary> save = co_await saves.FetchServersSave();
    if (!save) co_return std::nullopt;
    const PaymentsModel noted = SerializationService::ReadModel<PaymentsModel>(*save).value_or(PaymentsModel());
    co_return GMInventoryProvider::Notes{.copies = noted.Copies, .patches = noted.Patches};
}

void PaymentLedger::OnServerHolds(const SaveDictionary& save) {
    atServer = SerializationService::ReadModel<PaymentsModel>(save).value_or(PaymentsModel());
    if (provider.Items.IsReady() && !provider.Items.GetInventoryState().Transactions.empty()) provider.SendChanges();
}
