#pragma once
#include "AgeGateService.h"

// Removes the social accounts of a player who is too young for them.  The player's save remembers that it is due, and
// it is tried again until it is done.
class SocialUnlinkerForUnderageUser : public Tracked {
public:
    SocialUnlinkerForUnderageUser(Player& player, AgeGateService& ages);

    std::function<Task<bool>()> unlink;  // whether no link is left; set by the feature that links accounts

private:
    void HandleSocialLinkingForUserOfAge();
    void TryToUnlinkUser();
    Task<> Run();

    Player& player;
    AgeGateService& ages;
    Task<> running;
};
