#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// A new player's first minutes.
struct FTUESettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.ftue-settings-model.v1";
    bool autoStartFirstLevel = false;  // in place of the home screen
    int minSequentialLevel = 0,
        maxSequentialLevel = 0;  // from the first up to the second, a win leads straight to the next level
    int firstStepDialogueNumber = 0, secondStepDialogueNumber = 0,
        thirdStepDialogueNumber = 0;  // places in ftueDialogueSteps
    std::vector<std::string> ftueDialogueSteps;
    float kitchenPanDuration = 0;  // seconds
    std::string audioCueCurtainsClosing;
    std::string returningUserDialogueStep;

    void Describe(Fields& fields) override {
        fields("autoStartFirstLevel", autoStartFirstLevel);
        fields("minSequentialLevel", minSequentialLevel);
        fields("maxSequentialLevel", maxSequentialLevel);
        fields("firstStepDialogueNumber", firstStepDialogueNumber);
        fields("secondStepDialogueNumber", secondStepDialogueNumber);
        fields("thirdStepDialogueNumber", thirdStepDialogueNumber);
        fields("ftueDialogueSteps", ftueDialogueSteps);
        fields("kitchenPanDuration", kitchenPanDuration);
        fields("audioCueCurtainsClosing", audioCueCurtainsClosing);
        fields("returningUserDialogueStep", returningUserDialogueStep);
    }
};
