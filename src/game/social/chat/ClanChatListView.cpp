/*
 * Keeps one line on the screen for each entry id and brings the lines up to date with the log it
 * is given. PopulateList reuses the lines it knows, creates those it lacks and destroys those
 * whose entries are gone, then decides whether to go to the bottom. The scrolling itself is left
 * to LateUpdate, over several frames, which also refreshes the ages of the lines.
 */
#include "ClanChatListView.h"

#include "game/framework/widgets/ActionTooltip.h"
#include "game/framework/widgets/ListView.h"
#include "game/social/popups/ReportPopups.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"

static constexpr float atTheEnd = 0.01f, secondsBetweenTimes = 10;

void ClanChatListView::Created() {
    chatList->Scroll().OnEndDragLowerLimitEvent.Add(this, [this] { ScrollListRequestsUpdate.Raise(); });
}

const Template<ClanChatEntry>& ClanChatListView::TemplateFor(const ChatEntry& entry) const {
    switch (entry.type) {
    case ChatEntryType::eChat: return entry.isOwn ? playerChatItem : baseChatItem;
    case ChatEntryType::eGiftRequest: return entry.isOwn ? playerGiftItem : baseGiftItem;
    default: return baseSystemItem;
    }
}

// The bottom of the list is at y = 0, the position that LateUpdate sets.
bool ClanChatListView::IsAtEnd() const { return chatList->Scroll().Position().y < atTheEnd; }

void ClanChatListView::PopulateList(const std::vector<ChatEntry>& activeItems, bool isComplete) {
    // Asked before the lines change, as new ones would alter the answer. An empty list counts as
    // being at the end, so the first log opens at its latest line.
    const bool wasAtEnd = lines.empty() || IsAtEnd();
    std::map<std::string, Ref<ClanChatEntry>> before = std::exchange(lines, {});
    bool isAnyNew = false, isOwnNew = false;
    for (const ChatEntry& entry : activeItems) {
        Ref<ClanChatEntry>& line = lines[entry.id];  // a member's later request takes that of his earlier one
        // Taking a line out of before leaves null there, or adds null for an unknown id. What is
        // not null after the loop has no entry any more and is destroyed.
        if (!line) line = std::exchange(before[entry.id], nullptr);
        if (!line) {
            line = TemplateFor(entry).Create(chatList->Rows());
            line->pressed.Add(this, &ClanChatListView::OnEntryPressed);
            isAnyNew = true;
            isOwnNew |= entry.isOwn;
        }
        line->Setup(entry);
        // Counts distinct ids, not entries. For the ids A, R, B, R the second R finds its line
        // again with three lines known, and moves it from place 1 to 2, behind B.
        const int place = int(lines.size()) - 1;
        if (!keepsPlaces && line->Object().SiblingIndex() != place) line->Object().SetSiblingIndex(place);
    }
    // Set only after the loop, so that the first complete log is still put in order. Later calls
    // can't unset it; BeginAnew does.
    keepsPlaces |= isComplete;
    for (auto& [id, line] : before)
        if (line) line->Object().Destroy();
    chatList->ShowRows();
    // The player's own new line is scrolled to even if he was reading further up; those of others
    // don't pull him away.
    if (isOwnNew || (isAnyNew && wasAtEnd)) ForceBottomScroll();
}

void ClanChatListView::BeginAnew() {
    keepsPlaces = false;
    ForceBottomScroll();
}

void ClanChatListView::SetLoading() { chatList->ShowLoading(); }

void ClanChatListView::LateUpdate(float seconds) {
    const bool areLinesShown = chatList->CurrentState() == ListView::State::Rows;
    // Frames count only while the rows are visible and not being dragged, so a scroll asked for
    // during loading is still carried out afterwards.
    if (framesToScroll > 0 && areLinesShown && !chatList->Scroll().IsDragging()) {
        --framesToScroll;
        chatList->Scroll().SetPosition({0, 0});
    }
    if ((secondsSinceTimes += seconds) < secondsBetweenTimes) return;
    secondsSinceTimes = 0;
    for (auto& [id, line] : lines) line->PopulateTime();
}

// ---- Who has written it, and whether he should have ----

void ClanChatListView::OnEntryPressed(ClanChatEntry& line) {
    // A copy for the actions to hold: the line may be destroyed before the player picks one.
    const ChatEntry entry = line.Entry();
    std::vector<ActionTooltip::Action> actions = {
        {"Prompt[Chat_Profile]", [entry] { PlayerProfilePopup::OpenForMember(entry.author); }}};
    if (entry.type == ChatEntryType::eChat && !entry.isOwn)
        actions.push_back({"Prompt[Report]", [entry] { ConfirmReportPopup::OpenForMessage(entry); }});
    tooltip->Show(line.Object(), actions);
}

void ClanChatListView::Describe(Fields& fields) {
    fields("chatList", chatList).Required();
    fields("tooltip", tooltip).Required();
    fields("baseChatItem", baseChatItem).Required();
    fields("playerChatItem", playerChatItem).Required();
    fields("baseSystemItem", baseSystemItem).Required();
    fields("baseGiftItem", baseGiftItem).Required();
    fields("playerGiftItem", playerGiftItem).Required();
}
