/*
 * Converts records, described by their FieldType, to JSON texts and back; reading parses the whole
 * text before it touches the record.
 */
#include "Serialisation.h"

const JsonStyle storedStyle{.anyCase = true, .enumNumbers = true};

std::string Serialize(const void* record, const FieldType& type, bool formatted, const JsonStyle& style) {
    return PrintJson(ToJson(record, type, style), formatted);
}

void Populate(std::string_view text, void* record, const FieldType& type, const JsonStyle& style) {
    FromJson(ParseJson(text), record, type, style);
}
