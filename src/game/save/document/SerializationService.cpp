/*
 * Turns models into the entries of a save and back, and splits the old form into the same entries.
 * Each entry is converted on its own: a failure is collected for the log while the loop goes on.
 * What can't be read travels as raw JSON in the `carried` part of the ModelSet, from which the
 * next conversion writes it again, so loading and saving must pass the same set along.
 */
#include "SerializationService.h"

#include "SaveJson.h"
#include "game/save/SaveModels.h"
#include "game/save/models/StoredForms.h"

namespace {
// Collects the entries that failed, for one line in the log.
struct EntryFailures {
    std::string list;

    // Runs one conversion and turns an exception into a line of the list. The caller learns from
    // the result whether to fall back to another source for the entry.
    bool Try(const std::string& name, auto convert) {
        try {
            convert();
            return true;
        } catch (const std::exception& error) {
            list += fmt::format("\n  {}: {}", name, error.what());
            return false;
        }
    }
    void Report(const std::string& heading) const {
        if (!list.empty()) Log(LogLevel::Error, heading + list);
    }
};

struct PlayerData {  // the old form; its "PlayerID" is not needed
    Json SerializedProgressModels;
    void Describe(Fields& fields) { fields("SerializedProgressModels", SerializedProgressModels).Required(); }
};
}

// For each name the sources are tried in this order: the model, its entry in `last`, the carried
// JSON. If BeforeWriting fails and neither of the others has the name, the save gets no such
// entry.
SaveDictionary SerializationService::ConvertToSaveModels(ModelSet set, const SaveDictionary* last) {
    SaveDictionary dictionary;
    EntryFailures failures;
    for (auto& model : set.models) {
        const SaveModelType* row = SaveModelType::Find(model->Type());
        if (!row) {
            Log(LogLevel::Error, fmt::format("Missing serializer for data type {}", model->Type().name()));
            continue;
        }
        // The model holds nothing new here, so it is skipped and the loop over the carried entries
        // below writes the stored JSON. Without this, an untouched model would replace data that
        // merely could not be read.
        if (set.carried.contains(row->name) && model->IsUntouched()) continue;
        if (failures.Try(row->name, [&] { model->BeforeWriting(); }))
            dictionary.entries.push_back({row->name, std::move(model)});
        else if (const SaveDictionary::Entry* before = last ? last->Find(row->name) : nullptr)
            dictionary.entries.push_back(*before);
    }
    // A name that already has an entry is passed over, so a touched model replaces its carried
    // JSON and no name is added twice. The set was passed by value, so its JSON can be moved out.
    for (auto& [name, stored] : set.carried.items())
        if (!dictionary.Find(name)) dictionary.entries.push_back({name, nullptr, std::move(stored)});
    failures.Report("Failed to convert one or more data models");
    return dictionary;
}

static std::unique_ptr<BaseSaveDataModel> ReadSaveModel(const SaveModelType& row, const Json& record) {
    if (!record.is_object()) throw DataError("expected {...}");
    auto model = row.create();
    // The order matters: what BeforeReading sets can still be overwritten by the record, and
    // AfterReading sees the members filled and their times limited. MatchTwoLevelsProgressModel,
    // for one, sets its level index to 0 before and drops old entries after.
    model->BeforeReading();
    FromJson<Described>(record, *model, saveJsonStyle);
    LimitTimes(*model);
    model->AfterReading();
    return model;
}

ModelSet SerializationService::ConvertFromSaveModels(const SaveDictionary& dictionary) {
    ModelSet set;
    EntryFailures failures;
    for (const SaveDictionary::Entry& entry : dictionary.entries) {
        // An entry with a record is converted to JSON first, so a dictionary made from live models
        // can be read back too, as new models.
        Json record = entry.ToJson();
        const SaveModelType* row = SaveModelType::Find(entry.name);
        if (!row) Log(LogLevel::Warn, "Invalid SerializableType");
        // The model is added only once it has been read completely, so a failure leaves no
        // half-read one in the set. The JSON is moved only after the attempt, which still needs
        // it.
        if (!row || !failures.Try(row->name, [&] { set.models.push_back(ReadSaveModel(*row, record)); }))
            set.carried[entry.name] = std::move(record);
    }
    failures.Report("Failed to deserialize one or more save models");
    return set;
}

std::shared_ptr<const BaseSaveDataModel> SerializationService::FindModel(const SaveDictionary& dictionary,
                                                                         const std::type_info& type) {
    const SaveModelType* row = SaveModelType::Find(type);
    const SaveDictionary::Entry* entry = row ? dictionary.Find(row->name) : nullptr;
    // A record is shared with the caller, not copied; only an entry with stored JSON has to be
    // read, anew at each call.
    if (!entry || entry->record) return entry ? entry->record : nullptr;
    EntryFailures failures;  // which the reading of the whole save has reported
    std::shared_ptr<const BaseSaveDataModel> model;
    failures.Try(entry->name, [&] { model = ReadSaveModel(*row, entry->stored); });
    return model;
}

// The text is an object whose "SerializedProgressModels" is itself an object:
// {"SerializedProgressModels": {"A": {}}} gives one entry, "A".
SaveDictionary SerializationService::SplitOldForm(const std::string& playerData) {
    PlayerData data;
    FromJson(ParseJson(playerData), data, saveJsonStyle);
    return SaveDictionary::FromJson(data.SerializedProgressModels);
}

Json SerializationService::UnreadableEntries(const ModelSet& set) {
    Json unreadable = Json::object();
    for (const auto& [name, stored] : set.carried.items())
        if (SaveModelType::Find(name)) unreadable[name] = stored;
    return unreadable;
}
