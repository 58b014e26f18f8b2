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

// Reads the old form of a save, which is no longer written.  Throws DataError if it cannot be split into entries.
ModelSet Deserialize(const std::string& playerData);

bool HasUnreadableEntries(const ModelSet& set);

}
