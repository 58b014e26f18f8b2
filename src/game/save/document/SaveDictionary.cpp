/*
 * Holds the entries of a save in order and turns them into JSON on demand. Entries read from a
 * document keep their JSON and have no record; entries made from models have a record, which is
 * converted when it is written.
 */
#include "SaveDictionary.h"

#include "SaveJson.h"
#include "game/save/SaveModels.h"

Json SaveDictionary::Entry::ToJson() const {
    if (!record) return stored;
    Json json = ::ToJson<Described>(*record, saveJsonStyle);
    // The record's type must be registered, which ConvertToSaveModels checks before it makes an
    // entry.
    const int version = SaveModelType::Find(record->Type())->version;
    if (version == 0) return json;
    if (json.contains("Version")) return json["Version"] = version, json;
    // The members are copied into a new object so that "Version" is inserted ahead of them.
    Json versioned = {{"Version", version}};
    for (auto& [name, value] : json.items()) versioned[name] = std::move(value);
    return versioned;
}

const SaveDictionary::Entry* SaveDictionary::Find(std::string_view name) const {
    auto found = std::ranges::find(entries, name, &Entry::name);
    return found == entries.end() ? nullptr : &*found;
}

Json SaveDictionary::ToJson() const {
    Json json = Json::object();
    for (const Entry& entry : entries) json[entry.name] = entry.ToJson();
    return json;
}

SaveDictionary SaveDictionary::FromJson(const Json& json) {
    if (!json.is_object()) throw DataError("expected {...}");
    SaveDictionary dictionary;
    for (const auto& [name, value] : json.items()) dictionary.entries.push_back({name, nullptr, value});
    return dictionary;
}
