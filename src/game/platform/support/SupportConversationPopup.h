#pragma once
#include "engine/Template.h"
#include "engine/TextEntry.h"
#include "game/framework/popups/AbstractPopupController.h"

// The player writes to support, and sees what he has written before.
class SupportConversationPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SupportConversationPopup";
    Event<std::string> Written;

    void Setup(const std::vector<std::string>& earlier, const std::string& prefill, const std::string& file);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnSendPressed();
    void Add(const std::string& message);

    static constexpr std::size_t mostShown = 3;
    Template<SceneObject> messagePrefab;
    Ref<SceneObject> messages, thanks;
    Ref<Label> fileText;
    Ref<TextEntry> entry;
    std::deque<Ref<SceneObject>> shown;
};
