#pragma once
#include "game/social/clans/ClanController.h"

// The news of the player's membership, as the home screen tells them.
class ClanNotices : public IClanNotices {
public:
    explicit ClanNotices(ClanController& clans) : clans(clans) {}
    ClanStateChange LatestClanStateChangeToShowPlayer() const override {
        return clans.LatestClanStateChangeToShowPlayer();
    }
    void MarkLatestClanStateChangeAsShown() override { clans.MarkLatestClanStateChangeAsShown(); }
    void ClearPendingRequest() override { clans.ClearPendingRequest(); }
    Ref<AbstractPopupController> CreatePopup(ClanStateChange change) override;

private:
    ClanController& clans;
};
