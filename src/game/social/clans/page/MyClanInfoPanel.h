#pragma once
#include "engine/Widgets.h"

// The component of Frames/ClanHeader: the player's clan, how many are in it, and a button for all about it.
class MyClanInfoPanel : public Component {
public:
    void ShowOnline(int count);  // members who are in the chat; 0, as long as nobody knows: all members

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void UpdateInfo();
    void MoreButtonPressed();

    int online = 0;
    Ref<Image> ownClanBadge;
    Ref<Label> ownClanName, ownClanCounter;
    Ref<SceneObject> ownClanOnline, ownClanMore;
};
