/*
 * Brings the device's and the server's copy of the player state together and saves the result.
 * Initialise and Load go through Synchronise, which opens the local document, fetches the server's
 * and lets the owner merge the two before WriteLocal stores the outcome. SaveLocal ends in the
 * same WriteLocal, and PutRemote later sends the stored text with the last known tag as its
 * condition. The store's stamp carries that tag and the pending marks between these steps. Since
 * the player can change during a wait, the code compares the account or generation afterwards and
 * drops results that belong to the former one.
 */
#include "GMPlayerStateService.h"
#include "UrlEncoder.h"

#include "packages/CommunicationServices/Http/HttpDate.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

namespace {
// Reserved in the document for the providers' sections; a member of this name in the owner's own
// state is skipped on writing.
constexpr auto sectionsMember = "internalData";

struct PlayerStateGetModel : BaseResponse {
    Json data;
    std::string last_modified;

    void Describe(Fields& fields) {
        fields("data", data);
        fields("last_modified", last_modified);
    }
    // W/"a1" becomes "a1" and then a1. The size check keeps a lone quote from counting as both
    // ends, which would make the length in substr wrap round.
    std::string Tag() const {  // a bare one is kept as it is
        std::string tag = Header("ETag");
        if (tag.starts_with("W/")) tag.erase(0, 2);  // added on the way; the server knows the rest
        bool isQuoted = tag.size() > 1 && tag.front() == '"' && tag.back() == '"';
        return isQuoted ? tag.substr(1, tag.size() - 2) : tag;
    }
};

// An unreadable date and one before 1970 both give 0, which cannot raise the stamp's time in
// Merge.
std::uint64_t EpochSecondsOf(const std::string& date) {
    std::optional<DateTime> time = ParseHttpDate(date);
    return time ? std::max<std::int64_t>(time->ToEpochSeconds(), 0) : 0;
}

PutPlayerStateResult ResultOf(const PlayerStateGetModel& upload) {
    // Tested first, so that a copy changed by another device is reported as a mismatch and not
    // logged as an error.
    if (upload.StatusCode == 412) return PutPlayerStateResult::Failure_Etag_Mismatch;
    if (!upload.WasError && !upload.Tag().empty()) return PutPlayerStateResult::Succuss;  // a proxy's page has no tag
    debug.Error("{}", upload.ErrorMessage.empty() ? "response is null" : MaskSecrets(upload.ErrorMessage));
    return PutPlayerStateResult::Failure;
}

// Looks once a frame instead of blocking, so the main thread goes on while the worker writes.
Routine UntilWritten(PlayerStateDataStore::Write write) {
    while (write.wait_for(0s) != std::future_status::ready) co_await NextFrame();
}
}

GMPlayerStateService::GMPlayerStateService(Surroundings s)
    : serviceBase(s.serviceBase),
      onlineAuthenticator(s.onlineAuthenticator),
      timeService(s.timeService),
      store(std::move(s.fileSystem), std::move(s.encryptedFileSystem)) {}

// ---- Loading ----

Task<PlayerStatePtr> GMPlayerStateService::Initialise(Ref<IPlayerStateOwner> newOwner, bool forceOffline) {
    // Replaced even when the state is already loaded; such a repeated call fetches nothing and
    // raises no OnInit.
    owner = newOwner;
    if (isInitialised) co_return localState;
    co_await Synchronise(forceOffline);
    OnInit.RaiseGuarded("the player state's initialisation");
    co_return localState;
}

Task<PlayerStatePtr> GMPlayerStateService::Load(bool forceOffline) {
    PlayerStatePtr state = co_await Synchronise(forceOffline);
    OnLoad.RaiseGuarded("the player state's load");
    co_return state;
}

Task<PlayerStatePtr> GMPlayerStateService::Synchronise(bool forceOffline) {
    if (!owner) throw NullReference("the player state is loaded before Initialise");  // it would count as unreadable
    // Taken before the wait for the turn, because the player may change while another server call
    // holds it.
    const int askedIn = generation;
    std::optional<Semaphore::Slot> turn;
    // An offline load takes no turn, so a slow upload can't hold it up.
    if (!forceOffline) turn.emplace(co_await serverCalls.Acquire());
    if (askedIn != generation) co_return nullptr;  // the game still has the models of the player before
    const Account account = CurrentAccount();
    if (!isInitialised) OpenLocal();
    if (!forceOffline) {
        // A device copy that is to replace the server's is uploaded without a fetch, since a merge
        // would bring back the very state it replaces.
        if (store.Stamp().ReplacesServerCopy && onlineAuthenticator->AuthenticatedAndOnline()) {
            co_await PutRemote();
        } else {
            GetRemotePlayerStateResult fetched = co_await GetRemote();  // also tells when it can't ask
            if (account == CurrentAccount()) Merge(fetched);
        }
    }
    if (account != CurrentAccount()) co_return nullptr;
    // Must be read before isInitialised is set: LiveState gives null until then, so the first load
    // returns localState even if the owner already has a current state.
    bool isLive = LiveState() != nullptr;
    isInitialised = true;
    co_return isLive ? nullptr : localState;
}

void GMPlayerStateService::OpenLocal() {
    std::optional<Document> document;
    if (std::string text = store.Latest().get().text; !text.empty() && !(document = Read(GetLocalData()))) {
        debug.Error("The device's copy of the player state can't be read");
        store.SetAside(text);
        // The old tag and marks described the unreadable text. With an empty tag, the next tagged
        // server copy counts as changed.
        store.Stamp() = {};
    }
    // True both for a missing and for an unreadable save; Merge passes it on to the owner.
    startedWithoutSave = !document;
    localState = document ? document->state : nullptr;
    sections.Load(document ? std::move(document->sections) : Json::object());
}

// Device, server and relink documents all pass through here, so they meet the same checks. Missing
// or null sections become an empty object, while a list or text in their place rejects the whole
// document. A null from ReadState also gives no document.
std::optional<GMPlayerStateService::Document> GMPlayerStateService::Read(const Json& json) {
    try {
        if (!json.is_object()) throw DataError("the player state is no object");
        Json found = json.value(sectionsMember, Json());
        if (!found.is_object() && !found.is_null()) throw DataError("the player state's sections are no object");
        if (PlayerStatePtr state = owner->ReadState(json))
            return Document{state, found.is_null() ? Json::object() : std::move(found)};
    } catch (const std::exception& error) { debug.Warn("{}", error.what()); }
    return {};
}

Json GMPlayerStateService::GetLocalData() {
    try {
        return ParseJson(store.Latest().get().text);
    } catch (const DataError&) { return nullptr; }
}

// ---- Merging ----

void GMPlayerStateService::Merge(const GetRemotePlayerStateResult& fetched) {
    // An error other than a 404 tells nothing about the server's copy, so mergedFor stays as it
    // was and a first upload remains refused.
    if (fetched.WasNon404Error()) return;
    if (fetched.wasError) {  // the server has no copy, so no tag can match
        store.Stamp().Etag.clear();
        mergedFor = CurrentAccount();
        return;
    }
    std::optional<Document> remote = Read(fetched.data);
    if (!remote) {
        debug.Warn("Loading local data due to remote deserialisation error");
        // Returns without setting mergedFor, so a server copy that can't be read does not by
        // itself open the way for an upload over it.
        return;
    }

    // No co_await stands between this and the end of the merge, so the sections and the live state
    // come from the same frame.
    sections.Collect();
    const PlayerStatePtr live = LiveState();
    // The live state goes before localState because the game may have moved on since its last
    // save. localBeganEmpty holds for the first merge after a start without a save; once mergedFor
    // names this account, it is false.
    const MergeOperation operation = {.localBeganEmpty = startedWithoutSave && mergedFor != CurrentAccount(),
                                      .local = live ? live : localState,
                                      .remote = remote->state};
    PlayerStatePtr merged;
    Guard("merging the player state", [&] { merged = owner->PerformMerge(operation); });
    if (!merged) {
        // Without a merged state nothing is written, and IsUploadBlocked stops SaveRemote for as
        // long as this account and generation last.
        blockedFor = CurrentAccount();
        return;
    }

    PlayerStateStamp& stamp = store.Stamp();
    // Compared before the stamp takes the new tag. With a1 stored and a2 fetched the server has
    // changed; if the next fetch brings a2 again, it has not. Setting stamp.Etag first would make
    // this false every time.
    sections.Merge(remote->sections, /*hasServerChanged=*/fetched.etag != stamp.Etag);
    stamp.SavedWhileOffline = operation.local != nullptr;
    stamp.Etag = fetched.etag;
    // The time can't go backwards: a stored 1000 and an unreadable date, which counts as 0, leave
    // 1000.
    stamp.UpdatedAt = std::max(stamp.UpdatedAt, EpochSecondsOf(fetched.updatedAt));
    WriteLocal(merged);
    mergedFor = CurrentAccount();
}

// ---- Saving ----

PlayerStateDataStore::Write GMPlayerStateService::WriteLocal(PlayerStatePtr state) {
    // Set at once, before the disk has the text, so that a following merge or upload works with
    // the newest state.
    localState = state;
    // The section values are copied now, so later changes to them don't reach this document. The
    // state is shared by pointer and turned into JSON when the store runs the function.
    return store.Save([state, values = sections.Values()] {
        Json document = {{sectionsMember, values}}, members = state->ToJson();
        for (auto& [name, value] : members.items())
            if (name != sectionsMember) document[name] = std::move(value);
        return document;
    });
}

Task<bool> GMPlayerStateService::SaveLocal(PlayerStatePtr state) {
    if (!isInitialised || !state) {
        debug.Warn("The player state is not saved: it has not been loaded");
        co_return false;
    }
    // Everything up to WriteLocal happens without a wait, which lets a caller start a save on
    // pause and then block in WaitForDisk.
    sections.Collect();
    PlayerStateStamp& stamp = store.Stamp();
    stamp.SavedWhileOffline = true;
    // A clock that was set back can't make a newer save look older: with 2000 stored and a clock
    // at 1500, 2000 stays.
    stamp.UpdatedAt = std::max<std::uint64_t>(stamp.UpdatedAt, timeService->UtcNow().ToEpochSeconds());
    PlayerStateDataStore::Write write = WriteLocal(std::move(state));
    co_await UntilWritten(write);
    if (write.get().isOnDisk) OnSave.RaiseGuarded("the player state's save");
    co_return write.get().isOnDisk;
}

bool GMPlayerStateService::MayUpload() {
    if (!isInitialised || !onlineAuthenticator->AuthenticatedAndOnline() || IsUploadBlocked()) return false;
    return HasServerCopy() && owner->AllowsUpload();
}

Task<PutPlayerStateResult> GMPlayerStateService::SaveRemote() {
    Semaphore::Slot turn = co_await serverCalls.Acquire();
    // Asked after the wait for the turn, because a load or a change of player may have altered the
    // answer meanwhile.
    if (!MayUpload()) co_return PutPlayerStateResult::Failure;
    PutPlayerStateResult result = co_await PutRemote();
    if (result == PutPlayerStateResult::Succuss) OnSave.RaiseGuarded("the player state's upload");
    co_return result;
}

// ---- The server's copy ----

RouteDefinition GMPlayerStateService::Route(RouteKeys key, MethodType method, const std::string& playerId) const {
    return {.Key = key,
            .Method = method,
            .Url = serviceBase->HttpDomain() + "/player-state/" + UrlEncode(playerId),
            .Auth = AuthType::SessionAuth,
            .AcceptHeader = {ContentType},
            .OutboundContentType = ContentType,
            .Headers = {{"Accept-Encoding", "identity"}},  // who compresses an answer on its way changes its tag
            .LongestSeconds = 120};                        // it is large, and may share a poor line with downloads
}

Task<GetRemotePlayerStateResult> GMPlayerStateService::GetRemote(std::string playerId) {
    if (playerId.empty()) playerId = onlineAuthenticator->Id();
    // Offline, this answer stays as it is: an error with status 0, which Merge can tell from a
    // 404. OnGet is raised for it as well.
    auto answer = BuildErrorResponse<PlayerStateGetModel>(0, "");
    if (onlineAuthenticator->AuthenticatedAndOnline()) {
        RouteDefinition route = Route(RouteKeys::GetPlayerState, MethodType::GET, playerId);
        route.ExpectedErrors = {404};
        answer = co_await serviceBase->PerformManagedRoute<PlayerStateGetModel>(route);
    }
    GetRemotePlayerStateResult result;
    result.data = std::move(answer.data);
    result.updatedAt = answer.last_modified;
    result.etag = answer.Tag();
    result.wasError = result.data.is_null();  // also an answer without a save: who has none gets a 404
    result.statusCode = answer.StatusCode;
    OnGet.RaiseGuarded("the player state's fetch", result.wasError, result.statusCode == 404);
    co_return result;
}

// The caller holds the turn.
Task<PutPlayerStateResult> GMPlayerStateService::PutRemote() {
    const Account account = CurrentAccount();
    PlayerStateDataStore::Write write = store.Latest();
    // Taken together with the write, so OnUploaded gets the state that belongs to the sent text
    // even if SaveLocal replaces localState during the upload.
    const PlayerStatePtr sent = localState;
    co_await UntilWritten(write);
    if (account != CurrentAccount() || !localState || !write.get().isCurrent) co_return PutPlayerStateResult::Failure;

    auto answer = co_await serviceBase->PerformManagedRoute<PlayerStateGetModel>(UploadOf(write.get().text));
    OnPut.RaiseGuarded("the player state's upload", answer.WasError);
    // The stamp may now belong to another player, so this answer's tag must not be put into it.
    if (account != CurrentAccount()) co_return PutPlayerStateResult::Failure;

    PutPlayerStateResult result = ResultOf(answer);
    if (result != PutPlayerStateResult::Succuss) co_return result;
    // The next upload must name the copy just stored. After one sent with a1 and answered with a2,
    // it sends a2; keeping a1 would end in a mismatch.
    store.Stamp().Etag = answer.Tag();
    // The stamp is saved here when the mark was set, so that a restart does not force the same
    // replacement on the server again.
    if (std::exchange(store.Stamp().ReplacesServerCopy, false)) store.SaveStamp();
    mergedFor = account;
    owner->OnUploaded(*sent);
    co_return result;
}

RouteDefinition GMPlayerStateService::UploadOf(const std::string& text) {
    RouteDefinition route = Route(RouteKeys::PutPlayerState, MethodType::PUT, onlineAuthenticator->Id());
    route.TimeoutSeconds = route.LongestSeconds;  // a proxy may take it at once, and then nobody sees how it gets on
    // The stored text is already JSON and goes in unparsed: {"a":1} becomes {"data":{"a":1}}.
    route.Body = R"({"data":)" + text + "}";
    const PlayerStateStamp& stamp = store.Stamp();
    // Sent without a condition, so the server's copy is replaced whatever its tag is.
    if (stamp.ReplacesServerCopy) return route;
    if (stamp.Etag.empty())  // it may only be the first copy: a 404, or an answer without a tag, may have been wrong
        route.Headers["If-None-Match"] = "*";
    else
        route.Headers["If-Match"] = PrintJson(stamp.Etag);
    return route;
}

// ---- Accounts ----

void GMPlayerStateService::Uninitialise() {
    // Changes CurrentAccount even when the player id stays the same, so running calls drop their
    // answers and mergedFor and blockedFor no longer match.
    ++generation;
    isInitialised = false;
    localState = nullptr;
}

void GMPlayerStateService::LeavePlayer() {
    Uninitialise();
    store.Delete();
}

void GMPlayerStateService::Reset(const std::string&) { store.DeleteSetAside(); }

void GMPlayerStateService::ReplaceLocal(const Json& document, PlayerStateStamp stamp) {
    Uninitialise();
    // A null document means that there is no save to take over; the given stamp is then not used.
    if (document.is_null()) return store.Delete();
    store.Stamp() = std::move(stamp);
    // Blocks until the write has ended, unlike SaveLocal, which waits by frames.
    store.Save([document] { return document; }).wait();
}

void GMPlayerStateService::SwitchPlayerWithRemoteState(const GetRemotePlayerStateResult& remotePlayerState) {
    // The tag is left empty, so the Load that follows treats a tagged server copy as changed.
    ReplaceLocal(remotePlayerState.data, {.UpdatedAt = EpochSecondsOf(remotePlayerState.updatedAt)});
}

// The live models and sections stay what they are, so the game goes on saving without a Load.
Task<PutPlayerStateResult> GMPlayerStateService::UseLocalStateWithRemotePlayer(Json localPlayerState) {
    // Checked before anything is replaced, so an unreadable document leaves the device's copy and
    // the loaded state untouched.
    std::optional<Document> document = Read(localPlayerState);
    if (!document) co_return PutPlayerStateResult::Failure;
    std::uint64_t now = timeService->UtcNow().ToEpochSeconds();
    ReplaceLocal(localPlayerState, {.SavedWhileOffline = true, .UpdatedAt = now, .ReplacesServerCopy = true});
    localState = document->state;
    isInitialised = true;
    // Taken after ReplaceLocal, which raises the generation; an account taken earlier would not
    // match below.
    const Account account = CurrentAccount();
    Semaphore::Slot turn = co_await serverCalls.Acquire();
    if (account != CurrentAccount() || !onlineAuthenticator->AuthenticatedAndOnline())
        co_return PutPlayerStateResult::Failure;
    co_return co_await PutRemote();
}
