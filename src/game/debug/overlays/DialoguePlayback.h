#pragma once
#include "engine/Widgets.h"
#include "game/mascot/dialogue/DialogueData.h"

// Has the mascot say one dialogue after another, with the debug menu out of the way.
class DialoguePlayback : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/DialoguePlayback";
    static void Play(std::vector<DialogueData> dialogues, int index);  // at home; elsewhere nothing happens

    void Describe(Fields& fields) override;

private:
    void PlayDialogue(int index);  // or the nearest one
    void PlayNext() { PlayDialogue(currentIdx + 1); }
    void PlayPrevious() { PlayDialogue(currentIdx - 1); }
    void ShowUI();

    std::vector<DialogueData> allData;
    int currentIdx = 0;
    Ref<Label> currentlyPlayingLabel;
};
