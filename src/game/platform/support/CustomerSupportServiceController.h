#pragma once
#include "game/framework/text/OpenHyperlinks.h"

class CustomerSupportService;
class GameManagerService;

// Opens help pages and the conversation for the rest of the game, and tells support who the player is.
class CustomerSupportServiceController : public ICustomerSupport {
public:
    void Init(CustomerSupportService& support, GameManagerService& gameManager);

    void SetMetaData(std::map<std::string, std::string> metadata);
    void ShowSingleFAQ(const std::string& questionId) override;
    void ShowFAQSection(const std::string& sectionId) override;
    void ShowFAQs() override;
    void ShowConversation() override;

private:
    void LoginAndUpdateIssueFields(const std::string& playerId);
    Ref<CustomerSupportService> support;  // empty until Init
};
