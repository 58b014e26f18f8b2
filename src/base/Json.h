#pragma once
#include "Fields.h"
#include "JsonObject.h"

#include <nlohmann/json.hpp>

using Json = nlohmann::basic_json<JsonObject>;
extern template class nlohmann::basic_json<JsonObject>;

template<> inline constexpr FieldType fieldType<Json> = {FieldType::Any};  // taken as it stands

// A value that data files hold in a form of its own.  FromJson throws DataError.
template<class T>
concept JsonType = requires(const T& value, const Json& json) {
    value.ToJson();
    T::FromJson(json);
};
template<JsonType T> constexpr FieldType fieldType<T> = {
    .kind = FieldType::Any,
    .fromJson = [](const void* json,
                   void* value) { *static_cast<T*>(value) = T::FromJson(*static_cast<const Json*>(json)); },
    .toJson = [](const void* value,
                 void* json) { *static_cast<Json*>(json) = static_cast<const T*>(value)->ToJson(); }};

struct DataError : std::runtime_error {  // names the place in the data and what was expected there
    using std::runtime_error::runtime_error;
};

// For texts from outside: refuses with DataError what is malformed or nested deeper than any honest text.
Json ParseJson(std::string_view text);
std::string PrintJson(const Json& json, bool indented = false);  // what is no UTF-8 is replaced

struct JsonStyle {
    bool anyCase = false;      // reading: "GAMECODE" is gameCode
    bool nulls = true;         // writing: empty optionals and pointers as null, not left out
    bool enumNumbers = false;  // writing: enums as numbers, not as names
    bool secrets = true;       // writing: secret fields too
    std::function<void(const std::string& path)> unknown = nullptr;  // reading: called for every key that no field has
};

// Missing keys leave their fields as they are.  A scalar may also be given as text, an enum by name or number.
void FromJson(const Json& json, void* value, const FieldType& type, const JsonStyle& style);
Json ToJson(const void* value, const FieldType& type, const JsonStyle& style);

template<class T> void FromJson(const Json& json, T& value, const JsonStyle& style = {}) {
    FromJson(json, &value, fieldType<T>, style);
}
template<class T> Json ToJson(const T& value, const JsonStyle& style = {}) {
    return ToJson(&value, fieldType<T>, style);
}
