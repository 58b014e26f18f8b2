#pragma once
#include "game/framework/widgets/AvatarView.h"

class PlayerProfileManager;

// Shows the player's own face, and his name if it has a label for it, and follows them.
class OwnPortrait : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void UpdateView();
    Ref<PlayerProfileManager> profile;
    Ref<AvatarView> face;
    Ref<Label> playerName;
};
