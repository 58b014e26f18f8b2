/*
 * Gives the home screen's features one object through which to reach the mascot: speeches, zoom,
 * animations, pausing and the time spent loitering. It works on a DialogueProvider and a
 * DialogueConditionsController that are handed in, and owns neither. Questions about the style of
 * a speech go through one private check, HasStyle.
 */
#pragma once
#include "game/mascot/dialogue/DialogueData.h"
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
    bool IsFocusedDialogue(const std::string& id) const override { return HasStyle(id, DialogueStyleEnum::Focused); }
    bool IsNormalDialogue(const std::string& id) const override { return HasStyle(id, DialogueStyleEnum::Normal); }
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
    bool HasStyle(const std::string& id, DialogueStyleEnum style) const;
    // Bound once in the constructor as references, so both must outlive the mascot.
    DialogueProvider& dialogues;
    DialogueConditionsController& conditions;
};
