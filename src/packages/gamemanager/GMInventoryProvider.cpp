#include "GMInventoryProvider.h"

static constexpr double queueBatchingDelay = 0.3;

GMInventoryProvider::GMInventoryProvider(const std::string& playerId, UnencryptedFileSystem fileSystem,
                                         InventoryContent content, InventoryRoutes& routes, DataStoreManager& stores)
    : OfflineInventoryProvider(playerId, std::move(fileSystem), std::move(content.defaultCatalog)),
      routes(routes),
      stores(stores),
      timeLimitedItems(std::move(content.timeLimitedItems)) {}

void GMInventoryProvider::UpdatePlayerId(const std::string& id) {
    ++generation;
    OfflineInventoryProvider::UpdatePlayerId(id);
}

void GMInventoryProvider::NoteTime(PendingTransaction& transaction) const {
    for (const auto& [item, quantity] : transaction.giveTable)
        if (timeLimitedItems.contains(item)) transaction.At = gameTime().ToEpochSeconds();
}

// ---- The agreed version ----

std::optional<std::int64_t> GMInventoryProvider::AgreedVersion() const {
    Ref<InventoryData> data = stores.Get<InventoryData>();
    return data->HasBeenFetched && data->PlayerID == PlayerId() ? std::optional(data->InventoryVersion) : std::nullopt;
}

void GMInventoryProvider::ForgetAgreedVersion() {
    if (!std::exchange(stores.Get<InventoryData>()->HasBeenFetched, false)) return;
    stores.Commit<InventoryData>();
    stores.Finish();  // before a file is written that does not stand on that version
}

// The file comes first: with a newer version than its amounts stand on, the next patch would erase others' changes.
bool GMInventoryProvider::Agree(InventoryState state, int version) {
    const bool isSaved = SaveLocalInventory(state);
    if (isSaved) {
        Ref<InventoryData> data = stores.Get<InventoryData>();
        data->InventoryVersion = version;
        data->LastSyncTime = deviceTime();
        data->HasBeenFetched = true;
        data->PlayerID = PlayerId();
        stores.Commit(data);
    }
    Items.SetInventoryState(std::move(state));
    return isSaved;
}

// A known player has had the initial amounts before, so they only stand in until the server's copy is fetched.
InventoryState GMInventoryProvider::NewInventory() {
    InventoryState state;
    if (PlayerId().empty()) return state;
    ForgetAgreedVersion();
    InventoryRules{LoadCatalog(), deviceTime()}.ValidateAndFixState(state);
    state.Transactions.clear();
    return state;
}

// ---- Time-limited items ----

// The agreed end stands by the server's time; only what was added to it here went by the clock as it was.
static std::int64_t MovedEnd(std::int64_t end, std::int64_t agreed, std::int64_t seconds, std::int64_t now) {
    const std::int64_t formerNow = now - seconds;
    const bool isOfRightClock = formerNow > now && end - now < formerNow - end;  // from before it was put ahead
    if (end == agreed || isOfRightClock) return end;
    const bool wasExtended = agreed > formerNow;  // while it still ran
    return wasExtended ? std::max(agreed, now) + end - agreed : std::max(agreed, end + seconds);
}

void GMInventoryProvider::MoveEnds(std::int64_t seconds, std::int64_t now) {
    const std::vector<ItemInstance> agreed = Items.GetInventoryState().LastPatch.value_or(SentPatch()).Items;
    auto transaction = Items.NewTransaction();
    for (const std::string& id : timeLimitedItems) {
        const auto known = std::ranges::find(agreed, id, &ItemInstance::DefinitionID);
        const int end = Items.GetQuantity(id);
        const std::int64_t moved = MovedEnd(end, known == agreed.end() ? 0 : known->RawQuantity, seconds, now);
        if (moved > end) transaction.Give(id, ClampToInt(moved - end));
        if (moved < end) transaction.Take(id, ClampToInt(end - moved));
    }
    (void)transaction.TryPerform();
}

// ---- Fetching ----

Task<> GMInventoryProvider::RefreshCatalog() {
    const Generation began = generation;
    auto catalog = co_await routes.RefreshCatalog();
    if (catalog && began == generation) SaveCatalog(*catalog);
}

Task<> GMInventoryProvider::RefreshInventory() {
    const Generation began = generation;
    if (!MayCall(began)) co_return;
    if (!Items.IsReady()) Items.LoadStoredData();
    Semaphore::Slot turn = co_await talkingToServer.Acquire();
    if (co_await IsLocalVersionOutdated()) (void)co_await FetchAndMerge(began);
}

bool GMInventoryProvider::HasUnansweredPatch() const {
    const auto& lastPatch = Items.GetInventoryState().LastPatch;
    return lastPatch && lastPatch->Version != AgreedVersion();
}

Task<> GMInventoryProvider::ConfirmUnansweredPatch() {
    Semaphore::Slot turn = co_await talkingToServer.Acquire();
    if (Items.IsReady() && HasUnansweredPatch()) (void)co_await FetchAndMerge(generation);
}

// A failed check counts as up to date: a patch would then get a 409.
Task<bool> GMInventoryProvider::IsLocalVersionOutdated() {
    const auto agreed = AgreedVersion();
    if (!agreed || HasUnansweredPatch()) co_return true;
    const std::optional<int> remote = co_await routes.GetRemoteInventoryVersion();
    co_return remote && *remote > *agreed;
}

// Another device may have moved on from the agreed version: what was done on this one is done on its amounts, too.
Task<bool> GMInventoryProvider::FetchAndMerge(Generation began) {
    if (!MayCall(began)) co_return false;
    const std::optional<InventoryModel> copy = (co_await routes.GetRemoteInventory()).Inventory;
    if (!copy || began != generation || !performMerge) co_return false;
    if (copy->version < AgreedVersion()) co_return co_await KeepOwnAmounts(began, *copy);

    SentPatch latest{copy->version, copy->ToInstances()};
    const std::optional<bool> hasArrived = co_await HasLastPatchArrived(latest);
    if (!hasArrived || began != generation) co_return false;

    InventoryState local = Items.GetInventoryState();
    if (*hasArrived) local.ConfirmLastPatch();
    const bool isConfirmed = local.LastPatch && local.LastPatch->TransactionCount == 0;
    const bool isOwn = isConfirmed && !local.LastPatch->IsAnothers && local.LastPatch->HasMade(latest);
    latest.IsAnothers = !isOwn && latest.Version > 0;  // a new player's copy is the server's
    InventoryState merged = Rules().MergeState(latest.Items, local);
    merged.LastPatch = std::move(latest);
    Rules().ValidateAndFixState(merged);
    co_return Agree(std::move(merged), copy->version);
}

// Nothing if that can't be told now.
Task<std::optional<bool>> GMInventoryProvider::HasLastPatchArrived(SentPatch copy) {
    const std::optional<SentPatch> patch = Items.GetInventoryState().LastPatch;
    if (!patch || patch->TransactionCount == 0 || copy.Version < patch->Version) co_return false;
    auto isEqual = [&](const SentPatch& each) { return patch->HasMade(each); };
    if (copy.Version == patch->Version && !isEqual(copy)) co_return false;
    std::optional<Notes> notes = co_await fetchNotes();
    if (!notes) co_return std::nullopt;
    notes->copies.push_back(std::move(copy));
    const auto first = std::ranges::find_if(notes->announced, isEqual);
    const bool isAnothers = first != notes->announced.end() && first->Id != patch->Id;
    co_return !isAnothers && std::ranges::any_of(notes->copies, isEqual);
}

// A copy from before the agreed version lacks changes that are no longer pending, so it must not replace the amounts.
// Either the answer is stale, or the server has lost data: then the next patch gives that back.
Task<bool> GMInventoryProvider::KeepOwnAmounts(Generation began, InventoryModel olderCopy) {
    const std::optional<int> version = co_await routes.GetRemoteInventoryVersion();
    if (version != olderCopy.version || began != generation) co_return false;
    InventoryState state = Items.GetInventoryState();
    state.LastPatch = SentPatch{olderCopy.version, olderCopy.ToInstances()};
    co_return Agree(std::move(state), olderCopy.version);
}

void GMInventoryProvider::Withdraw(const std::function<bool(const PendingTransaction&)>& isPaidElsewhere) {
    if (std::ranges::none_of(Items.GetInventoryState().Transactions, isPaidElsewhere)) return;
    InventoryState state = Items.GetInventoryState();
    if (!Rules().Withdraw(state, isPaidElsewhere)) return;
    SaveInventory(state);
    Items.SetInventoryState(std::move(state));
}

// ---- Sending ----

bool GMInventoryProvider::SaveInventory(const InventoryState& newState) {
    const bool isSaved = SaveLocalInventory(newState);
    SendChanges();
    return isSaved;
}

void GMInventoryProvider::SendChanges() {
    isQueued = true;
    if (!queueIsBeingProcessed) (void)ProcessQueue();
}

Task<> GMInventoryProvider::ProcessQueue() {
    queueIsBeingProcessed = true;
    while (isQueued) {
        co_await RealSeconds(queueBatchingDelay);
        try {
            co_await UpdateInventory();
        } catch (...) { LogError(std::current_exception(), "Generic exception saving inventory to GM"); }
    }
    queueIsBeingProcessed = false;
}

Task<> GMInventoryProvider::WaitForPendingTransactionsCompleteAsync() {
    while (queueIsBeingProcessed || talkingToServer.FreeSlots() == 0) co_await NextFrame();
}

// There is no timed retry: what is not sent now goes with the next change, or after the next load.
Task<> GMInventoryProvider::UpdateInventory() {
    Semaphore::Slot turn = co_await talkingToServer.Acquire();
    const Generation began = generation;
    isQueued = false;
    if (!MayCall(began) || !Items.IsReady()) co_return;
    if (co_await IsLocalVersionOutdated())
        if (!co_await FetchAndMerge(began)) co_return;
    if (MayCall(began)) co_await SendPatch(began);
}

Task<> GMInventoryProvider::SendPatch(Generation began) {
    const auto agreed = AgreedVersion();
    if (!agreed) co_return;
    InventoryState state = Items.GetInventoryState();
    if (!std::ranges::all_of(state.Transactions, isSettled)) co_return;
    auto patchWith = [&](const InventoryState& amounts) {
        return InventoryModel::Of(amounts, Items.GetCatalogState(), ClampToInt(*agreed + 1));
    };
    auto patch = patchWith(state);
    SentPatch sent{.Version = patch.version,
                   .Items = patch.ToInstances(),
                   .TransactionCount = int(state.Transactions.size()),
                   .Id = sender};
    const bool isNotedForAll = !state.LastPatch || !state.LastPatch->IsAnothers || noteForAll(*state.LastPatch);
    const std::optional<std::string> first = announce(sent);
    if (!isNotedForAll || !first) co_return;
    if (*first != sender && state.LastPatch) {  // this version changes nothing, and the next one has the changes
        patch = patchWith({.ItemList = state.LastPatch->Items});
        sent.Items = patch.ToInstances();
        sent.TransactionCount = 0;
    }
    state.LastPatch = std::move(sent);
    const bool isNoted = SaveLocalInventory(state);
    isQueued = false;  // this patch has all changes so far
    Items.SetInventoryState(std::move(state));
    if (!isNoted) co_return;

    const DataResponse<InventoryModel> answer = co_await routes.PatchInventory(patch);
    if (began != generation) co_return;
    if (!answer.WasError) {
        state = Items.GetInventoryState();
        state.ConfirmLastPatch();
        if (state.LastPatch) state.LastPatch->Version = answer.Data.version;
        const bool isAllSent = state.Transactions.empty();
        Agree(std::move(state), answer.Data.version);
        if (!isAllSent) SendChanges();
        co_return;
    }
    // The patch may have been applied all the same: even a 409 can answer the repetition of a call whose answer was
    // lost.  The server's copy tells, but only until another device changes it, so it is fetched at once.
    const bool isMerged = co_await FetchAndMerge(began);
    const bool hasMovedOn = isMerged && AgreedVersion() != agreed;
    if (answer.StatusCode == 409 && hasMovedOn && !Items.GetInventoryState().Transactions.empty()) SendChanges();
}

Task<> GMInventoryProvider::OverwriteServerCopy() {
    const Generation began = generation;
    Semaphore::Slot turn = co_await talkingToServer.Acquire();
    const std::optional<int> version = co_await routes.GetRemoteInventoryVersion();
    if (!version || began != generation) co_return;
    InventoryState state = Items.GetInventoryState();
    state.LastPatch.reset();
    if (Agree(std::move(state), *version)) SendChanges();
}
