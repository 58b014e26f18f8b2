#pragma once
#include "ISocialLogger.h"

// Stands in for the login of a real social network, and asks only for a name.  The same name is the same account.
class TestSignIn : public ISocialLogger, public Tracked {
public:
    using Answered = std::function<void(const std::string& name)>;  // empty: the player doesn't want to
    std::function<void(Answered answered)> askPlayer;               // without it every login fails

    bool IsLoggedIn() const override { return !name.empty(); }
    SocialAuth Auth() const override { return {name, "test:" + name}; }
    Task<LoginResult> Login() override;
    void Logout() override { name.clear(); }

private:
    std::string name;
};
