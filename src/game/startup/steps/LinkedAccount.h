#pragma once
#include "packages/gamemanager/GMSocialService.h"

// Whether the player can be recognised on another device.
inline bool HasLinkedAccount(const GMSocialService& social) {
    using enum SocialNetwork;
    return std::ranges::any_of(std::array{AppleID, Facebook, FacebookLimited},
                               [&](SocialNetwork network) { return social.IsSocialNetworkLinked(network); });
}
