#pragma once
#include "game/RunningGame.h"
#include "game/save/document/SerializationService.h"

// For tests of the models and their records.  The game is there for its clock and version.
struct SaveModels : RunningGame {
    static ModelSet Read(const std::string& dictionary) {
        return SerializationService::ConvertFromSaveModels(SaveDictionary::FromJson(ParseJson(dictionary)));
    }
    static std::string Write(ModelSet set) {
        return PrintJson(SerializationService::ConvertToSaveModels(std::move(set)).ToJson());
    }
};
