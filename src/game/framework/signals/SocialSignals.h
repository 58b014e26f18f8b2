/*
 * Records about clan chat, clan membership, antisocial behaviour and leaderboards, carrying values
 * without any logic.
 */
#pragma once
#include "AppSignals.h"

struct ClanChatMessageSentSignal {
    bool SentSuccessfully = false, BlockedByProfanityFilter = false, BlockedBySpamFilter = false;
};
struct ChatOptionChangedSignal {  // the player has switched the clan chat on or off
    bool IsActive = false;
};
struct ClanGiftSentSignal {};
struct ClanRequestLivesSignal {};
struct ClanJoinedSignal {
    std::string Context;
    int CoinsSpent = 0;
};
struct ClanLeftSignal {
    std::string Context;
    bool PermanentKick = false;
};
struct AntiSocialBehaviourSignal {
    std::string Context;
    bool IsPermanent = false;
};
// The sender chooses the property names, so subscribers can't rely on fixed fields here.
struct LeaderboardInteractionSignal {
    SignalProperties Data;
};
