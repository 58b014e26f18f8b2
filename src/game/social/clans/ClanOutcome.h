#pragma once
#include "base/Base.h"

// How an operation of clans, their chat or their gifts ended.  Each one ends in one of these ways, and tells it once.
enum class ClanOutcome {
    Done,
    Refused,   // the server said no
    Failed,    // its answer makes no sense
    NotSent,   // there is no connection
    Outdated,  // the player or his clan has changed meanwhile: it says nothing about the present one
    Unseen,    // there was no answer, or not in time: it may be done all the same, and the page shows how it ends
};

template<class T> struct ClanReply {
    ClanOutcome outcome = ClanOutcome::Failed;
    T data{};  // only when it is done
    bool IsDone() const { return outcome == ClanOutcome::Done; }
};
