#pragma once
#include "base/Base.h"

// The clan that the player belongs to, as his profile, the leaderboards and the levels see it.  Clans keep it up to
// date; until they do, there is none.
class OwnClan : public Tracked {
public:
    struct Info {
        std::string id, name, badge;
        std::string region;    // its code
        bool flagged = false;  // by moderation: the name must not be shown
        bool operator==(const Info&) const = default;
    };
    const std::optional<Info>& Current() const { return info; }
    std::string Id() const { return info ? info->id : ""; }
    void Set(std::optional<Info> clan) {
        info = std::move(clan);
        Changed.RaiseGuarded("the player's clan");
    }
    Event<> Changed;

    bool hasJoinRequest = false;            // the player has asked to join one
    std::function<void()> refresh = [] {};  // asks the server again

private:
    std::optional<Info> info;
};
