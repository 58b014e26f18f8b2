#pragma once
#include "MedallionRow.h"
#include "engine/Scene.h"

class Label;

// Says where its object stands among the home page's medallions, and moves it there in its first frame.  Rows of the
// table get one; a medallion that comes and goes during a visit carries its own.  Outside the home page it does
// nothing.
class MedallionHUDPositioning : public Component {
public:
    ::HudColumnPosition HudColumnPosition = ::HudColumnPosition::Left;
    int PositionPriority = 0;

    void Started() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> debugLabel;
};
