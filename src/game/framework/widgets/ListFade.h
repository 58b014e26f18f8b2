#pragma once
#include "engine/Scene.h"

// The lower edge of Frames/List, into which the last row in sight fades: so one sees that more follow.
class ListFade : public Component {
public:
    bool isCovered = false;  // a whole row is held there

    void LateUpdate(float seconds) override;
};
