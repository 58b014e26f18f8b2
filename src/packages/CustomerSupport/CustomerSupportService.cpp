/*
 * Keeps the player's support identity and logs it in with the provider before each screen and
 * whenever a support session ends. SetUserID logs in at once, while changed metadata, tags and
 * issue fields wait for the next login.
 */
#include "CustomerSupportService.h"

#include "packages/BuildManager/Build.h"

void AddDefaultMetadata(SupportIdentity& identity) {
    using enum StoreVendor;
    const StoreVendor vendor = Build::Data().StoreVendor;
    // For other vendors nothing is added, and an entry already there stays as it is.
    if (vendor == Apple || vendor == GooglePlay || vendor == Amazon)
        identity.Metadata["StoreVendor"] = fmt::format("{}", vendor);
}

CustomerSupportService::CustomerSupportService(ICustomerSupportProvider& provider) : provider(provider) {
    provider.OnSessionEnded.Add(this, &CustomerSupportService::LoginForSupport);
}

void CustomerSupportService::LoginForSupport() {
    // Repeated at each login because SetMetadata replaces the whole map, and the store entry with
    // it.
    AddDefaultMetadata(identity);
    provider.Login(identity);
}

void CustomerSupportService::SetUserID(const std::string& userId) {
    identity.UserID = userId;
    LoginForSupport();
}

void CustomerSupportService::ShowConversation(const std::string& conversationPrefill) {
    LoginForSupport();
    provider.ShowConversation(conversationPrefill);
}

void CustomerSupportService::ShowFaqSection(const std::string& sectionId) {
    LoginForSupport();
    provider.ShowFaqSection(sectionId);
}

void CustomerSupportService::ShowSingleFaq(const std::string& questionId) {
    LoginForSupport();
    provider.ShowSingleFaq(questionId);
}

void CustomerSupportService::ShowFaq() {
    LoginForSupport();
    provider.ShowFaq();
}
