#pragma once
#include "ChatEntry.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/AvatarView.h"

// A line in the list of the chat.  It takes its data anew whenever something about it may have changed.
class ClanChatEntry : public Component {
public:
    void Setup(const ChatEntry& data);
    void PopulateTime() { chatTime->text = TextOfAge(entry.timeStamp); }
    const ChatEntry& Entry() const { return entry; }
    Event<ClanChatEntry&> pressed;
    void Describe(Fields& fields) override;

protected:
    virtual void Show() = 0;
    void OnChatEntryPressed() { pressed.Raise(*this); }

    ChatEntry entry;
    Ref<AvatarView> chatFace;  // a notice has none
    Ref<Label> chatText, chatTime;
};

// What a member has written.  The bubble is as wide as its text.
class ClanChatentryNotificationChat : public ClanChatEntry {
public:
    void Describe(Fields& fields) override;

private:
    void Show() override;
    Ref<Label> chatName;
    Ref<SceneObject> chatBubble;
};

// Somebody has joined or left.
class ClanChatEntryNotificationSystem : public ClanChatEntry {
    void Show() override;
};

// A member asks for lives; the others may help.
class ClanChatEntryNotificationLives : public ClanChatEntry {
public:
    void Describe(Fields& fields) override;

private:
    void Show() override;
    void OnHelpButtonPressed();
    Task<> Help();
    void FlyCoin();

    bool isInteractable = true;
    Ref<Button> helpButton;  // not on the player's own request
    Ref<Image> fulfillmentBar;
    Ref<Label> fillingText, helpTooSoonLabel;
    Ref<Animator> livesBar, tooSoon;
};
