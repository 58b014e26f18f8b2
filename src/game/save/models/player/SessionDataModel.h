#pragma once
#include "game/framework/signals/AdSignals.h"
#include "game/save/BaseSaveDataModel.h"

// One play session and what happened in it.
struct SessionData {
    using Counts = std::map<std::string, int>;

    int SessionNumber = 0;                               // from 1
    DateTime StartTime, EndTime;                         // the end is the last sign of life so far
    int ActiveDays = 0;                                  // carried from session to session
    Counts AdsRequested, AdsShown, AdsSeen, AdsClicked;  // by provider
    Counts AdsSeenContext;                               // by placement
    std::map<PromoType, Counts> CrossPromoShown;         // by the promoted game
    int ClanGiftsSent = 0, ClanMessagesSent = 0, ClanMessagesBlockedProfanity = 0, ClanMessagesBlockedSpam = 0;

    int Duration() const;  // in seconds
    int AdsUnfilled() const;
    void Describe(Fields& fields);
};

// The current play session.  A merge keeps this device's, and only raises its number and the count of active days.
struct SessionDataModel : SaveDataModel<SessionDataModel> {
    SessionData Session;

    void Describe(Fields& fields) override { fields("session", Session); }
    MergeResult Merge(const SessionDataModel& other);
    void Reset() override { Session = {}; }
};

struct SessionCompletedSignal {
    SessionData Session;
};
