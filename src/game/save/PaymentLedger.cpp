/*
 * Decides when a payment may leave this device, and takes back one that another device has paid
 * first. The constructor hooks it into the inventory, the provider and the save controller. From
 * there CompareWithSave notes pending payments in the save's PaymentsModel, while OnServerHolds
 * keeps the server's version of that model in atServer. IsSettled and NoteForAll answer the
 * provider from atServer, or let the payment go once the wait they share in waitsSince is over.
 */
#include "PaymentLedger.h"

#include "game/save/document/SerializationService.h"

static constexpr double longestWait = 60;  // in seconds

PaymentLedger::PaymentLedger(GameDataModelProvider& models, PlayerStateController& saves, PlayerInventory& inventory,
                             GMInventoryProvider& provider)
    : models(models),
      saves(saves),
      provider(provider) {
    // The callbacks set here hold the models, the saves and this ledger without owning them, so
    // these must last for as long as the inventory and the provider may call.
    inventory.isInSharedRecord = [&models](const std::string& receipt) {
        return models.Get<PaymentsModel>()->Payments.contains(receipt);
    };
    inventory.OnReceiptPaid.Add(this, &PaymentLedger::CompareWithSave);
    provider.isSettled = [this](const PendingTransaction& payment) { return IsSettled(payment); };
    provider.noteForAll = [this](const SentPatch& copy) { return NoteForAll(copy); };
    provider.fetchNotes = [this] { return FetchNotes(); };
    provider.deviceId = [&saves] { return saves.FolderId(); };
    provider.Items.InventoryLoaded.Add(this, &PaymentLedger::CompareWithSave);
    models.OnNewDataModelsSet.Add(this, &PaymentLedger::CompareWithSave);
    saves.OnBegunAnew.Add(this, [&inventory] { inventory.ForgetReceipts(); });
    saves.OnServerHolds.Add(this, &PaymentLedger::OnServerHolds);
}

bool PaymentLedger::IsSettled(const PendingTransaction& payment) {
    // HasWaitedForSave comes last because asking it starts the clock, which should run only for a
    // payment with a receipt that the server's save lacks.
    return payment.Receipt.empty() || atServer.Has(payment.Receipt, payment.PaymentId) || HasWaitedForSave();
}

bool PaymentLedger::HasWaitedForSave() {
    if (saves.IsUploadBlocked()) return true;  // for the rest of this run
    const double now = MainLoop::Current().realTime;
    // The first question starts the wait and schedules one sending for its end. Asked first at
    // second 100, this answers false until second 160 and true from then on, unless OnServerHolds
    // resets the wait.
    if (!waitsSince) {
        waitsSince = now;
        (void)SendAfterWait();
    }
    return now - *waitsSince >= longestWait;
}

Task<> PaymentLedger::SendAfterWait() {
    // The ledger may be destroyed during the wait; the Ref is then empty and nothing is sent.
    Ref<PaymentLedger> self = this;
    co_await RealSeconds(longestWait);
    if (self) SendPayments();
}

void PaymentLedger::SendPayments() {
    if (provider.Items.IsReady() && !provider.Items.GetInventoryState().Transactions.empty()) provider.SendChanges();
}

// The game may have been killed before a payment came into the save.
void PaymentLedger::CompareWithSave() {
    if (!saves.AreModelsThisPlayers() || !provider.Items.IsReady()) return;
    PaymentsModel& record = *models.Get<PaymentsModel>();
    bool isAnyNew = false;
    for (const PendingTransaction& payment : provider.Items.GetInventoryState().Transactions)
        if (!payment.Receipt.empty()) isAnyNew |= record.Add(payment.Receipt, payment.PaymentId);
    if (isAnyNew) saves.RequestSave({});  // to the server, too
    // A receipt that the record holds under a different payment ID was paid by another device. If
    // the record has "reward:12" with one ID and ours is pending with another, ours is withdrawn.
    provider.Withdraw([&](const PendingTransaction& payment) {
        return record.Payments.contains(payment.Receipt) && !record.Has(payment.Receipt, payment.PaymentId);
    });
}

// The wait may have begun with an earlier copy, so this one is noted even if it waits no longer.
bool PaymentLedger::NoteForAll(const SentPatch& copy) {
    if (atServer.HasCopy(copy)) return true;
    if (!saves.AreModelsThisPlayers()) return false;
    models.Get<PaymentsModel>()->AddCopy(copy);
    saves.RequestSave({.immediate = true});  // to the server, too
    return HasWaitedForSave();
}

Task<std::optional<std::vector<SentPatch>>> PaymentLedger::FetchNotes() {
    const std::optional<SaveDictionary> save = co_await saves.FetchServersSave();
    // An empty result means that the server's save could not be had, which differs from a save
    // without a readable PaymentsModel: that one yields the list of a default model.
    if (!save) co_return std::nullopt;
    co_return SerializationService::ReadModel<PaymentsModel>(*save).value_or(PaymentsModel()).Copies;
}

void PaymentLedger::OnServerHolds(const SaveDictionary& save) {
    const Json before = ToJson(atServer);
    atServer = SerializationService::ReadModel<PaymentsModel>(save).value_or(PaymentsModel());
    if (ToJson(atServer) != before) waitsSince.reset();  // or each look at the server's save would begin the wait anew
    SendPayments();
}
