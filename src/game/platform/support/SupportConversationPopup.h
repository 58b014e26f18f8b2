#pragma once
#include "engine/Template.h"
#include "engine/TextEntry.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/widgets/ScrollRects.h"

// The player writes to support, and sees what he has written before.
class SupportConversationPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SupportConversationPopup";
    Event<std::string> Written;
    Event<std::string> TextKept;  // it closes with this text, which he has not written down

    void Setup(const std::vector<std::string>& earlier, const std::string& prefill, const std::string& file);
    void InitWithSpoofData() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void OnSendPressed();
    void Add(const std::string& message);

    static constexpr float tallestLetters = 420;  // then they scroll
    Template<SceneObject> messagePrefab;
    Ref<AutoScrollRect> letters;
    Ref<SceneObject> messages, thanks;
    Ref<Label> fileText;
    Ref<TextEntry> entry;
    Ref<Button> sendButton;
};
