/*
 * Forwards the game's requests for help pages and the conversation to the support service, and
 * identifies the player there by the id from the game manager. Init has to come first: until then,
 * metadata and requests to show something are dropped, and nothing here keeps them for later.
 */
#include "CustomerSupportServiceController.h"

#include "packages/CustomerSupport/CustomerSupportService.h"
#include "packages/gamemanager/GameManagerService.h"

void CustomerSupportServiceController::Init(CustomerSupportService& service, GameManagerService& gameManager) {
    // The login handler uses support without a check, so it is set before the subscription and
    // before the first call.
    support = &service;
    gameManager.OnIdChanged.Add(this, &CustomerSupportServiceController::LoginAndUpdateIssueFields);
    LoginAndUpdateIssueFields(gameManager.Id());
}

void CustomerSupportServiceController::LoginAndUpdateIssueFields(const std::string& playerId) {
    support->SetUserID(playerId);
    support->SetTags({"Deferred-Connection-Beta"});
    support->SetCustomIssueFields({{"vantrel_id", {"sl", playerId}}});
}

void CustomerSupportServiceController::SetMetaData(std::map<std::string, std::string> metadata) {
    if (support) support->SetMetadata(std::move(metadata));
}

void CustomerSupportServiceController::ShowSingleFAQ(const std::string& questionId) {
    if (support) support->ShowSingleFaq(questionId);
}

void CustomerSupportServiceController::ShowFAQSection(const std::string& sectionId) {
    if (support) support->ShowFaqSection(sectionId);
}

void CustomerSupportServiceController::ShowFAQs() {
    if (support) support->ShowFaq();
}

void CustomerSupportServiceController::ShowConversation() {
    if (support) support->ShowConversation();
}
