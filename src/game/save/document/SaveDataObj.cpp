/*
 * Reads the player-state document in either of its forms: entries under "Data", or a text of JSON
 * in "m_data" that is split into such entries.
 */
#include "SaveDataObj.h"

#include "SaveJson.h"
#include "SerializationService.h"

namespace {
struct StoredSaveDataObj {
    std::string oldForm;
    SaveDictionary data;
    void Describe(Fields& fields) {
        fields("m_data", oldForm);
        fields("Data", data);
    }
};
}

SaveDataObj SaveDataObj::FromJson(const Json& document) {
    StoredSaveDataObj stored;
    ::FromJson(document, stored, saveJsonStyle);
    SaveDataObj save;
    save.Data = std::move(stored.data);
    // "Data" wins if it has entries. A blank "m_data", as ToJson writes it, is not split, so a
    // save without entries reads as empty.
    if (save.Data.entries.empty() && stored.oldForm.find_first_not_of(" \t\r\n") != std::string::npos) {
        save.Data = SerializationService::SplitOldForm(stored.oldForm);
        save.oldForm = std::move(stored.oldForm);
    }
    return save;
}
