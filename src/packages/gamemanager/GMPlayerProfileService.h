#pragma once
#include "GmTypes.h"
#include "IPlayerClient.h"
#include "PlayerProfileModels.h"
#include "ServiceBase.h"
#include "packages/TimeService/ITimeProvider.h"

// Keeps the player's public profile on the device and on the game server, and fetches those of others.  What a profile
// holds is the game's matter.  A change or a deletion that the server did not take is made up for by a later merge.
class GMPlayerProfileService : public IPlayerClient {
public:
    struct MergeOperation {
        bool DeleteRequested = false, LocalOutdated = false, RemoteOutdated = false;
        bool AskPlayer = false;
        Json local;
        GetPlayerProfileResponse remote;
    };
    // Takes over the merges with AskPlayer.  Without one, the newer copy replaces the other.
    using ManualMerge = std::function<void(const MergeOperation&)>;

    GMPlayerProfileService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                           Ref<ITimeProvider> timeService, Ref<DataStoreManager> dataStoreManager);

    Task<GetPlayerProfileResponse> InitialiseAsync(ManualMerge manualMerge = {});
    bool Initialised() const { return isInitialised; }
    Task<MergeOperation> MergeAsync(ManualMerge manualMerge = {});
    Task<> PerformMergeAsync(MergeOperation operation);

    // The server's copy, which is not stored; the device's when the server gives none.
    Task<GetPlayerProfileResponse> TryLoadRemoteAsync(ManualMerge manualMerge = {});
    Task<bool> TrySaveRemoteAsync(Json profile);  // false: it is only on the device
    void SaveOffline(const Json& profile);        // for the next merge
    Task<> TryDeleteRemoteAsync();

    Json GetData();  // the device's copy, never as text; null without one
    bool ProfileExist() { return Record() && !Record()->DeleteRequested; }
    std::uint64_t GetLocalUpdatedAt() { return Record() ? Record()->UpdatedAt : 0; }
    void SetLocalUpdatedAt(std::uint64_t updatedAt);

    // The bare calls: they leave the device's copy alone.
    Task<GetPlayerProfileResponse> GetPlayerProfileById(std::string playerId);
    Task<GetPlayerProfileResponse> GetRemoteAsync() { return GetPlayerProfileById(onlineAuthenticator->Id()); }
    Task<PutPlayerProfileResponse> PutRemoteAsync(Json profile);
    Task<SimpleResponse> DeleteRemoteAsync();

    void Uninitialise() { isInitialised = false; }
    void LeavePlayer() override;
    void SwitchPlayerWithRemoteState(const GetPlayerProfileResponse& remotePlayerProfile);
    Task<bool> UseLocalStateWithRemotePlayer(Json localPlayerProfile);

    Event<> OnInit, OnSave, OnLoad, OnDelete, OnDeleteRemote;
    Event<bool, bool> OnGet;  // was it an error, and a 404?
    Event<bool> OnPut;        // was it an error?

private:
    // Grows with each write of the device's copy.  An answer that comes after a newer write leaves the copy alone.
    using Revision = int;

    std::optional<PlayerProfileData>& Record() {
        return dataStoreManager->Get<PlayerProfileDataStore>()->PlayerProfile;
    }
    Json LocalProfile();
    bool IsSavedOffline() { return Record() && Record()->SavedWhileOffline; }
    Revision Store(PlayerProfileData record);
    void DeleteDataStore();
    MergeOperation GetMergeOperation(GetPlayerProfileResponse response);
    Task<bool> UploadLocal();
    RouteDefinition Route(RouteKeys key, MethodType method, const std::string& playerId) const;

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    Ref<ITimeProvider> timeService;
    Ref<DataStoreManager> dataStoreManager;
    Revision revision = 0;
    bool isInitialised = false;
};
