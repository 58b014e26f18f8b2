/*
 * Gives the page that opens it a text field and two events: one with the text to send, the other
 * with whatever stands in the field as the popup begins to close.
 */
#pragma once
#include "engine/TextEntry.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/AvatarView.h"

// Where the player writes a message for his clan.
class ChatPreview : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ClanChatEntry_ChatPreview";
    // The text is cut to MessageCharacterLimit bytes, but may still be blank or rude; whoever
    // listens must check it.
    Event<const std::string&> TextEditFinishedEvent;
    Event<const std::string&> TextKept;  // it closes, whether he sends it or not

    void Setup(const std::string& defaultText);
    void ActivateInputField() { inputMessage->SetFocus(true); }
    void InitWithSpoofData() override { Setup(""); }
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void OnTextChanged(const std::string& text);
    void OnTextEditFinished(const std::string& text);
    void OnSendPressed() { OnTextEditFinished(inputMessage->text); }

    Ref<TextEntry> inputMessage;
    Ref<AvatarView> playerFace;
    Ref<Label> playerName;
    Ref<Button> sendButton;
};
