#pragma once
#include "ConsentManagementSettings.h"
#include "packages/Datastores/DataStoreManager.h"
#include "packages/gamemanager/GmTypes.h"
#include "packages/services/ServiceManager.h"

// Shows the player the list of partners.  Each task ends when its screen is gone, however that comes about.
class IConsentScreens : public Tracked {
public:
    virtual Task<> ShowNotice() = 0;
    virtual Task<> ShowPreferences() = 0;
};

// Which partners may use the player's data.  The choices stay on this device, and tell whoever has registered for a
// partner.  Nobody has consent before the player has given it.
class ConsentManagementService : public IService, public IUserIdEventConsumer {
public:
    ConsentManagementService(ConsentManagementSettings settings, UnencryptedFileSystem fileSystem,
                             EncryptedFileSystem encryptedFileSystem);
    const ConsentManagementSettings settings;
    Ref<IConsentScreens> screens;
    bool IsReady() const { return bool(screens); }  // to ask the player

    Task<> ShowNoticeIfNeededAsync();  // once, until the choices are reset
    Task<> ShowPreferences();
    bool ConsentRequired() const { return settings.isConsentRequired; }
    bool ShouldConsentBeCollected() { return ConsentRequired() && !Choices().isAnswered; }

    bool IsConsentGiven(const std::string& vendor);  // by the name that the game knows
    void Choose(const std::map<std::string, bool>& consents);
    void ChooseForAll(bool hasConsent);
    void Reset();

    // Called at once, and whenever the answer for that partner has changed.
    using Receiver = std::function<void(bool hasConsent)>;
    void RegisterReceiver(const std::string& vendor, Receiver receiver);

    void OnUserIdChanged(const std::string& playerId, UserIdEventType eventType) override;

private:
    struct ConsentChoices : DataStoreBase {
        static constexpr auto fullName = "Vantrel.ConsentManagement.ConsentChoices";
        bool isAnswered = false;
        std::map<std::string, bool> consents;

        void Describe(Fields& fields) override {
            fields("isAnswered", isAnswered);
            fields("consents", consents);
        }
    };
    ConsentChoices& Choices() { return *stores.Get<ConsentChoices>(); }
    void Store(bool isAnswered, std::map<std::string, bool> consents);

    DataStoreManager stores;
    std::multimap<std::string, Receiver> receivers;
};
