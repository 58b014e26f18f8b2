/*
 * Gives some members a stored form that differs from their type's own, and bounds the times of a
 * model after reading. The forms are constant tables of functions that DescribeAs attaches to a
 * member; LimitTimes walks the described fields recursively, through records and containers.
 */
#include "StoredForms.h"

// Parsing stays the type's own; printing turns "12:00:00Z" into "12:00:00+00:00".
constinit const StoredForm<DateTime> dateWithOffset = {
    {.kind = FieldType::Text, .parse = fieldType<DateTime>.parse, .print = [](const void* value) {
         return Replaced(static_cast<const DateTime*>(value)->ToText(), "Z", "") + "+00:00";
     }}};

constinit const StoredForm<std::set<std::string>> setAsList = {
    {.kind = FieldType::Any,
     .fromJson =
         [](const void* json, void* value) {
             std::vector<std::string> list;
             FromJson(*static_cast<const Json*>(json), list);
             *static_cast<std::set<std::string>*>(value) = {list.begin(), list.end()};
         },
     .toJson = [](const void* value,
                  void* json) { *static_cast<Json*>(json) = *static_cast<const std::set<std::string>*>(value); }}};

static void LimitTimesIn(void* value, const FieldType& type) {
    // A chrono year has 31,556,952 seconds, so the limit is 315,569,520,000, far inside the range
    // of 64 bits.
    constexpr std::int64_t limit = 10'000 * std::chrono::seconds(std::chrono::years(1)).count();
    // The type does not tell a time from a count, so a signed 64-bit counter is clamped as well.
    if (type.kind == FieldType::Integer && type.size == 8 && type.isSigned) {
        auto& time = *static_cast<std::int64_t*>(value);
        time = std::clamp(time, -limit, limit);
    } else if (type.kind == FieldType::Record)
        for (const Field& field : Fields(value, type).fields) LimitTimesIn(field.value, *field.type);
    else if (type.each)
        type.each(value, [&](const std::string&, void* item) { LimitTimesIn(item, *type.item); });
}

void LimitTimes(Described& model) { LimitTimesIn(&model, fieldType<Described>); }
