#pragma once
// For Describe: members that a save holds in another form than their type's own, and members that are only written.
#include "game/save/document/SaveJson.h"

// The form in which a member of type T is stored.
template<class T> struct StoredForm : FieldType {};

template<class T> void DescribeAs(Fields& fields, const char* name, T& value, const StoredForm<T>& form) {
    fields.fields.push_back({name, &value, &form});
}

extern const StoredForm<DateTime> dateWithOffset;  // "2026-03-01T12:00:00+00:00"
extern const StoredForm<std::set<std::string>> setAsList;

// A member that is worked out from the others when the record is written, and ignored when it is read.
template<auto compute, class Record> void DescribeDerived(Fields& fields, const char* name, Record& record) {
    static constexpr StoredForm<Record> form = {{.kind = FieldType::Any,
                                                 .fromJson = [](const void*, void*) {},
                                                 .toJson =
                                                     [](const void* value, void* json) {
                                                         *static_cast<Json*>(json) =
                                                             std::invoke(compute, *static_cast<const Record*>(value));
                                                     }}};
    DescribeAs(fields, name, record, form);
}

// The same for a member that only older builds use: it is always written with this value.
template<auto value, class Record> void DescribeConstant(Fields& fields, const char* name, Record& record) {
    DescribeDerived<[](const Record&) { return value; }>(fields, name, record);
}

// The models hold times as 64-bit seconds since 1970.  This limits those of a model that was just read to ten thousand
// years either way, so that no sum or difference of times can overflow.
void LimitTimes(Described& model);
