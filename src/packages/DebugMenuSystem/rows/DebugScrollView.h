#pragma once
#include "engine/Engine.h"
#include "engine/Widgets.h"

// Glides and takes the wheel in real time, since testers may have stopped the game's.
class DebugScrollView : public ScrollView {
public:
    void Update(float) override { ScrollView::Update(Engine::Current().realDelta); }
};
