/*
 * Records about gifts that were claimed, missed, offered or exchanged through the inbox, two of
 * which are filled step by step through their methods.
 */
#pragma once
#include "base/Base.h"

struct GiftClaimedSignal {
    std::string Context;
    int CoinsAdded = 0;
    std::map<std::string, int> BoostsAdded = {};  // all that was given, also the coins
    bool BonusGiftOffered = false, BonusGiftRedeemed = false;
    int InfiniteLivesAdded = 0;

    // Adds to what is there, so an item given in two parts is reported as one sum.
    void AddPayout(const std::string& item, int quantity);
};
struct GiftMissedSignal {
    std::string Context;
};
struct WelcomeBackGiftClaimedSignal {
    std::string Identifier, Context;
    std::map<std::string, int> Payouts;
};
struct WelcomeBackGiftPopupShownSignal {
    std::string Identifier, Context, Outcome;
};

// Presents from the server's inbox.
struct GetInboxSignal {
    // The key joins the gift's number and its sender, so equal numbers from different senders stay
    // apart.
    std::map<std::string, std::string> Gifts;               // kind by id
    void AddLife(int giftId, const std::string& senderId);  // "": an unknown sender
};
struct BuildRedeemGiftSignal {
    std::vector<std::string> Gifts;
};
struct GiveGiftsWithUniqueIdsSignal {
    std::vector<std::string> GiftsWithUniqueIds;
};
struct AcceptRedeemGiftsSignal {
    std::vector<bool> GiftsAccepted;
};
