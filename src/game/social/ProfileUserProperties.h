#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class PlayerProfileManager;

// The name and the face that other players see.
class ProfileUserProperties : public IUserPropertyProvider {
public:
    explicit ProfileUserProperties(const PlayerProfileManager& profile) : profile(profile) {}
    Json GetUserProperties() const override;

private:
    const PlayerProfileManager& profile;
};
