#pragma once
#include "BaseSaveDataModel.h"

// One copy of the player's progress, outside the registry.
struct ModelSet {
    std::vector<std::unique_ptr<BaseSaveDataModel>> models;
    Json carried = Json::object();  // by stored name: the entries that this build does not know, or cannot read

    BaseSaveDataModel* Find(const std::type_info& type) const;
    template<class Model> Model* Find() const { return static_cast<Model*>(Find(typeid(Model))); }

    // Folds the server's copy into this one, model by model.  What only one of them has is kept; of a carried entry
    // that both have, the server's.  An untouched model is replaced whole; so is one whose merge drops one copy, if
    // this set began without a save and meets the server's for the first time.
    MergeResult Merge(ModelSet remote, bool beganEmpty = false);
};
