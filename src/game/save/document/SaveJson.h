#pragma once
// How the records of a save are written and read.
#include "base/Base.h"

inline const JsonStyle saveJsonStyle = {.anyCase = true, .enumNumbers = true};

// A record inside a model keeps the members that this build does not know if it has a member `Json UnknownDataFields`.
// They are written after its own.
template<class T>
concept KeepsUnknownFields = std::same_as<decltype(T::UnknownDataFields), Json>;

Json ReadRecordAndUnknownFields(const Json& json, void* record, const FieldType& type);  // returns the unknown ones
Json WriteRecordAndUnknownFields(const void* record, const FieldType& type, const Json& unknown);

template<KeepsUnknownFields T> constexpr FieldType fieldType<T> = {
    .kind = FieldType::Any,
    .fromJson =
        [](const void* json, void* value) {
            static_cast<T*>(value)->UnknownDataFields =
                ReadRecordAndUnknownFields(*static_cast<const Json*>(json), value, MakeFieldType<T>());
        },
    .toJson =
        [](const void* value, void* json) {
            *static_cast<Json*>(json) =
                WriteRecordAndUnknownFields(value, MakeFieldType<T>(), static_cast<const T*>(value)->UnknownDataFields);
        }};
