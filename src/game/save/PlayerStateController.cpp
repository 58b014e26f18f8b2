/*
 * Keeps the registry's models and the device's save in step, and brings in the server's copy.
 * Initialise opens the stored copies and Load puts the progress into the registry; until then a
 * request for a save stays parked. Requests are gathered into one parked save, which a frame, a
 * pause or an immediate request starts once CanSave and the cooldown allow it. Save writes a
 * snapshot and may leave an upload owed, which Update starts later. The client can call back
 * through IPlayerStateOwner for the current state and for merges.
 */
#include "PlayerStateController.h"

#include "ProgressLossCheck.h"
#include "engine/Engine.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/application/LaunchCodeHandler.h"
#include "game/framework/application/UpdateController.h"
#include "game/save/document/SerializationService.h"
#include "game/save/models/player/SaveGameDataModel.h"

PlayerStateController::PlayerStateController(GMPlayerStateService& client, GameDataModelProvider& models,
                                             AppVersion currentAppVersion)
    : client(client),
      models(models),
      currentAppVersion(std::move(currentAppVersion)) {}

// The order decides when several hold: linking hides all else, and a load hides a write. Loads and
// writes are counted because a second one can begin while the first still waits.
BusyState PlayerStateController::State() const {
    if (isLinking) return BusyState::SocialLinking;
    if (!isInitialised) return BusyState::Uninitialised;
    if (loadsRunning > 0) return BusyState::Loading;
    return writesRunning > 0 ? BusyState::Saving : BusyState::Available;
}

// ---- Loading ----

// By the numbers under which customer support knows them.  Those of steps that this game lacks are left out.
enum class PlayerStateController::LoadStep {
    OpenStoredCopies = 2,
    ReadDevicesCopy = 7,
    RegisterDevicesModels = 8,
    ReadDevicesOldForm = 9,
    ReadServersCopy = 17,
    ReadServersOldForm = 19,
    CheckServersVersion = 26,
    RefuseServersCopy = 27,
    CopyModels = 29,
    MergeModels = 30,
    WriteMergedModels = 31,
    RegisterMergedModels = 33,
    AskForReload = 34,
    EndMerge = 37,
    EndInitialisation = 38
};

// The steps count from 1 and the codes from first, hence the - 1: OpenStoredCopies, which is 2,
// gives first + 1.
void PlayerStateController::Reach(LoadStep step) {
    constexpr int first = int(LaunchErrorCodes::InitPlayerStateController001);
    if (launchCodes) launchCodes->SetCriticalErrorCode(LaunchErrorCodes(first + int(step) - 1));
}

Task<> PlayerStateController::Initialise(Ref<LaunchCodeHandler> codes) {
    launchCodes = codes;
    Reach(LoadStep::OpenStoredCopies);
    storedAtStart = co_await client.Initialise(this, /*forceOffline=*/true);
    isInitialised = true;
    Reach(LoadStep::EndInitialisation);
}

Task<> PlayerStateController::Load(bool skipRemoteLoadingIfDataAlreadyAvailable) {
    if (!isInitialised || isLinking) co_return;
    // The state from Initialise serves one load only, and is used up even if the next line
    // returns.
    PlayerStatePtr stored = std::exchange(storedAtStart, nullptr);
    if (skipRemoteLoadingIfDataAlreadyAvailable && AreModelsThisPlayers()) co_return;
    if (!client.Initialised()) {  // the player has changed
        models.ClearDataModels();
        stored = nullptr;
        parked.reset();
        waitingForDisk.clear();  // what has waited was never saved, and a purchase among it is delivered again
    }
    // Only an offline load that still has the state from Initialise can do without the client.
    if (!skipRemoteLoadingIfDataAlreadyAvailable || !stored) {
        const int generation = client.Generation();
        ++loadsRunning;
        bool hasFailed = false;
        try {
            stored = co_await client.Load(/*forceOffline=*/skipRemoteLoadingIfDataAlreadyAvailable);
        } catch (...) {
            LogError(std::current_exception(), "loading the player's progress");
            hasFailed = true;
        }
        --loadsRunning;
        // The account may have changed during the wait, and what was loaded for the old one must
        // not reach the new player's models.
        if (hasFailed || generation != client.Generation() || !client.Initialised()) co_return;
        // The server gets what it has missed now, and not only with the next level.
        if (!skipRemoteLoadingIfDataAlreadyAvailable) isUploadOwed = true;
    }
    cooldown = saveCooldown;
    // Progress is already there on a repeated load, or when PerformMerge has run during the wait.
    // Beginning with the stored state would then undo what the registry has gained.
    if (models.HoldsProgress) co_return;
    BeginWith(stored);
    AnnounceModels();
    RunParkedSaveIfDue();
}

PlayerStatePtr PlayerStateController::ReadState(const Json& document) {
    return std::make_shared<SaveDataObj>(SaveDataObj::FromJson(document));
}

// Later saves may replace an entry that cannot be read, and they do replace the old form: a copy of those is kept.
ModelSet PlayerStateController::ReadModels(const PlayerState& state, LoadStep step, LoadStep stepOfOldForm) {
    const auto& save = static_cast<const SaveDataObj&>(state);
    Reach(save.oldForm.empty() ? step : stepOfOldForm);
    ModelSet set = SerializationService::ConvertFromSaveModels(save.Data);
    if (!save.oldForm.empty())
        client.SetAside(save.oldForm);
    else if (Json unreadable = SerializationService::UnreadableEntries(set); !unreadable.empty())
        client.SetAside(PrintJson(unreadable));
    return set;
}

// The last snapshot is replaced even by null, or an earlier player's models could stand in for
// some that fail to be written. Progress counts as held without a save too, since
// AreModelsThisPlayers, and with it every save, depends on that.
void PlayerStateController::BeginWith(const PlayerStatePtr& stored) {
    lastSnapshot = std::static_pointer_cast<const SaveDataObj>(stored);
    if (stored) {
        const ModelSet read = ReadModels(*stored, LoadStep::ReadDevicesCopy, LoadStep::ReadDevicesOldForm);
        Reach(LoadStep::RegisterDevicesModels);
        models.SetDataModels(read);
    } else {
        OnBegunAnew.RaiseGuarded("a listener to a lost save");
    }
    models.HoldsProgress = true;
}

void PlayerStateController::AnnounceModels() {
    OnModelsRead.RaiseGuarded("a listener to the save");
    models.FinishSettingNewDataModels();
}

void PlayerStateController::TellWhatServerHolds(const PlayerState& state) {
    OnServerHolds.RaiseGuarded("a listener to the server's save", static_cast<const SaveDataObj&>(state).Data);
}

// ---- Merging ----

PlayerStatePtr PlayerStateController::CurrentState() { return models.HoldsProgress ? Snapshot() : nullptr; }

// A save without this model passes, and so does an equal version: a minimum of 3.2 refuses build
// 3.1 but not 3.2.
bool PlayerStateController::NeedsNewerBuild(const ModelSet& remote) const {
    auto* versions = remote.Find<SaveGameDataModel>();
    return versions && versions->MinimumSupportedAppVersion > currentAppVersion;
}

PlayerStatePtr PlayerStateController::PerformMerge(const MergeOperation& operation) {
    ModelSet remote = ReadModels(*operation.remote, LoadStep::ReadServersCopy, LoadStep::ReadServersOldForm);
    Reach(LoadStep::CheckServersVersion);
    if (NeedsNewerBuild(remote)) {
        Reach(LoadStep::RefuseServersCopy);
        Log(LogLevel::Warn, "The server's copy of the save needs a newer build: nothing is uploaded in this run");
        return nullptr;
    }
    // Read before BeginWith sets the flag. In a first load the screens have shown nothing yet, so
    // no reload is asked for.
    const bool wereModelsShown = models.HoldsProgress;
    if (!wereModelsShown) BeginWith(operation.local);
    Reach(LoadStep::CopyModels);
    // The merge works on a copy, so the registry goes from the old set to the finished one in a
    // single step.
    ModelSet merged = models.Copy();
    Reach(LoadStep::MergeModels);
    const MergeResult result = merged.Merge(std::move(remote), operation.localBeganEmpty);
    Reach(LoadStep::RegisterMergedModels);
    models.SetDataModels(merged);
    AnnounceModels();
    if (wereModelsShown && result.RequiresMainMenuReload) {
        Reach(LoadStep::AskForReload);
        OnReloadRequired.RaiseGuarded("the reload after a merge");
    }
    // Step 31 comes after 33 here: the numbers do not follow the order of the work. The snapshot
    // is taken after the listeners have run, so it also holds what they change in the models.
    Reach(LoadStep::WriteMergedModels);
    TellWhatServerHolds(*operation.remote);
    PlayerStatePtr whole = Snapshot();
    Reach(LoadStep::EndMerge);
    return whole;
}

// One that is missing, or that nobody can read, is empty.
Task<std::optional<SaveDictionary>> PlayerStateController::FetchServersSave() {
    const GetRemotePlayerStateResult fetched = co_await client.GetRemote();
    // Past this line an error can only be a 404, which means that the server has no save.
    if (fetched.WasNon404Error()) co_return std::nullopt;
    try {
        co_return fetched.wasError ? SaveDictionary() : SaveDataObj::FromJson(fetched.data).Data;
    } catch (const DataError&) { co_return SaveDictionary(); }
}

// ---- Saving ----

void PlayerStateController::RequestSave(SaveOptions options) {
    // One request that allows an upload is enough: after true, false and true the flag is false,
    // and the next save is uploaded.
    forceNextSaveOffline = forceNextSaveOffline && options.forceOfflineSave;
    if (options.whenOnDisk) waitingForDisk.push_back(std::move(options.whenOnDisk));
    parked = ParkedSave{options.immediate || (parked && parked->isImmediate)};
    if (options.immediate || isSuspended) RunParkedSaveIfDue();
}

void PlayerStateController::OnEndSessionSaved() {
    forceNextSaveOffline = false;
    cooldown = saveCooldown;
}

// A failed save is parked again first, so that the next call writes it. The wait comes even if
// nothing was parked, because an earlier write may still be running.
void PlayerStateController::SetSuspended(bool isNowSuspended) {
    isSuspended = isNowSuspended;
    if (!isSuspended) return;
    RepeatFailedSave();
    RunParkedSaveIfDue();
    client.WaitForDisk();
}

void PlayerStateController::FollowApplication(UpdateController& updates) {
    updates.RegisterCallback(this, &PlayerStateController::OnFrame);
    AppLifecycle& app = AppLifecycle::GetInstance();
    app.OnApplicationPaused.Add(this, [this] { SetSuspended(true); });
    app.OnApplicationWillQuit.Add(this, [this] { SetSuspended(true); });
    app.OnApplicationResumed.Add(this, [this] { SetSuspended(false); });
    app.OnPlayerReturned.Add(this, [this] {
        if (AreModelsThisPlayers()) (void)Load(/*skipRemoteLoadingIfDataAlreadyAvailable=*/false);
    });
}

void PlayerStateController::OnFrame() { Update(Engine::Current().delta); }

void PlayerStateController::Update(float seconds) {
    // The cooldown stands still during loads, writes and linking, so its ten seconds count only
    // time in which a save could run.
    if (IsAvailable()) cooldown = std::max(cooldown - seconds, 0.0f);
    if (!isSuspended) RepeatFailedSave();
    RunParkedSaveIfDue();
    if (!isUploadOwed || !upload.IsEnded() || !IsAvailable() || !CanSave() || !client.MayUpload()) return;
    // Cleared before the upload begins, so that a save made meanwhile can ask for the next one.
    isUploadOwed = false;
    upload = Upload();
}

// A refusal means that another device has saved since our last merge.  What it did is merged at once, and ours follows.
Task<> PlayerStateController::Upload() {
    const std::string tag = client.GetLocalETag();
    if (co_await client.SaveRemote() != PutPlayerStateResult::Failure_Etag_Mismatch) co_return;
    // The load merges and makes an upload owed again. If that one is refused with the same tag,
    // the merge has not helped, and stopping here prevents an endless round of loads and uploads.
    if (std::exchange(refusedTag, tag) != tag) co_await Load(/*skipRemoteLoadingIfDataAlreadyAvailable=*/false);
}

void PlayerStateController::RepeatFailedSave() {
    // A save that is already parked writes the whole models anyway, so it covers the failed one.
    // The repeat is not immediate and waits for the cooldown.
    if (std::exchange(hasSaveFailed, false) && !parked) parked = ParkedSave{.isImmediate = false};
}

void PlayerStateController::RunParkedSaveIfDue() {
    if (!parked || !CanSave()) return;
    // While suspended, neither a running write nor the cooldown holds a save back. Otherwise an
    // immediate one skips the cooldown, but still waits for the running write.
    if (!isSuspended && (writesRunning > 0 || (!parked->isImmediate && cooldown > 0))) return;
    parked.reset();
    (void)Save();
    if (isSuspended) client.WaitForDisk();
}

// Each snapshot becomes the fallback of the next, so an entry that cannot be written is carried on
// from save to save.
PlayerStatePtr PlayerStateController::Snapshot() {
    auto save = std::make_shared<SaveDataObj>();
    save->Data = SerializationService::ConvertToSaveModels(models.Copy(), lastSnapshot ? &lastSnapshot->Data : nullptr);
    return lastSnapshot = save;
}

Task<> PlayerStateController::Save() {
    // Offline is the default again after each save. The upload is owed before the write has begun,
    // but Update holds it until no write is running.
    if (!std::exchange(forceNextSaveOffline, true)) isUploadOwed = true;
    const auto marks = ProgressMarks::Of(models);
    marks.NoteSaveAttempt();
    // Taken together with the snapshot: a callback that is added during the write belongs to
    // changes which this save lacks, and waits for the next one.
    auto waiting = std::exchange(waitingForDisk, {});
    Task<bool> write = client.SaveLocal(Snapshot());
    ++writesRunning;
    const bool isOnDisk = co_await write;
    --writesRunning;
    cooldown = saveCooldown;
    hasSaveFailed = !isOnDisk;
    OnSaveEnded.RaiseGuarded("a listener to saves", isOnDisk);
    if (!isOnDisk) {
        std::ranges::move(waiting, std::back_inserter(waitingForDisk));
        co_return;
    }
    // These are the marks from before the write, not the present figures, because only those are
    // on the disk.
    marks.NoteSaveCompleted();
    for (const auto& callback : waiting) Guard("what has waited for the save", callback);
}
