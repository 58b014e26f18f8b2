#pragma once
// Converts between the player's models and the entries of a save.  An entry that fails costs no other, and is not lost.
#include "SaveDictionary.h"
#include "game/save/ModelSet.h"

namespace SerializationService {

// Models come first, then what is carried.  A model that fails keeps its entry of `last`.  A carried entry that has a
// model's name could not be read: it is written in the model's place while the model is untouched.
SaveDictionary ConvertToSaveModels(ModelSet set, const SaveDictionary* last = nullptr);

// An entry that is unknown or cannot be read is carried.
ModelSet ConvertFromSaveModels(const SaveDictionary& dictionary);

// One model of a save, whether that was read or is about to be written.  Nothing if it lacks it, or can't be read.
std::shared_ptr<const BaseSaveDataModel> FindModel(const SaveDictionary& dictionary, const std::type_info& type);
template<class Model> std::optional<Model> ReadModel(const SaveDictionary& dictionary) {
    auto model = std::static_pointer_cast<const Model>(FindModel(dictionary, typeid(Model)));
    return model ? std::optional(*model) : std::nullopt;
}

// The old form of a save is only read.  These throw DataError if it cannot be split into entries.
SaveDictionary SplitOldForm(const std::string& playerData);
inline ModelSet Deserialize(const std::string& playerData) { return ConvertFromSaveModels(SplitOldForm(playerData)); }

Json UnreadableEntries(const ModelSet& set);  // the carried ones that belong to a model of this build

}
