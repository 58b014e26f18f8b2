#pragma once
#include "packages/services/ServiceManager.h"

// As whom the player speaks to support, and what travels with his messages.
struct SupportIdentity {
    std::string UserID;
    std::map<std::string, std::string> Metadata;
    std::vector<std::string> Tags;
    std::map<std::string, std::vector<std::string>> CustomIssueFields;

    void Describe(Fields& fields) {
        fields("userId", UserID);
        fields("metadata", Metadata);
        fields("tags", Tags);
        fields("customIssueFields", CustomIssueFields);
    }
};

// Adds what travels with every message: from which store the game is.
void AddDefaultMetadata(SupportIdentity& identity);

// The screens of customer support.
class ICustomerSupportProvider : public Tracked {
public:
    Event<> OnSessionEnded;                                   // the player has left the last screen
    virtual void Login(const SupportIdentity& identity) = 0;  // in place of the one before
    virtual void ShowConversation(const std::string& conversationPrefill) = 0;
    virtual void ShowFaqSection(const std::string& sectionId) = 0;
    virtual void ShowSingleFaq(const std::string& questionId) = 0;
    virtual void ShowFaq() = 0;
    virtual void Update() = 0;  // each frame
};

// Signs the player in anew before every screen, and after the last one: whoever has spoken to support under another
// identity leaves nothing of it behind.
class CustomerSupportService : public IService {
public:
    explicit CustomerSupportService(ICustomerSupportProvider& provider);

    void SetUserID(const std::string& userId);  // reaches support at once
    void SetMetadata(std::map<std::string, std::string> metadata) { identity.Metadata = std::move(metadata); }
    void SetTags(std::vector<std::string> tags) { identity.Tags = std::move(tags); }
    void SetCustomIssueFields(std::map<std::string, std::vector<std::string>> fields) {
        identity.CustomIssueFields = std::move(fields);
    }

    void ShowConversation(const std::string& conversationPrefill = "");
    void ShowFaqSection(const std::string& sectionId);
    void ShowSingleFaq(const std::string& questionId);
    void ShowFaq();
    void HandleUpdate(float) override { provider.Update(); }

private:
    void LoginForSupport();

    ICustomerSupportProvider& provider;
    SupportIdentity identity;
};
