#pragma once
//   GMPlayerStateService& client = gameManager.PlayerStateService;
//   PlayerStatePtr stored = co_await client.Initialise(this);  // `this` is an IPlayerStateOwner; null: no save yet
//
//   co_await client.SaveLocal(snapshot);         // written on a worker; OnSave follows on the main thread
//   if (!offline) co_await client.SaveRemote();  // does nothing unless MayUpload()
//
//   co_await client.Load();  // after the login: fetches, then calls CurrentState and PerformMerge in one frame
//
//   (void)client.SaveLocal(snapshot);  // on pause and quit
//   client.WaitForDisk();
#include "GmTypes.h"
#include "IPlayerClient.h"
#include "PlayerStateDataStore.h"
#include "PlayerStateSections.h"
#include "ServiceBase.h"
#include "base/Semaphore.h"
#include "packages/TimeService/ITimeProvider.h"

// Keeps the player-state document on the device and on the game server.  Neither copy is replaced by one that does not
// include it.  Loads and uploads run one at a time; what needs only the device's copy never waits for them.  Main
// thread only.
class GMPlayerStateService : public IPlayerClient {
public:
    static constexpr auto ContentType = "application/vnd.vantrel.player-state.state.v1+json";

    struct Surroundings {
        Ref<ServiceBase> serviceBase;
        Ref<IOnlineAuthenticator> onlineAuthenticator;
        Ref<ITimeProvider> timeService;
        UnencryptedFileSystem fileSystem;
        EncryptedFileSystem encryptedFileSystem;
    };
    explicit GMPlayerStateService(Surroundings surroundings);

    void RegisterDataProvider(Ref<IPlayerStateProvider> provider) { sections.Register(provider); }

    // Reads the device's copy and, when online, has the server's merged into it.  The result is null without either.
    Task<PlayerStatePtr> Initialise(Ref<IPlayerStateOwner> owner, bool forceOffline = false);
    bool Initialised() const { return isInitialised; }
    // The device had no readable save at this start, or when it changed to this player.
    bool StartedWithoutSave() const { return startedWithoutSave; }

    // When online, fetches the server's copy, has the owner merge it, and saves the result on the device.  Returns null
    // while the game's live state is this player's; otherwise (before its first read, after a change of player) the
    // state to begin with.
    Task<PlayerStatePtr> Load(bool forceOffline = false);

    // Asks the providers now, and tells later whether the copy reached the disk.  Refused unless Initialised(), so that
    // after a change of player the old models can't be saved before a Load.
    Task<bool> SaveLocal(PlayerStatePtr state);
    void WaitForDisk() { store.Finish(); }  // blocks until all local saves so far have ended; needs no frame
    void SetAside(const std::string& text) { store.SetAside(text); }  // keeps a text that the game can't fully read

    // The server's copy was fetched and merged in this run, or there is none that counts.
    bool HasServerCopy() { return mergedFor == CurrentAccount() || store.Stamp().ReplacesServerCopy; }
    // Besides that, none has needed a newer build, the client is online, and the owner allows it.
    bool MayUpload();
    bool IsUploadBlocked() { return blockedFor == CurrentAccount(); }  // the server's copy can't be merged
    Task<PutPlayerStateResult> SaveRemote();                           // uploads the latest local save

    // Only fetches.  Another player's id needs that player's session in the dispatcher.
    Task<GetRemotePlayerStateResult> GetRemote(std::string playerId = "");
    Json GetLocalData();                                 // null when there is none
    std::string FolderId() { return store.FolderId(); }  // by which the player's other devices know this one
    std::string GetLocalETag() { return store.Stamp().Etag; }
    std::uint64_t GetLocalUpdatedAt() { return store.Stamp().UpdatedAt; }

    void Uninitialise();
    int Generation() const { return generation; }  // counts the times that the device's copy became another player's
    void LeavePlayer() override;
    void Reset(const std::string& playerId) override;
    // The two ends of a relink.  The account's copy replaces the device's, and the game must Load; or the device's
    // replaces the account's, which every Load and upload tries again until the server has taken it.
    void SwitchPlayerWithRemoteState(const GetRemotePlayerStateResult& remotePlayerState);
    Task<PutPlayerStateResult> UseLocalStateWithRemotePlayer(Json localPlayerState);

    Event<> OnInit, OnLoad;
    Event<> OnSave;           // a copy is on the disk, or on the server
    Event<bool, bool> OnGet;  // was it an error, and an expected one?  One that could not be made is an error, too
    Event<bool> OnPut;        // was it an error?

private:
    struct Document {
        PlayerStatePtr state;
        Json sections = Json::object();
    };
    struct Account {  // answers to calls that were made for another one are dropped
        std::string playerId;
        int generation;
        bool operator==(const Account&) const = default;
    };
    Account CurrentAccount() { return {onlineAuthenticator->Id(), generation}; }

    Task<PlayerStatePtr> Synchronise(bool forceOffline);
    void OpenLocal();
    std::optional<Document> Read(const Json& json);
    PlayerStatePtr LiveState() { return isInitialised ? owner->CurrentState() : nullptr; }
    void Merge(const GetRemotePlayerStateResult& fetched);
    PlayerStateDataStore::Write WriteLocal(PlayerStatePtr state);
    void ReplaceLocal(const Json& document, PlayerStateStamp stamp);
    Task<PutPlayerStateResult> PutRemote();
    RouteDefinition UploadOf(const std::string& text);
    RouteDefinition Route(RouteKeys key, MethodType method, const std::string& playerId) const;

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    Ref<ITimeProvider> timeService;
    Ref<IPlayerStateOwner> owner;
    PlayerStateDataStore store;
    PlayerStateSections sections;
    PlayerStatePtr localState;  // the last one that was read from the device or written to it
    Semaphore serverCalls;
    std::optional<Account> mergedFor, blockedFor;
    int generation = 0;
    bool isInitialised = false, startedWithoutSave = false;
};
