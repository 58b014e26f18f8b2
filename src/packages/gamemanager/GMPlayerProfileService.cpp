#include "GMPlayerProfileService.h"

#include "UrlEncoder.h"
#include "packages/CommunicationServices/Http/HttpDate.h"

template<class Response> static Response OfflineProfileResponse() {
    return BuildErrorResponse<Response>(0, "Client is offline, impossible to perform the request!");
}

static GetPlayerProfileResponse ResponseHolding(Json profile) {
    GetPlayerProfileResponse response;
    response.data = std::move(profile);
    return response;
}

GMPlayerProfileService::GMPlayerProfileService(Ref<ServiceBase> serviceBase,
                                               Ref<IOnlineAuthenticator> onlineAuthenticator,
                                               Ref<ITimeProvider> timeService, Ref<DataStoreManager> dataStoreManager)
    : serviceBase(serviceBase),
      onlineAuthenticator(onlineAuthenticator),
      timeService(timeService),
      dataStoreManager(dataStoreManager) {
    dataStoreManager->RegisterDeviceStorage<PlayerProfileDataStore>();
}

// ---- The device's copy ----

Json GMPlayerProfileService::LocalProfile() {
    if (!Record()) return nullptr;
    const Json& data = Record()->Data;
    try {
        return data.is_string() ? ParseJson(data.get<std::string>()) : data;
    } catch (const DataError&) { return nullptr; }
}

Json GMPlayerProfileService::GetData() {
    OnLoad.RaiseGuarded("the profile's load");
    return LocalProfile();
}

GMPlayerProfileService::Revision GMPlayerProfileService::Store(PlayerProfileData record) {
    Record() = std::move(record);
    dataStoreManager->Commit<PlayerProfileDataStore>();
    return ++revision;
}

void GMPlayerProfileService::SetLocalUpdatedAt(std::uint64_t updatedAt) {
    if (!Record() || Record()->UpdatedAt == updatedAt) return;
    Record()->UpdatedAt = updatedAt;
    dataStoreManager->Commit<PlayerProfileDataStore>();
}

void GMPlayerProfileService::DeleteDataStore() {
    ++revision;
    dataStoreManager->Delete<PlayerProfileDataStore>();
    dataStoreManager->RegisterDeviceStorage<PlayerProfileDataStore>();
}

// ---- Merging ----

Task<GetPlayerProfileResponse> GMPlayerProfileService::InitialiseAsync(ManualMerge manualMerge) {
    auto failure = [](const char* message) { return BuildErrorResponse<GetPlayerProfileResponse>(0, message); };
    if (isInitialised) co_return failure("Player Profile service already initialised");
    bool wasDeleteRequested = Record() && Record()->DeleteRequested;
    MergeOperation operation = co_await MergeAsync(std::move(manualMerge));
    isInitialised = true;
    OnInit.RaiseGuarded("the profile's initialisation");
    Json local = LocalProfile();
    if (!operation.remote.IsNullData() && !wasDeleteRequested)
        co_return local.is_null() ? failure("Missing local player profile data") : operation.remote;
    co_return local.is_null() ? failure("Unknown error") : ResponseHolding(local);
}

GMPlayerProfileService::MergeOperation GMPlayerProfileService::GetMergeOperation(GetPlayerProfileResponse response) {
    const std::optional<PlayerProfileData>& local = Record();
    bool isOnline = onlineAuthenticator->AuthenticatedAndOnline();
    MergeOperation result{.AskPlayer = true, .local = LocalProfile()};
    if (isOnline && local && local->DeleteRequested)
        result.DeleteRequested = true;
    else if (local && !response.WasError && response.updated_at > local->UpdatedAt)
        result.LocalOutdated = true;
    else if (isOnline && IsSavedOffline() && (response.WasError || response.updated_at < local->UpdatedAt))
        result.RemoteOutdated = true;
    else
        result.LocalOutdated = true, result.AskPlayer = false;
    result.remote = std::move(response);
    return result;
}

Task<GMPlayerProfileService::MergeOperation> GMPlayerProfileService::MergeAsync(ManualMerge manualMerge) {
    const Revision before = revision;
    const std::string playerId = onlineAuthenticator->Id();
    GetPlayerProfileResponse response = co_await GetRemoteAsync();
    if (playerId != onlineAuthenticator->Id()) co_return MergeOperation{.local = LocalProfile()};
    if (before != revision) co_return MergeOperation{.local = LocalProfile(), .remote = std::move(response)};
    MergeOperation operation = GetMergeOperation(std::move(response));
    if (manualMerge && operation.AskPlayer)
        manualMerge(operation);
    else
        co_await PerformMergeAsync(operation);
    co_return operation;
}

Task<> GMPlayerProfileService::PerformMergeAsync(MergeOperation operation) {
    if (operation.DeleteRequested)
        co_await TryDeleteRemoteAsync();
    else if (operation.LocalOutdated && !operation.remote.IsNullData())
        Store({.Data = PrintJson(operation.remote.data), .UpdatedAt = operation.remote.updated_at});
    else if (operation.RemoteOutdated)
        co_await UploadLocal();
}

// ---- Loading, saving and deleting ----

Task<GetPlayerProfileResponse> GMPlayerProfileService::TryLoadRemoteAsync(ManualMerge manualMerge) {
    if (onlineAuthenticator->AuthenticatedAndOnline() && IsSavedOffline()) co_await MergeAsync(std::move(manualMerge));
    const Revision before = revision;
    const std::string playerId = onlineAuthenticator->Id();
    GetPlayerProfileResponse response = co_await GetRemoteAsync();
    if (response.WasError || playerId != onlineAuthenticator->Id()) {
        const bool hasNone = response.StatusCode == GetPlayerProfileResponse::noneOnServer;
        response = ResponseHolding(LocalProfile());
        response.StatusCode = hasNone ? GetPlayerProfileResponse::noneOnServer : 0;
    } else if (before == revision && !IsSavedOffline()) {
        SetLocalUpdatedAt(response.updated_at);  // which would make an unsent change lose the next merge
    }
    OnLoad.RaiseGuarded("the profile's load");
    co_return response;
}

void GMPlayerProfileService::SaveOffline(const Json& profile) {
    // A tie goes to the server, so a change in the same second as the last upload counts as a second later.
    std::uint64_t earliest = GetLocalUpdatedAt() + (IsSavedOffline() ? 0 : 1);
    std::uint64_t updatedAt = std::max<std::uint64_t>(timeService->UtcNow().ToEpochSeconds(), earliest);
    Store({.SavedWhileOffline = true, .Data = PrintJson(profile), .UpdatedAt = updatedAt});
}

// The device's copy is written first, so that a kill during the upload loses nothing.
Task<bool> GMPlayerProfileService::TrySaveRemoteAsync(Json profile) {
    SaveOffline(profile);
    bool isUploaded = co_await UploadLocal();
    OnSave.RaiseGuarded("the profile's save");
    co_return isUploaded;
}

Task<bool> GMPlayerProfileService::UploadLocal() {
    const Revision before = revision;
    Json profile = LocalProfile();
    if (profile.is_null()) co_return false;
    PutPlayerProfileResponse response = co_await PutRemoteAsync(profile);
    if (!response.WasError && before == revision) Store({.Data = PrintJson(profile), .UpdatedAt = response.updatedAt});
    co_return !response.WasError;
}

Task<> GMPlayerProfileService::TryDeleteRemoteAsync() {
    PlayerProfileData record = Record().value_or(PlayerProfileData());
    record.DeleteRequested = true;
    const Revision requested = Store(std::move(record));
    SimpleResponse response = co_await DeleteRemoteAsync();
    if (!response.WasError && requested == revision) DeleteDataStore();
    Uninitialise();
    OnDelete.RaiseGuarded("the profile's deletion");
}

// ---- The calls ----

RouteDefinition GMPlayerProfileService::Route(RouteKeys key, MethodType method, const std::string& playerId) const {
    return {.Key = key,
            .Method = method,
            .Url = serviceBase->HttpDomain() + "/player-profiles/profiles/" + UrlEncode(playerId),
            .Auth = AuthType::SessionAuth};
}

Task<GetPlayerProfileResponse> GMPlayerProfileService::GetPlayerProfileById(std::string playerId) {
    if (!onlineAuthenticator->AuthenticatedAndOnline()) co_return OfflineProfileResponse<GetPlayerProfileResponse>();
    RouteDefinition route = Route(RouteKeys::GetPlayerProfile, MethodType::GET, playerId);
    route.AcceptHeader = {GetPlayerProfileResponse::AcceptHeader};
    route.ExpectedErrors = {404, 408};
    auto response = co_await serviceBase->PerformManagedRoute<GetPlayerProfileResponse>(route);
    OnGet.RaiseGuarded("the profile's fetch", response.WasError, response.StatusCode == 404);
    co_return response;
}

Task<PutPlayerProfileResponse> GMPlayerProfileService::PutRemoteAsync(Json profile) {
    if (!onlineAuthenticator->AuthenticatedAndOnline()) co_return OfflineProfileResponse<PutPlayerProfileResponse>();
    RouteDefinition route = Route(RouteKeys::PutPlayerProfile, MethodType::PUT, onlineAuthenticator->Id());
    route.OutboundContentType = "application/vnd.vantrel.player-profiles.profile.v1+json";
    route.Body = PrintJson({{"data", std::move(profile)}});
    auto response = co_await serviceBase->PerformManagedRoute<PutPlayerProfileResponse>(route);
    OnPut.RaiseGuarded("the profile's upload", response.WasError);
    if (auto date = ParseHttpDate(response.Header("Date"))) response.updatedAt = date->ToEpochSeconds();
    co_return response;
}

Task<SimpleResponse> GMPlayerProfileService::DeleteRemoteAsync() {
    if (!onlineAuthenticator->AuthenticatedAndOnline()) co_return OfflineProfileResponse<SimpleResponse>();
    auto response = co_await serviceBase->PerformManagedRoute<SimpleResponse>(
        Route(RouteKeys::DeletePlayerProfile, MethodType::DELETE, onlineAuthenticator->Id()));
    OnDeleteRemote.RaiseGuarded("the profile's deletion");
    co_return response;
}

// ---- Accounts ----

void GMPlayerProfileService::LeavePlayer() {
    Uninitialise();
    DeleteDataStore();
}

void GMPlayerProfileService::SwitchPlayerWithRemoteState(const GetPlayerProfileResponse& remotePlayerProfile) {
    Store({.Data = remotePlayerProfile.data, .UpdatedAt = remotePlayerProfile.updated_at});
}

Task<bool> GMPlayerProfileService::UseLocalStateWithRemotePlayer(Json localPlayerProfile) {
    if (localPlayerProfile.is_null()) co_return false;
    co_return co_await TrySaveRemoteAsync(std::move(localPlayerProfile));
}
