/*
 * Reads and writes a record so that members it does not declare survive the round trip: reading
 * returns them, and writing adds them again. The result is null if there are none, which writing
 * skips.
 */
#include "SaveJson.h"

Json ReadRecordAndUnknownFields(const Json& json, void* record, const FieldType& type) {
    FromJson(json, record, type, saveJsonStyle);
    Json unknown;
    const std::vector<Field> declared = Fields(record, type).fields;
    // Names are compared without case, as they are read; otherwise "levelid" would fill LevelID
    // and also be kept as unknown.
    for (const auto& [name, value] : json.items())
        if (std::ranges::none_of(declared, [&](const Field& field) { return EqualsIgnoringCase(field.Key(), name); }))
            unknown[name] = value;
    return unknown;
}

Json WriteRecordAndUnknownFields(const void* record, const FieldType& type, const Json& unknown) {
    Json json = ToJson(record, type, saveJsonStyle);
    if (unknown.is_object()) json.update(unknown);
    return json;
}
