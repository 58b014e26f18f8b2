#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class ClanController;
class PlayerProfileManager;

// The name, the face and the clan that other players see.
class ProfileUserProperties : public IUserPropertyProvider {
public:
    ProfileUserProperties(const PlayerProfileManager& profile, const ClanController& clans)
        : profile(profile),
          clans(clans) {}
    Json GetUserProperties() const override;

private:
    const PlayerProfileManager& profile;
    const ClanController& clans;
};
