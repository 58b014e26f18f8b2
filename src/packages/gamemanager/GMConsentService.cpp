/*
 * Keeps consents in a device store and brings them in line with the server. Save writes a choice
 * locally and marks it with SavedOffline, SendUnsent puts the marked ones to the server one by
 * one, and Update fetches the server's list, merges it and then sends what is left. Since other
 * calls can run during each wait, revision and the player's id are compared afterwards to drop
 * answers that have become stale.
 */
#include "GMConsentService.h"

#include "UrlEncoder.h"
#include "packages/serialisation/Serialisation.h"

GMConsentService::GMConsentService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                                   Ref<ITimeProvider> timeService, Ref<DataStoreManager> dataStoreManager)
    : serviceBase(serviceBase),
      onlineAuthenticator(onlineAuthenticator),
      timeService(timeService),
      dataStoreManager(dataStoreManager) {
    // Registered before anything can call Consents(), which gets this store from the manager.
    dataStoreManager->RegisterDeviceStorage<ConsentDataStore>();
}

// ---- The player's choices ----

ConsentType GMConsentService::LoadLocal(const std::string& category) {
    auto found = Consents().find(category);
    return found == Consents().end() ? ConsentType::Unset : found->second.ConsentType;
}

Task<ConsentType> GMConsentService::Load(std::string category) {
    co_await Update();
    co_return LoadLocal(category);
}

// The choice is stored before it is sent, and the sending is not awaited. When offline it simply
// stays marked, and a later Save or Update sends it.
void GMConsentService::Save(const std::string& category, ConsentType type) {
    ConsentTypeData& chosen = Consents()[category];
    chosen.ConsentType = type;
    chosen.SavedOffline = true;
    chosen.ChosenAt = timeService->UtcNow().ToEpochSeconds();
    // All consents share the time of the latest choice, not just the one that was changed. Merge
    // does the same with the latest time in the server's list.
    for (auto& [each, consent] : Consents()) consent.ConsentTimestamp = chosen.ChosenAt;
    ++revision;
    dataStoreManager->Commit<ConsentDataStore>();
    (void)SendUnsent();
    // Raised after the change is stored, so a listener that calls LoadLocal gets the new choice.
    OnSaved.RaiseGuarded("a change of consent", category, type);
}

// ---- The server ----

Task<> GMConsentService::Update() {
    if (!onlineAuthenticator->AuthenticatedAndOnline()) co_return;
    const std::string playerId = onlineAuthenticator->Id();
    const int before = revision;
    ConsentsListModel remote = co_await GetRemoteConsentList();
    // The player may have changed during the wait, and this list belongs to the one before.
    if (playerId != onlineAuthenticator->Id()) co_return;
    // If revision was 4 at the start and a Save made it 5, the list may lack that choice and is
    // not merged. The sending below takes place all the same.
    if (!remote.WasError && before == revision) Merge(remote);
    co_await SendUnsent();
}

// The server's word counts, except against a later choice that it has not taken yet.  Who has agreed to older terms has
// not agreed to the new ones.
void GMConsentService::Merge(const ConsentsListModel& remote) {
    std::uint64_t latest = 0;
    for (const ConsentListItem& item : remote.requiredConsents) latest = std::max(latest, item.Time());
    for (const ConsentListItem& item : remote.requiredConsents) {
        auto found = Consents().find(item.service);
        if (found == Consents().end()) continue;
        ConsentTypeData& local = found->second;
        // Read before the next line overwrites it, as the comparison needs the version that the
        // player agreed to.
        const std::string agreedVersion = local.ConsentVersion;
        if (!item.consentVersion.empty()) local.ConsentVersion = item.consentVersion;
        const bool isToOlderTerms = local.ConsentType == ConsentType::Given && item.consentGiven == "false"
                                    && agreedVersion != "unset" && agreedVersion != local.ConsentVersion;
        // A tie goes to the player: a marked choice made at 100 stands against a server time of
        // 100, but yields to 101. A consent to other terms than the server now names yields even
        // when it is newer.
        if (local.SavedOffline && local.ChosenAt >= item.Time() && !isToOlderTerms) continue;
        // A text other than "true" or "false" leaves the choice as it was.
        if (item.consentGiven == "true") local.ConsentType = ConsentType::Given;
        if (item.consentGiven == "false") local.ConsentType = ConsentType::Denied;
        local.ConsentTimestamp = latest;
        local.SavedOffline = false;
    }
    dataStoreManager->Commit<ConsentDataStore>();
}

// One call after another, so that the player's last word is also the last to arrive.
Task<> GMConsentService::SendUnsent() {
    // A second call can leave at once, because the running loop searches afresh after each choice
    // taken and so finds newer ones. A failed call ends the loop and leaves its choice marked.
    if (std::exchange(isSending, true)) co_return;
    bool isTaken = true;
    while (isTaken && onlineAuthenticator->AuthenticatedAndOnline()) {
        auto unsent = std::ranges::find_if(Consents(), [](auto& each) { return each.second.SavedOffline; });
        if (unsent == Consents().end()) break;
        isTaken = co_await PutRemoteConsent(unsent->first);
    }
    isSending = false;
}

Task<bool> GMConsentService::PutRemoteConsent(std::string category) {
    const std::string playerId = onlineAuthenticator->Id();
    // A copy and not a reference, since the entry can change while the call is under way.
    const ConsentTypeData sent = Consents()[category];
    ConsentPutModel body{VersionOf(category), sent.ChosenAt, sent.ConsentType == ConsentType::Given};
    auto answer = co_await serviceBase->PerformManagedRoute<SimpleResponse>(
        {.Key = RouteKeys::PutTargetedAdsConsent,
         .Method = MethodType::PUT,
         .Url =
             fmt::format("{}/player-summary/{}/consent/{}", serviceBase->HttpDomain(), UrlEncode(playerId), category),
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {"application/json"},
         .OutboundContentType = ConsentPutModel::ContentType,
         .Body = PrintJson(ToJson(body))});
    if (answer.WasError || playerId != onlineAuthenticator->Id()) co_return false;
    ConsentTypeData& local = Consents()[category];
    // The time counts whole seconds, so two choices may share it; the type is compared as well. If
    // Given was sent and Denied followed in the same second, the mark stays and Denied goes next.
    bool isLatest = local.ChosenAt == sent.ChosenAt && local.ConsentType == sent.ConsentType;
    if (!isLatest) co_return true;  // the new choice is sent next
    local.SavedOffline = false;
    // A list asked for before this call may still hold the old choice. With the mark gone Merge
    // would accept it, so the revision must grow here too.
    ++revision;
    dataStoreManager->Commit<ConsentDataStore>();
    co_return true;
}

std::string GMConsentService::VersionOf(const std::string& category) {
    const std::string& known = Consents()[category].ConsentVersion;
    if (known != "unset") return known;
    if (category != ConsentCategory::TERMS_OF_SERVICE) return "v1";
    // Terms without a known version are named by an address: "api." in the domain becomes
    // "terms-of-service.", and the path of the first version follows.
    return Replaced(serviceBase->HttpDomain(), "api.", "terms-of-service.") + "/versioned/1.html";
}

Task<ConsentsListModel> GMConsentService::GetRemoteConsentList() {
    return serviceBase->PerformManagedRoute<ConsentsListModel>(
        {.Key = RouteKeys::GetConsentList,
         .Url = fmt::format("{}/player-summary/{}/consent", serviceBase->HttpDomain(),
                            UrlEncode(onlineAuthenticator->Id())),
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {ConsentsListModel::AcceptHeader}});
}

// ---- Accounts ----

void GMConsentService::LeavePlayer() {
    // A list still under way must not be merged into the new store, even if the same player comes
    // back.
    ++revision;
    dataStoreManager->Delete<ConsentDataStore>();
    // Registered again at once, because Consents() may be needed right away, as in the merge
    // below.
    dataStoreManager->RegisterDeviceStorage<ConsentDataStore>();
}

void GMConsentService::SwitchPlayerWithRemoteState(const ConsentsListModel& remoteConsent) {
    // The store is emptied first, so that no marked choice of the player before can outweigh the
    // given list.
    LeavePlayer();
    Merge(remoteConsent);
}
