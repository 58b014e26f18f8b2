#pragma once
#include "base/Base.h"

class ISocial : public Tracked {
public:
    virtual void SyncProfile() = 0;
    virtual void UpdateTrophyValue() {}  // a level was won again
    virtual bool HasClanOrJoinRequest() const = 0;
    virtual void RefreshCurrentClan() = 0;
};
