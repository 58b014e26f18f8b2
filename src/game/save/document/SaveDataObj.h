#pragma once
#include "SaveDictionary.h"
#include "packages/gamemanager/PlayerState.h"

// The game's part of the player-state document, on the device and on the server alike.
struct SaveDataObj : PlayerState {
    SaveDictionary Data;
    std::string oldForm;  // the text that Data was split from, if the save had only "m_data".  It is never written.

    Json ToJson() const override { return {{"m_data", ""}, {"Data", Data.ToJson()}}; }
    static SaveDataObj FromJson(const Json& document);  // throws DataError if it cannot be split into entries
};
