#pragma once
// Records as JSON texts, the way that stored files and the game server have them: enums as numbers, empty values as
// null; names are found in any case when reading, and what a text does not name keeps its value.  Broken texts, and
// values that do not fit, throw DataError.
extern const JsonStyle storedStyle;

std::string Serialize(const void* record, const FieldType& type, bool formatted, const JsonStyle& style);
void Populate(std::string_view text, void* record, const FieldType& type, const JsonStyle& style);

template<class T> std::string Serialize(const T& record, bool formatted = false, const JsonStyle& style = storedStyle) {
    return Serialize(&record, fieldType<T>, formatted, style);
}
template<class T> void Populate(std::string_view text, T& record, const JsonStyle& style = storedStyle) {
    Populate(text, &record, fieldType<T>, style);
}
template<class T> T Deserialize(std::string_view text, const JsonStyle& style = storedStyle) {
    T record{};
    Populate(text, record, style);
    return record;
}
template<class T, std::same_as<Json> Part> T Deserialize(const Part& json, const JsonStyle& style = storedStyle) {
    T record{};
    FromJson(json, record, style);
    return record;
}
