/*
 * Turns property records to and from JSON and text, and keeps an entity's packed values in step
 * with its presence bits. The property list is expanded into one constant table; reading, naming
 * and printing look up a row there to learn how to treat 32 untyped bits.
 */
#include "GridEntityProperties.h"

namespace {
struct PropertyType {
    int number;
    const char* name;
    const FieldType* type;
    Json (*print)(PropertyValue value);
};

template<class T> constexpr PropertyType Row(int number, const char* name) {
    return {number, name, &fieldType<T>, [](PropertyValue value) -> Json {
                T typed = value.As<T>();
                return ::ToJson(typed);
            }};
}

#define ROW(number, name, type) Row<type>(number, #name),
// The rows keep the order of the list, which is not ascending: Width (12) stands before Height
// (6). A number is therefore no index into this table, and TypeOf has to search.
constexpr PropertyType propertyTypes[] = {GRID_ENTITY_PROPERTIES(ROW)};
#undef ROW

const PropertyType* TypeOf(int number) {
    auto found = std::ranges::find(propertyTypes, number, &PropertyType::number);
    return found == std::end(propertyTypes) ? nullptr : found;
}

std::string TextOf(const Json& value) {  // flags are written "True" and "False"
    if (value.is_string()) return value;
    if (value.is_boolean()) return TrueOrFalse(value);
    return value.dump();
}
}

static PropertyValue ReadValue(const Json& json, const FieldType& type) {
    if (json.is_null()) throw DataError("the value is missing");
    if (type.kind == FieldType::Text) return PropertyValue(Name(TextOf(json)));
    std::uint32_t bits = 0;
    FromJson(json, &bits, type, {});
    // A direction must be given by name: "Up" passes, while a bare 2 is refused although it is in
    // range.
    if (type.kind == FieldType::Enum && (!json.is_string() || bits > int(Direction::DownRight)))
        throw DataError("expected a direction, found " + json.dump());
    return PropertyValue(bits);
}

GridEntityPropertyData GridEntityPropertyData::FromJson(const Json& json) {
    struct {
        std::string name;
        Json value;
        void Describe(Fields& fields) {
            fields("name", name).Required();
            fields("value", value);
        }
    } raw;
    ::FromJson(json, raw, {.anyCase = true});
    GridEntityPropertyData data;
    auto type = std::ranges::find_if(propertyTypes, [&](auto& type) { return type.name == raw.name; });
    // An unknown name is no error: the record keeps type -1 and its value is not looked at.
    if (type == std::end(propertyTypes)) return data;
    data.type = type->number;
    try {
        data.value = ReadValue(raw.value, *type->type);
    } catch (const DataError& error) { throw DataError(raw.name + ": " + error.what()); }
    return data;
}

Json GridEntityPropertyData::ToJson() const { return {{"name", TypeName()}, {"value", ValueJson()}}; }

bool GridEntityPropertyData::IsText() const {
    static const std::uint64_t texts = [] {
        std::uint64_t bits = 0;
        for (auto& type : propertyTypes)
            if (type.type->kind == FieldType::Text) bits |= 1ull << type.number;
        return bits;
    }();
    return type >= 0 && texts >> type & 1;
}
const char* GridEntityPropertyData::TypeName() const { return type < 0 ? "" : TypeOf(type)->name; }
Json GridEntityPropertyData::ValueJson() const { return type < 0 ? Json() : TypeOf(type)->print(value); }
std::string GridEntityPropertyData::ValueText() const { return TextOf(ValueJson()); }

void GridEntityProperties::Set(int type, PropertyValue value) {
    int place = PlaceOf(type);
    // Has must be asked before the bit is set below, or a new value would overwrite another's.
    // With Health (5) and Width (12) present, setting MatchCategory (8) finds place 1 and pushes
    // the value of Width on to place 2.
    if (Has(type))
        values[place] = value;
    else
        values.insert(place, value);
    present |= 1ull << type;
}

void GridEntityProperties::Unset(int type) {
    if (!Has(type)) return;
    values.erase(values.begin() + PlaceOf(type));
    present &= ~(1ull << type);
}

std::vector<GridEntityPropertyData> GridEntityProperties::All() const {
    std::vector<GridEntityPropertyData> all;
    // Walking the table gives the result the order of the list, not that of the stored values, so
    // each value is found by PlaceOf and not by a running index.
    for (const PropertyType& type : propertyTypes) {
        if (!Has(type.number)) continue;
        GridEntityPropertyData& data = all.emplace_back();
        data.type = type.number;
        data.value = values[PlaceOf(type.number)];
    }
    return all;
}
