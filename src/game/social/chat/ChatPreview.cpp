/*
 * Fills the popup with the player's name, face and the text he left unsent, and keeps what he
 * types within the byte limit of ChatController. Pressing send and ending the edit both lead to
 * OnTextEditFinished, which closes the popup and then raises the shortened text. The text left in
 * the field goes out separately, through TextKept, when closing begins.
 */
#include "ChatPreview.h"

#include "ChatController.h"
#include "base/TextElements.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/PlayerProfileManager.h"

static std::string Shortened(const std::string& text) {
    return std::string(PrefixInBytes(text, ChatController::MessageCharacterLimit));
}

void ChatPreview::Setup(const std::string& defaultText) {
    const PlayerProfileManager& profile = *SocialServices::Current().profile;
    playerName->text = profile.GetPlayerName();
    playerFace->Show(profile.PictureOf(profile.Profile().icon), profile.Profile().level);
    playerFace->SetCrowned(SocialServices::Current().clans->IsLocalPlayerOwnerOfCurrentClan());
    inputMessage->SetText(defaultText);
    OnPopupClosingBegins.Add(this, [this] { TextKept.Raise(inputMessage->text); });
}

void ChatPreview::Update(float) { sendButton->interactable = !Trimmed(inputMessage->text).empty(); }

void ChatPreview::OnTextChanged(const std::string& text) {
    // The size is in bytes: 125 emoji of four bytes each already fill the 500. Only a longer text
    // is set anew, so a shortened one is left alone if setting it is reported as a change.
    if (text.size() > ChatController::MessageCharacterLimit) inputMessage->SetText(Shortened(text));
}

void ChatPreview::OnTextEditFinished(const std::string& text) {
    // The button and the end of editing may both call this for one message; once the popup is
    // closing, the later call is dropped.
    if (IsClosing()) return;
    OnCloseButtonPressed();
    TextEditFinishedEvent.Raise(Shortened(text));
}

void ChatPreview::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("inputMessage", inputMessage).Required();
    fields("playerFace", playerFace).Required();
    fields("playerName", playerName).Required();
    fields("sendButton", sendButton).Required();
    fields.Operation("OnTextChanged", &ChatPreview::OnTextChanged).Required();
    fields.Operation("OnTextEditFinished", &ChatPreview::OnTextEditFinished).Required();
    fields.Operation("OnSendPressed", &ChatPreview::OnSendPressed).Required();
}
