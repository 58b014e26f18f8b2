#pragma once
#include "game/menu/services/IHomeMascot.h"

class DialogueConditionsController;
class DialogueProvider;

// The mascot, as the home screen and the features on it know him.  He can speak only while his speech bubble is there.
class HomeMascot : public IHomeMascot {
public:
    HomeMascot(DialogueProvider& dialogues, DialogueConditionsController& conditions)
        : dialogues(dialogues),
          conditions(conditions) {}

    bool IsShowingDialogue() const override;
    bool ShowDialogue(const std::string& id, bool withAnimations, float inTime) override;
    bool IsFocusedDialogue(const std::string& id) const override;
    void SpeechFadeOut() override;
    void ZoomIn() override;
    void ZoomOut() override;

    void PlayAnimations(const std::vector<std::string>& names) override;

    void SetPaused(bool isPaused) override;
    void ResetTimeLoiteringOnHomeScreen() override;
    void IncreaseTimeLoiteringOnHomeScreen() override;

    void OnMenuStarted() override;
    void OnBootFlowComplete() override;

private:
    DialogueProvider& dialogues;
    DialogueConditionsController& conditions;
};
