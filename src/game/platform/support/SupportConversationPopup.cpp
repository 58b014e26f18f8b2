#include "SupportConversationPopup.h"

#include "engine/Text.h"

void SupportConversationPopup::Setup(const std::vector<std::string>& earlier, const std::string& prefill,
                                     const std::string& file) {
    for (const std::string& message : earlier) Add(message);
    messages->SetActive(!shown.empty());
    thanks->SetActive(false);
    entry->SetText(prefill);
    fileText->text = TextShaper::Literal(file);
}

void SupportConversationPopup::Add(const std::string& message) {
    shown.push_back(messagePrefab.Create(*messages));
    shown.back()->GetInChildren<Label>()->text = TextShaper::Literal(message);
    if (shown.size() <= mostShown) return;
    shown.front()->Destroy();
    shown.pop_front();
}

void SupportConversationPopup::OnSendPressed() {
    const std::string message = Trimmed(entry->text);
    if (IsClosing() || message.empty()) return;
    entry->SetText("");
    Add(message);
    messages->SetActive(true);
    thanks->SetActive(true);
    Written.Raise(message);
}

void SupportConversationPopup::InitWithSpoofData() {
    Setup({"My rocket flew away!", "It came back."}, "", "brevlin/SupportLetters.ds");
}

void SupportConversationPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("messagePrefab", messagePrefab).Required();
    fields("messages", messages).Required();
    fields("thanks", thanks).Required();
    fields("fileText", fileText).Required();
    fields("entry", entry).Required();
    fields.Operation("OnSendPressed", &SupportConversationPopup::OnSendPressed).Required();
}
