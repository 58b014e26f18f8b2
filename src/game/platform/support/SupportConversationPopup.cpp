/*
 * Shows the player's earlier messages and takes new ones. Setup fills the page; sending then adds
 * the message to the visible list and raises Written, while the text still in the field when
 * closing begins goes out through TextKept. Nothing is stored here, that is left to the listeners.
 */
#include "SupportConversationPopup.h"

#include "engine/Text.h"

void SupportConversationPopup::Setup(const std::vector<std::string>& earlier, const std::string& prefill,
                                     const std::string& file) {
    // Add shows it again, so the list stays hidden for a player who has no messages yet.
    letters->Object().SetActive(false);
    for (const std::string& message : earlier) Add(message);
    thanks->SetActive(false);
    entry->SetText(prefill);
    fileText->text = TextShaper::Literal(file);
    OnPopupClosingBegins.Add(this, [this] { TextKept.Raise(entry->text); });
}

void SupportConversationPopup::Add(const std::string& message) {
    messagePrefab.Create(*messages)->GetInChildren<Label>()->text = TextShaper::Literal(message);
    messages->LayOut();
    letters->Object().SetActive(true);
    // Needs the height that LayOut has just worked out. A content of 300 gives a height of 300,
    // one of 600 stops at 420.
    letters->Object().height = std::min(messages->height, tallestLetters);
    letters->SetPosition({0, 0});  // the latest
}

void SupportConversationPopup::Update(float) { sendButton->interactable = !Trimmed(entry->text).empty(); }

void SupportConversationPopup::OnSendPressed() {
    const std::string message = Trimmed(entry->text);
    if (IsClosing() || message.empty()) return;
    // Emptied once the copy is taken, so that closing the page does not hand the sent text to
    // TextKept as well.
    entry->SetText("");
    Add(message);
    thanks->SetActive(true);
    Written.Raise(message);
}

void SupportConversationPopup::InitWithSpoofData() {
    Setup({"My rocket flew away!", "It came back."}, "", "brevlin/SupportLetters.ds");
}

void SupportConversationPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("messagePrefab", messagePrefab).Required();
    fields("letters", letters).Required();
    fields("messages", messages).Required();
    fields("thanks", thanks).Required();
    fields("fileText", fileText).Required();
    fields("entry", entry).Required();
    fields("sendButton", sendButton).Required();
    fields.Operation("OnSendPressed", &SupportConversationPopup::OnSendPressed).Required();
}
