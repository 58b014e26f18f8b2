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

// The old form of a save is only read.  These throw DataError if it cannot be split into entries.
SaveDictionary SplitOldForm(const std::string& playerData);
inline ModelSet Deserialize(const std::string& playerData) { return ConvertFromSaveModels(SplitOldForm(playerData)); }

Json UnreadableEntries(const ModelSet& set);  // the carried ones that belong to a model of this build

}
