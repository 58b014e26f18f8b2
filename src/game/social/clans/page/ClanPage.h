#pragma once
#include "engine/Scene.h"

// What one tab of the clans' page shows.  The page tells it when the player sees it and when he no longer does: its
// object stays active while another page of the main menu shows.
class ClanPage : public Component {
public:
    virtual void PreLoad() {}  // asks for what it shows, before the player comes here
    virtual void Opened() {}
    virtual void Closed() {}
    virtual void OnClanChanged() {}  // while it is open
};
