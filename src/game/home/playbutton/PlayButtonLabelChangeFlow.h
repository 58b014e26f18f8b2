#pragma once
#include "game/framework/Flow.h"

class PlayButtonLabel;

// The step in which the play button rolls on to the next level, or turns into the button of a mini-game.
class PlayButtonLabelChangeFlow : public Flow {
public:
    explicit PlayButtonLabelChangeFlow(Ref<PlayButtonLabel> label) : label(std::move(label)) {}
    std::string GetFlowName() const override { return "PlayButtonLabelChangeFlow"; }
    Routine Run() override;

private:
    const Ref<PlayButtonLabel> label;
};
