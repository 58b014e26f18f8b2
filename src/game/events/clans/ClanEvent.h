#pragma once
#include "game/events/leagues/RankedEvent.h"
#include "game/social/clans/ClanMember.h"

class ClanController;

// Base of the events that players take part in with their clan.  Who has none is invited to join one, and who changes
// clans while the event runs is out.
class ClanEvent : public RankedEvent {
public:
    using RankedEvent::RankedEvent;
    bool IsInClan() const;
    bool CanAddCollectibles() const override;

    // What each member of a clan has collected, best first.  At the end, without a rank, those who joined too late.
    std::vector<RankedRow> MemberRows(const ClanMembers& members, std::vector<ScoreModel> scores) const;

protected:
    ClanController& Clans() const;
    bool IsNotInClan() const { return !IsInClan(); }
    bool HasJoinedTooLate() const;  // the player has, and another clan than his first
    bool IsPromotable() const;      // a player who has left his clan is not invited again
    bool IsNotPromotable() const { return !IsPromotable(); }

    // A rule for a state that waits until it is known which clan the player is in.
    template<class T> std::function<bool()> WhenClanIsKnown(bool (T::*rule)() const) const {
        return [this, rule = When(rule)] { return rule() && IsClanKnown(); };
    }

private:
    bool IsClanKnown() const;
    bool Counts(const ClanMember& member, bool hasScore) const;
};
