#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class AgeGateService;
class GameManagerService;
class SocialFlow;

// Who the player is, as far as his age and his answers permit.
class AccountUserProperties : public IUserPropertyProvider {
public:
    AccountUserProperties(GameManagerService& gameManager, const AgeGateService& ages, const SocialFlow& accounts)
        : gameManager(gameManager),
          ages(ages),
          accounts(accounts) {}
    Json GetUserProperties() const override;

private:
    GameManagerService& gameManager;
    const AgeGateService& ages;
    const SocialFlow& accounts;
};
