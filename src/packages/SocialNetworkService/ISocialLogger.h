#pragma once
#include "packages/gamemanager/SocialModels.h"

ENUM(LoginResult, Success, TokenExpired, Cancelled, UnknownError);

// A social network's own login on this device.
class ISocialLogger {
public:
    virtual ~ISocialLogger() = default;
    virtual bool IsLoggedIn() const = 0;
    virtual SocialAuth Auth() const = 0;  // once logged in
    virtual Task<LoginResult> Login() = 0;
    virtual void Logout() = 0;
};
