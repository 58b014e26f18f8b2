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
    Semaphore::Slot turn = co_await fetchingCatalog.Acquire();  // whoever comes second needs no call any more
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
Task<bool> GMInventoryProvider::FetchAndMerge(Generation began, bool isPatchRefused) {
    if (!MayCall(began)) co_return false;
    const std::optional<InventoryModel> copy = (co_await routes.GetRemoteInventory()).Inventory;
    if (!copy || began != generation || !performMerge) co_return false;
    if (copy->version < AgreedVersion()) co_return co_await KeepOwnAmounts(began, *copy);
    if (copy->version == AgreedVersion() && !isPatchRefused) co_return true;  // the patch is sent again

    SentPatch latest = Fetched(*copy);
    const std::optional<bool> hasArrived = co_await HasLastPatchArrived(latest);
    if (!hasArrived || began != generation) co_return false;

    InventoryState local = Items.GetInventoryState();
    if (*hasArrived) local.ConfirmLastPatch();
    InventoryState merged = Rules().MergeState(latest.Items, local);
    merged.LastPatch = std::move(latest);
    Rules().ValidateAndFixState(merged);
    co_return Agree(std::move(merged), copy->version);
}

SentPatch GMInventoryProvider::Fetched(const InventoryModel& copy) const {
    const bool isNobodys = copy.version == 0;  // a new player's
    return {.Version = copy.version, .Items = copy.ToInstances(), .Id = isNobodys ? deviceId() : ""};
}

// Nothing if that can't be told now.
Task<std::optional<bool>> GMInventoryProvider::HasLastPatchArrived(SentPatch copy) {
    const std::optional<SentPatch> patch = Items.GetInventoryState().LastPatch;
    if (!patch || patch->TransactionCount == 0 || copy.Version < patch->Version) co_return false;
    if (copy.Version == patch->Version || !fetchNotes) co_return patch->HasMade(copy);
    const std::optional<std::vector<SentPatch>> notes = co_await fetchNotes();
    if (!notes) co_return std::nullopt;
    co_return std::ranges::any_of(*notes, [&](const SentPatch& each) { return patch->HasMade(each); });
}

// A copy from before the agreed version lacks changes that are no longer pending, so it must not replace the amounts.
// Either the answer is stale, or the server has lost data: then the next patch gives that back.
Task<bool> GMInventoryProvider::KeepOwnAmounts(Generation began, InventoryModel olderCopy) {
    const std::optional<int> version = co_await routes.GetRemoteInventoryVersion();
    if (version != olderCopy.version || began != generation) co_return false;
    InventoryState state = Items.GetInventoryState();
    state.LastPatch = Fetched(olderCopy);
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
    if (!routes.HasLinks()) co_await RefreshCatalog();
    if (!MayCall(began) || !Items.IsReady()) co_return;
    if (co_await IsLocalVersionOutdated())
        if (!co_await FetchAndMerge(began)) co_return;
    if (MayCall(began)) co_await SendPatch(began);
}

bool GMInventoryProvider::IsAtServer(const InventoryState& state) const {
    if (!state.Transactions.empty() || HasUnansweredPatch()) return false;
    const std::vector<ItemInstance> amounts = InventoryModel::Of(state, Items.GetCatalogState(), 0).ToInstances();
    return state.LastPatch && SentPatch{state.LastPatch->Version, amounts}.HasMade(*state.LastPatch);
}

Task<> GMInventoryProvider::SendPatch(Generation began) {
    InventoryState state = Items.GetInventoryState();
    if (!AgreedVersion() || !std::ranges::all_of(state.Transactions, isSettled) || IsAtServer(state)) co_return;
    // Only a device that knows that it has made the latest version changes anything.  Another one first makes a version
    // that changes nothing.  So no two can make the same change, and take each other's for their own.
    if (state.LastPatch && !HasUnansweredPatch() && state.LastPatch->Id != deviceId()) {
        if (noteForAll(*state.LastPatch) && co_await SendAsNextVersion(began, state.LastPatch->Items)) SendChanges();
        co_return;  // what is pending by now may not be settled
    }
    if (!HasUnansweredPatch()) {
        const auto amounts = InventoryModel::Of(state, Items.GetCatalogState(), ClampToInt(*AgreedVersion() + 1));
        state.LastPatch = SentPatch{.Version = amounts.version,
                                    .Items = amounts.ToInstances(),
                                    .TransactionCount = int(state.Transactions.size()),
                                    .Id = deviceId()};
        const bool isNoted = SaveLocalInventory(state);
        isQueued = false;  // this patch has all changes so far
        Items.SetInventoryState(state);
        if (!isNoted) co_return;
    }
    const bool hasArrived = co_await SendAsNextVersion(began, state.LastPatch->Items);
    const bool isAllSent = Items.GetInventoryState().Transactions.empty();  // a repeated patch lacks the latest
    if (hasArrived && !isAllSent) SendChanges();
}

Task<bool> GMInventoryProvider::SendAsNextVersion(Generation began, std::vector<ItemInstance> items) {
    const auto agreed = AgreedVersion();
    const auto patch =
        InventoryModel::Of({.ItemList = std::move(items)}, Items.GetCatalogState(), ClampToInt(*agreed + 1));
    const DataResponse<InventoryModel> answer = co_await routes.PatchInventory(patch);
    if (began != generation) co_return false;
    if (!answer.WasError) {
        InventoryState state = Items.GetInventoryState();
        state.ConfirmLastPatch();
        state.LastPatch = SentPatch{.Version = answer.Data.version, .Items = patch.ToInstances(), .Id = deviceId()};
        co_return Agree(std::move(state), answer.Data.version);
    }
    // The patch may have been applied all the same: even a 409 can answer the repetition of a call whose answer was
    // lost.  The server's copy tells, but only until another device changes it, so it is fetched at once.
    const bool isRefused = answer.StatusCode / 100 == 4 && answer.StatusCode != 409;  // for what it holds
    const bool isMerged = co_await FetchAndMerge(began, isRefused);
    const bool hasMovedOn = isMerged && AgreedVersion() != agreed;
    if (answer.StatusCode == 409 && hasMovedOn && !Items.GetInventoryState().Transactions.empty()) SendChanges();
    co_return false;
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
