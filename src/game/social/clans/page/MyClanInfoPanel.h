#pragma once
#include "engine/Widgets.h"

// The component of Frames/ClanHeader: the player's clan, how many are in it, and a button for all about it.
class MyClanInfoPanel : public Component {
public:
    void ShowOnline(int count);  // from now on it shows how many members are in the chat

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void UpdateInfo();
    void MoreButtonPressed();

    std::optional<int> online;
    Ref<Image> ownClanBadge;
    Ref<Label> ownClanName, ownClanCounter;
    Ref<SceneObject> ownClanOnline, ownClanMore;
};
