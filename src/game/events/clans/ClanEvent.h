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
    ClanDataModel OwnClan() const;  // its name and badge as they were last known
    bool IsVisible() const override { return HasReachedVisibilityLevel() && (IsInClan() || IsEventStarted()); }
    bool CanAddCollectibles() const override;
    void ShowClans();  // where the player may look for one
    Reached ReachedForAnalytics() const override { return IsInClan() ? RankedEvent::ReachedForAnalytics() : Reached(); }

    // What each member of a clan has collected, best first.  At the end, without a rank, those who joined too late.
    std::vector<RankedRow> MemberRows(const ClanMembers& members, std::vector<ScoreModel> scores) const;

protected:
    std::vector<FSMState> States() override;
    ClanController& Clans() const;
    bool IsNotInClan() const { return !IsInClan(); }
    bool HasJoinedTooLate() const;                      // the player has, and another clan than his first
    virtual bool IsForfeited() const { return false; }  // after the end: the prize is lost
    MedallionFace Invitation(const RankedEventLook& look, const std::string& words,
                             std::function<void(const std::string& context)> open) const;

private:
    // A rule that waits until it is known which clan the player is in.
    std::function<bool()> WhenClanIsKnown(bool (ClanEvent::*rule)() const) const {
        return [this, rule] { return (this->*rule)() && IsClanKnown(); };
    }
    bool IsClanKnown() const;
    bool IsPromotable() const;  // a player who has left his clan is not invited again
    bool IsNotPromotable() const { return !IsPromotable(); }
    bool CanBegin() const { return IsInClan() && IsEventStarted() && HasAllRequiredAssetBundles(); }
    bool CanInvite() const { return IsVisible() && IsEventStarted() && HasAllRequiredAssetBundles(); }
    bool IsParticipating() const { return Collected() > 0 && IsRegistered(); }
    bool IsOver() const { return IsClosed() || HasCompleted(); }
    bool Counts(const ClanMember& member, bool hasScore) const;
};
