/*
 * Makes up a chat log and puts it straight into the list, without a ChatController or a clan.
 * MakeLog repeats a few fixed lines that cover messages, a notice and requests, both the player's
 * own and those of others. Started shows the page and then fills its list.
 */
#include "ClanChatSample.h"

#include "ClanChatListView.h"
#include "ClanChatTabContent.h"
#include "game/framework/time/TimeUtils.h"

std::vector<ChatEntry> ClanChatSample::MakeLog(int count) {
    struct Line {
        ChatEntryType type;
        const char *name, *icon;
        int level;
        const char* text;
        bool isOwn = false;
    };
    using enum ChatEntryType;
    static const Line lines[] = {
        {eChat, "Clementine", "rabbit", 55, "Good morning, chefs! Who is up for a few levels after breakfast? 🥞"},
        {eSystem, "Minty", "koala", 12, ""},
        {eChat, "Minty", "koala", 12, "Hello everyone! 🥰"},
        {eGiftRequest, "Paprika", "tiger", 47, ""},
        {eChat, "Biscuit", "dog", 23, "Welcome, Minty! I finally beat the honey level 🍯🎉", true},
        {eGiftRequest, "Biscuit", "dog", 23, "", true},
    };
    std::vector<ChatEntry> log;
    for (int i = 0; i < count; ++i) {
        // For a count of 8, entries 6 and 7 repeat the first two lines but have the ids "6" and
        // "7", so each gets a line of its own.
        const Line& line = lines[std::size_t(i) % std::size(lines)];
        ChatEntry entry{.type = line.type, .id = std::to_string(i), .isOwn = line.isOwn, .isAuthorMember = true};
        // Oldest first and a minute apart: of 6 entries the first is 360 seconds old, the last 60.
        // The factor turns seconds into milliseconds.
        entry.timeStamp = std::uint64_t(TimeUtils::GetUtcNow() - 60 * (count - i)) * 1000;
        entry.author.displayName = line.name;
        entry.author.icon = line.icon;
        entry.author.level = line.level;
        entry.author.gmId = "sample-" + entry.author.displayName;
        entry.message.MessageId = entry.id;
        entry.message.FilteredMessage = line.text;
        entry.message.MessageType =
            line.type == eSystem ? ChatMessageType::AdminClanPlayerJoined : ChatMessageType::Player;
        entry.request.attributes.contributors = {"a", "b", "c"};
        log.push_back(std::move(entry));
    }
    return log;
}

void ClanChatSample::Started() {
    // The page has to be active first, as the search for the list below doesn't include inactive
    // objects.
    Object().GetInChildren<ClanChatTabContent>(/*inactiveToo=*/true)->Object().SetActive(true);
    Object().GetInChildren<ClanChatListView>()->PopulateList(MakeLog(6));
}
