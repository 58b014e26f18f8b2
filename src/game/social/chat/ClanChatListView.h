#pragma once
#include "ClanChatEntry.h"
#include "engine/Template.h"

class ActionTooltip;
class ListView;

// The lines of the chat.  They are in order of time until the log is complete; then what is new comes at the end, where
// the list stays while the player is there.
class ClanChatListView : public Component {
public:
    void Created() override;
    void LateUpdate(float seconds) override;
    void PopulateList(const std::vector<ChatEntry>& activeItems, bool isComplete = true);  // oldest first
    void SetLoading();
    void BeginAnew();                                 // the next lines are another log, and belong in order of time
    void ForceBottomScroll() { framesToScroll = 3; }  // until the new lines have their places
    Event<> ScrollListRequestsUpdate;                 // the player has let go below the last line
    void Describe(Fields& fields) override;

private:
    const Template<ClanChatEntry>& TemplateFor(const ChatEntry& entry) const;
    bool IsAtEnd() const;
    void OnEntryPressed(ClanChatEntry& line);

    std::map<std::string, Ref<ClanChatEntry>> lines;  // by the ids of their entries
    bool keepsPlaces = false;
    int framesToScroll = 0;
    float secondsSinceTimes = 0;
    Ref<ListView> chatList;
    Ref<ActionTooltip> tooltip;
    Template<ClanChatEntry> baseChatItem, playerChatItem, baseSystemItem, baseGiftItem, playerGiftItem;
};
