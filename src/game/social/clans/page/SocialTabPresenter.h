#pragma once
#include "game/menu/pages/TabBarIconPresenter.h"

// The number on the clans' button: of players who ask to join, and of members who ask for lives.  A player who could
// have a clan, but has none, sees a "!".
class SocialTabPresenter : public TabBarIconPresenter {
public:
    SocialTabPresenter();

private:
    TabBadge Badge() const override;
};
