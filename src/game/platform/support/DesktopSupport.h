#pragma once
#include "FaqContent.h"
#include "SupportLetters.h"

class AbstractPopupController;

// Customer support without a support desk: our own help pages, and letters that are kept in a file.
class DesktopSupport : public ICustomerSupportProvider {
public:
    DesktopSupport(FaqContent content, DataStoreManager& stores, std::string folder);

    void Login(const SupportIdentity& given) override { identity = given; }
    void ShowConversation(const std::string& conversationPrefill) override;
    void ShowFaqSection(const std::string& sectionId) override;
    void ShowSingleFaq(const std::string& questionId) override;
    void ShowFaq() override;
    void Update() override;

private:
    void Open(Ref<AbstractPopupController> page);
    void OpenList(const std::string& titleKey, const std::vector<std::string>& ids,
                  void (DesktopSupport::*open)(const std::string&));
    void OnWritten(const std::string& message);

    const FaqContent content;
    DataStoreManager& stores;
    const std::string folder;
    SupportIdentity identity;
    std::map<std::string, std::string> drafts;        // by player: what he has not written down yet
    std::vector<Ref<AbstractPopupController>> pages;  // that are open
};
