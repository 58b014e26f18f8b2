#pragma once
#include "base/Base.h"

class AbstractPopupController;

ENUM(ClanStateChange, None, JoinRequestAccepted, Promoted, Demoted, Kicked, DemotedAndKicked);

// What has become of the player's clan membership, and has not been told yet.
class IClanNotices : public Tracked {
public:
    virtual ClanStateChange LatestClanStateChangeToShowPlayer() const = 0;
    virtual void MarkLatestClanStateChangeAsShown() = 0;
    virtual void ClearPendingRequest() = 0;  // the request to join that was accepted
    virtual Ref<AbstractPopupController> CreatePopup(ClanStateChange change) = 0;  // set up, but not launched
};
