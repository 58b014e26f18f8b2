#pragma once
#include "ConsentModels.h"
#include "GmTypes.h"
#include "IPlayerClient.h"
#include "ServiceBase.h"
#include "packages/TimeService/ITimeProvider.h"

// Keeps the player's consents on the device and on the game server.  A choice counts at once, and stays marked until
// the server has taken it, so that no older copy can bring back what the player has withdrawn.
class GMConsentService : public IPlayerClient, public Tracked {
public:
    GMConsentService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                     Ref<ITimeProvider> timeService, Ref<DataStoreManager> dataStoreManager);

    Task<> Update();                               // merges the server's copy, and sends what it lacks
    Task<ConsentType> Load(std::string category);  // after an update
    ConsentType LoadLocal(const std::string& category);
    void Save(const std::string& category, ConsentType type);
    Event<std::string, ConsentType> OnSaved;

    Task<ConsentsListModel> GetRemoteConsentList();  // the bare call
    void SwitchPlayerWithRemoteState(const ConsentsListModel& remoteConsent);

    void LeavePlayer() override;
    Task<> SwitchPlayer(std::string) override { return Update(); }

private:
    std::map<std::string, ConsentTypeData>& Consents() {
        return dataStoreManager->Get<ConsentDataStore>()->PlayerConsents;
    }
    void Merge(const ConsentsListModel& remote);
    Task<> SendUnsent();
    Task<bool> PutRemoteConsent(std::string category);
    std::string VersionOf(const std::string& category);

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    Ref<ITimeProvider> timeService;
    Ref<DataStoreManager> dataStoreManager;
    int revision = 0;  // grows with each choice, and when it was sent: a list that was asked for earlier may lack it
    bool isSending = false;
};
