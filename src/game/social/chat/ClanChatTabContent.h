#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/social/clans/page/ClanPage.h"

class ChatController;
class ClanChatListView;
class ClanLifeRequests;
class MyClanInfoPanel;

// The clan's chat: its log, and the buttons to ask for lives, to write, and for the leader to let players in.
class ClanChatTabContent : public ClanPage {
public:
    void Created() override;
    void PreLoad() override;
    void Opened() override;
    void Closed() override;
    void OnClanChanged() override { QueueUpdate(); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void QueueUpdate() { needsUpdate = true; }
    void OnOtherLog();
    void UpdateChat();
    void UpdateButtons();

    void PostGiftRequest();
    Task<> AskForLives();
    void OnChatButtonPressed();
    void Keep(const std::string& text) { previewChatText = text; }
    void SendText(const std::string& text);
    Task<> RefuseText();
    void OnRequestButtonPressed();

    Ref<ChatController> chat;
    Ref<ClanLifeRequests> lives;
    bool isOpen = false, needsUpdate = false;
    Task<> fetchingRequests;
    std::string previewChatText;  // that has not been sent
    Ref<ClanChatListView> chatContent;
    Ref<MyClanInfoPanel> chatHeader;
    Ref<Button> livesButton, requestButton;
    Ref<Label> requestLabel, livesTimerLabel;
    Ref<SceneObject> chatButton, chatInactiveButton, livesInactiveButton;
    Ref<Animator> buttonAlerts;
};
