#pragma once
#include "GameDataModelProvider.h"
#include "SaveOptions.h"
#include "game/framework/application/AppVersion.h"
#include "game/save/document/SaveDataObj.h"
#include "packages/gamemanager/GMPlayerStateService.h"

class LaunchCodeHandler;
class UpdateController;

ENUM(BusyState, Uninitialised, Available, Loading, Saving, SocialLinking);

// Decides when the player's models are saved and uploaded, and merges the server's copy into them.  A save is made from
// the models as they are when it begins, and the device's copy never waits for the server.  Features use Player.
class PlayerStateController : public IPlayerStateOwner, public Tracked {
public:
    static constexpr float saveCooldown = 10;  // seconds of game time

    PlayerStateController(GMPlayerStateService& client, GameDataModelProvider& models, AppVersion currentAppVersion);

    Task<> Initialise(Ref<LaunchCodeHandler> launchCodes);
    // Puts the stored progress into the registry.  Unless it skips that, it also merges the server's copy.
    Task<> Load(bool skipRemoteLoadingIfDataAlreadyAvailable);

    void RequestSave(SaveOptions options);              // one that cannot run now is parked until the player changes
    void OnEndSessionSaved();                           // the next save is uploaded, whatever its requests say
    void FollowApplication(UpdateController& updates);  // its frames, its pauses and its end
    void Update(float seconds);

    // While the game is paused or quitting, no frame may come: a parked save, and each new one, is written at once.
    void SetSuspended(bool isSuspended);

    BusyState State() const;
    bool IsAvailable() const { return State() == BusyState::Available; }
    // Not before the first load, nor between a change of account and the next one.
    bool AreModelsThisPlayers() const { return models.HoldsProgress && client.Initialised(); }
    bool CanStartSocialLinking() const { return IsAvailable(); }
    void SetSocialLinkingInProgress(bool isInProgress) { isLinking = isInProgress; }  // nothing is saved or loaded

    std::function<bool()> isConnecting = [] { return false; };   // uploads wait until the login's work is done
    Event<bool> OnSaveEnded;                                     // is it on the disk?
    Event<> OnBegunAnew;                                         // this device has no save
    Event<> OnModelsRead;                                        // just before the registry announces them
    Event<const SaveDictionary&> OnServerHolds;                  // this save, after a merge or an upload
    bool IsUploadBlocked() { return client.IsUploadBlocked(); }  // for the rest of this run
    std::string FolderId() { return client.FolderId(); }
    Task<std::optional<SaveDictionary>> FetchServersSave();  // without merging it; nothing if the call fails
    Event<> OnReloadRequired;                                // a merge has brought what the screens do not show

private:
    PlayerStatePtr ReadState(const Json& document) override;
    PlayerStatePtr CurrentState() override;
    PlayerStatePtr PerformMerge(const MergeOperation& operation) override;
    void OnUploaded(const PlayerState& state) override { TellWhatServerHolds(state); }
    bool AllowsUpload() override { return !isLinking && !isConnecting(); }

    enum class LoadStep;
    void Reach(LoadStep step);
    bool CanSave() const { return isInitialised && !isLinking && AreModelsThisPlayers(); }
    ModelSet ReadModels(const PlayerState& state, LoadStep step, LoadStep stepOfOldForm);
    bool NeedsNewerBuild(const ModelSet& remote) const;
    void BeginWith(const PlayerStatePtr& stored);
    void AnnounceModels();
    void TellWhatServerHolds(const PlayerState& state);
    PlayerStatePtr Snapshot();
    void RepeatFailedSave();
    void RunParkedSaveIfDue();
    void OnFrame();
    Task<> Save();
    Task<> Upload();

    GMPlayerStateService& client;
    GameDataModelProvider& models;
    const AppVersion currentAppVersion;
    Ref<LaunchCodeHandler> launchCodes;

    PlayerStatePtr storedAtStart;                     // until the first Load
    std::shared_ptr<const SaveDataObj> lastSnapshot;  // stands in for a model that fails to be written
    struct ParkedSave {
        bool isImmediate;
    };
    std::optional<ParkedSave> parked;
    std::vector<std::function<void()>> waitingForDisk;  // for the next save that succeeds
    bool hasSaveFailed = false;  // and is not parked again yet; while suspended, that would repeat it in every frame
    bool forceNextSaveOffline = true;
    bool isUploadOwed = false;  // stays set for as long as the client may not upload; a failed upload is not repeated
    Task<> upload;
    std::string refusedTag;  // of the copy that the last refused upload was based on
    float cooldown = 0;
    int loadsRunning = 0, writesRunning = 0;
    bool isInitialised = false, isLinking = false, isSuspended = false;
};
