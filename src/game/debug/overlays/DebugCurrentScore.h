#pragma once
#include "engine/Widgets.h"

// Shows the score of whichever level is played.  Between levels it keeps the last one.
class DebugCurrentScore : public Component {
public:
    void Update(float) override;
    void Describe(Fields& fields) override { fields("scoreValue", scoreValue).Required(); }

private:
    Ref<Label> scoreValue;
};
