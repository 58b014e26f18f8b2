#pragma once
#include "game/save/BaseSaveDataModel.h"

// The member "Data" of a save: an entry for each model, under the model's stored name.  Nothing in it changes once it
// is made, so any thread may write it.
struct SaveDictionary {
    struct Entry {
        std::string name;
        std::shared_ptr<const BaseSaveDataModel> record;  // a copy of a model, which becomes JSON only when written
        Json stored = {};                                 // without a record: the entry as it was read

        Json ToJson() const;
    };
    std::vector<Entry> entries;

    const Entry* Find(std::string_view name) const;

    Json ToJson() const;
    static SaveDictionary FromJson(const Json& json);  // throws DataError unless it is an object
};
