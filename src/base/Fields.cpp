#include "Json.h"
#include "Text.h"
#include "Types.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

// ---- Enum tables ----

static thread_local std::vector<long long>* declared;  // the values of the table being made

EnumValue::EnumValue() : EnumValue(declared->empty() ? 0 : declared->back() + 1) {}
EnumValue::EnumValue(long long value) : value(value) { declared->push_back(value); }

EnumTable::~EnumTable() = default;

EnumTable::EnumTable(const char* enumerators, void (*declare)()) {
    auto* outer = std::exchange(declared, &values);
    declare();
    declared = outer;
    int depth = 0;
    bool inName = true;
    std::string name;
    for (const char* c = enumerators;; ++c) {
        if (*c == 0 || (*c == ',' && depth == 0)) {
            if (!name.empty()) names.push_back(std::exchange(name, {}));
            inName = true;
            if (*c == 0) break;
        } else if (*c == '=')
            inName = false;
        else if (*c == '(')
            ++depth;
        else if (*c == ')')
            --depth;
        else if (inName && *c != ' ')
            name += *c;
    }
}

// ---- The list of fields ----

Fields::Fields(void* object, const FieldType& type) { type.describe(object, *this); }

Field& Fields::Add(const char* name, void* value, const FieldType& type) {
    if (fields.empty()) fields.reserve(16);
    return fields.emplace_back(name, value, &type, hyphenated);
}

std::string Field::Key() const {
    if (!hyphenated) return name;
    std::string key;
    for (const char* c = name; *c; ++c)
        if (*c >= 'A' && *c <= 'Z')
            (key += '-') += char(*c + 32);
        else
            key += *c;
    return key;
}

// ---- Scalars ----

static bool SameName(std::string_view a, std::string_view b, bool anyCase) {
    return anyCase ? EqualsIgnoringCase(a, b) : a == b;
}

static long long LoadInteger(const void* value, const FieldType& type) {
    long long number = 0;
    std::memcpy(&number, value, type.size);
    int unused = 64 - 8 * type.size;
    return type.isSigned ? number << unused >> unused : number;
}

static void StoreInteger(__int128 number, void* value, const FieldType& type) {
    __int128 most = ((__int128)1 << (8 * type.size - type.isSigned)) - 1;
    if (number > most || number < (type.isSigned ? -most - 1 : 0)) throw DataError("the number is out of range");
    std::memcpy(value, &number, type.size);  // little-endian, like every platform of the game
}

template<class T> static bool Parse(std::string_view text, T& value) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

static std::string Found(const Json& json) {
    if (json.is_structured()) return json.is_array() ? ", found [...]" : ", found {...}";
    return ", found " + Utf16Prefix(PrintJson(json), 100);
}

static void ReadScalar(const Json& json, void* value, const FieldType& type, bool anyCase) {
    auto text = json.is_string() ? std::string_view(json.get_ref<const std::string&>()) : std::string_view();
    auto fail = [&](const std::string& expected) { throw DataError("expected " + expected + Found(json)); };
    switch (type.kind) {
    case FieldType::Bool:
        if (json.is_boolean())
            *static_cast<bool*>(value) = json;
        else if (SameName(text, "true", true) || text == "1" || json == 1)
            *static_cast<bool*>(value) = true;
        else if (SameName(text, "false", true) || text == "0" || json == 0)
            *static_cast<bool*>(value) = false;
        else
            fail("true or false");
        break;
    case FieldType::Enum: {
        auto& [names, values] = type.names();
        for (std::size_t i = 0; i < names.size(); ++i)
            if (SameName(names[i], text, anyCase)) return StoreInteger(values[i], value, type);
        long long number;
        if (json.is_number_integer())
            number = json;
        else if (!Parse(text, number)) {
            std::string all;
            for (auto& name : names) all += (all.empty() ? "" : ", ") + name;
            fail("one of " + all);
        }
        StoreInteger(number, value, type);
        break;
    }
    case FieldType::Integer: {
        std::uint64_t big;
        long long number;
        double real = json.is_number_float() ? json.get<double>() : 0.5;
        if (json.is_number_unsigned())
            StoreInteger(json.get<std::uint64_t>(), value, type);
        else if (json.is_number_integer())
            StoreInteger(json.get<std::int64_t>(), value, type);
        else if (Parse(text, number))
            StoreInteger(number, value, type);
        else if (Parse(text, big))
            StoreInteger(big, value, type);
        else if (std::abs(real) < 1e15 && real == std::floor(real))
            StoreInteger((long long)real, value, type);  // 3.0
        else
            fail("a whole number");
        break;
    }
    case FieldType::Real: {
        double number;
        if (json.is_number())
            number = json;
        else if (!Parse(text, number))
            fail("a number");
        if (!std::isfinite(type.size == sizeof(float) ? (float)number : number)) fail("a number");  // it is too large
        if (type.size == sizeof(float))
            *static_cast<float*>(value) = (float)number;
        else
            *static_cast<double*>(value) = number;
        break;
    }
    case FieldType::Text:
        if (json.is_structured()) fail("a text");
        type.parse(json.is_string() ? std::string(text) : json.dump(), value);
        break;
    default:
        if (json.is_structured()) fail("a text");
        *static_cast<std::string*>(value) = json.is_string() ? std::string(text) : json.dump();
    }
}

std::string KeyText(const void* key, const FieldType& type) {
    Json json = ToJson(key, type, {});
    return json.is_string() ? json.get<std::string>() : json.dump();
}

void ReadKey(const std::string& text, void* key, const FieldType& type) { ReadScalar(text, key, type, false); }

// ---- JSON ----

namespace {
struct DepthLimit : nlohmann::detail::json_sax_dom_parser<Json> {
    int depth = 0;
    using json_sax_dom_parser::json_sax_dom_parser;
    void Deeper() {
        if (++depth > 200) throw DataError("nested too deeply");
    }
    bool start_object(std::size_t size) { return Deeper(), json_sax_dom_parser::start_object(size); }
    bool start_array(std::size_t size) { return Deeper(), json_sax_dom_parser::start_array(size); }
    bool end_object() { return --depth, json_sax_dom_parser::end_object(); }
    bool end_array() { return --depth, json_sax_dom_parser::end_array(); }
};
}

Json ParseJson(std::string_view text) {
    // The library would take it for the end of the text, and ignore what follows.
    if (auto zero = text.find('\0'); zero != text.npos) throw DataError("a zero byte at " + std::to_string(zero));
    Json json;
    DepthLimit handler(json);
    try {
        Json::sax_parse(text, &handler);
    } catch (const Json::exception& error) {
        // "[json.exception.parse_error.101] parse error at line 1, ...; last read: 'what may be a secret'"
        std::string_view message = error.what();
        message = message.substr(0, message.find("; last read"));
        throw DataError(ValidUtf8(message.substr(message.find("] ") + 2).substr(0, 300)));
    }
    return json;
}

std::string PrintJson(const Json& json, bool indented) {
    return json.dump(indented ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

namespace {
struct Reader {
    const JsonStyle& style;
    std::string path;

    void ReadPart(const std::string& step, const Json& json, void* value, const FieldType& type) {
        auto length = path.size();
        path += step;
        Read(json, value, type);
        path.resize(length);
    }

    void ReadField(const std::string& name, const Json& json, const Field& field) {
        auto length = path.size();
        try {
            ReadPart("." + name, json, field.value, *field.type);
        } catch (const DataError&) {
            if (!field.secret) throw;
            path.resize(length);
            throw DataError("\"" + name + "\" does not fit");  // without its value: errors are logged
        }
    }

    void ReadRecord(const Json& json, void* record, const FieldType& type) {
        auto& items = json.get_ref<const Json::object_t&>();
        std::vector<bool> known(items.size());
        for (const Field& field : Fields(record, type).fields) {
            std::string name = field.Key();
            auto found = items.find(name);
            if (found == items.end() && style.anyCase)
                found = std::ranges::find_if(items, [&](auto& item) { return SameName(item.first, name, true); });
            if (found != items.end()) known[found - items.begin()] = true;
            if (found != items.end() && !(field.required && found->second.is_null())) {
                ReadField(name, found->second, field);
            } else if (field.required)
                throw DataError("\"" + name + "\" is missing");
        }
        if (!style.unknown) return;
        auto isKnown = known.begin();
        for (auto& [key, item] : items)
            if (!*isKnown++ && key != "$type") style.unknown((path + "." + key).substr(1));
    }

    void Read(const Json& json, void* value, const FieldType& type) {
        if (type.kind == FieldType::Any) {
            if (type.fromJson)
                type.fromJson(&json, value);
            else
                *static_cast<Json*>(value) = json;
            return;
        }
        bool isContainer = type.clear;
        if (json.is_null()) {
            if (isContainer) type.clear(value);
            return;
        }
        if (type.kind == FieldType::Record || type.kind == FieldType::Map || type.kind == FieldType::Pointer) {
            if (!json.is_object()) throw DataError("expected {...}" + Found(json));
        } else if (type.kind == FieldType::List && !json.is_array())
            throw DataError("expected [...]" + Found(json));
        if (isContainer) type.clear(value);
        switch (type.kind) {
        case FieldType::Record: return ReadRecord(json, value, type);
        case FieldType::Optional: return Read(json, type.add(value, {}), *type.item);
        case FieldType::List:
            for (const Json& item : json)
                ReadPart("[" + std::to_string(&item - &json[0]) + "]", item, type.add(value, {}), *type.item);
            return;
        case FieldType::Map:
            for (auto item = json.begin(); item != json.end(); ++item)
                ReadPart("." + item.key(), *item, type.add(value, item.key()), *type.item);
            return;
        case FieldType::Pointer: {
            std::string name = json.value("$type", "");
            void* object = type.add(value, name);
            if (!object) throw DataError("\"$type\": " + name + " does not fit here");
            return Read(json, object, *type.item);
        }
        case FieldType::Reference:
        case FieldType::Signal: return;  // belong to screens
        default: return ReadScalar(json, value, type, style.anyCase);
        }
    }
};

bool IsEmpty(const Json& json) { return json.is_string() ? json.get_ref<const std::string&>().empty() : json.empty(); }
}

void FromJson(const Json& json, void* value, const FieldType& type, const JsonStyle& style) {
    Reader reader{style, {}};
    try {
        reader.Read(json, value, type);
    } catch (const std::exception& error) {
        throw DataError(reader.path.empty() ? error.what()
                                            : reader.path.substr(reader.path[0] == '.') + ": " + error.what());
    }
}

Json ToJson(const void* constValue, const FieldType& type, const JsonStyle& style) {
    void* value = const_cast<void*>(constValue);  // Describe serves reading and writing, so it is not const
    Json json;
    switch (type.kind) {
    case FieldType::Bool: return *static_cast<bool*>(value);
    case FieldType::String: return *static_cast<std::string*>(value);
    case FieldType::Text: return type.print(value);
    case FieldType::Any:
        if (!type.toJson) return *static_cast<Json*>(value);
        type.toJson(value, &json);
        return json;
    case FieldType::Integer:
        if (type.isSigned) return LoadInteger(value, type);
        return (std::uint64_t)LoadInteger(value, type);
    case FieldType::Real: {
        if (type.size == sizeof(double)) return *static_cast<double*>(value);
        char text[32];  // the double that prints like the float: 0.1, not 0.10000000149011612
        double number = *static_cast<float*>(value);
        if (auto end = std::to_chars(text, text + sizeof text, (float)number).ptr; std::isfinite(number))
            Parse({text, end}, number);
        return number;
    }
    case FieldType::Enum: {
        auto& [names, values] = type.names();
        auto found = std::ranges::find(values, LoadInteger(value, type));
        if (style.enumNumbers || found == values.end()) return LoadInteger(value, type);
        return names[found - values.begin()];
    }
    case FieldType::Record:
        json = Json::object();
        for (const Field& field : Fields(value, type).fields) {
            bool belongsToScreen = field.type->kind == FieldType::Reference || field.type->kind == FieldType::Signal;
            if (belongsToScreen || (field.secret && !style.secrets)) continue;
            Json item = ToJson(field.value, *field.type, style);
            if (field.nullWhenEmpty && IsEmpty(item)) item = nullptr;
            if (!(field.omitEmpty && IsEmpty(item)) && (style.nulls || !item.is_null()))
                json[field.Key()] = std::move(item);
        }
        return json;
    case FieldType::List: json = Json::array(); break;
    case FieldType::Map: json = Json::object(); break;
    default: break;
    }
    type.each(value, [&](const std::string& key, void* item) {
        Json part = ToJson(item, *type.item, style);
        if (type.kind == FieldType::List)
            json.push_back(std::move(part));
        else if (type.kind == FieldType::Map)
            json[key] = std::move(part);
        else if (type.kind == FieldType::Optional)
            json = std::move(part);
        else {
            json = {{"$type", Types::All().NameOf(*static_cast<Described*>(item))}};
            json.update(part);
        }
    });
    return json;
}

// ---- Types ----

std::unique_ptr<Described> CreateDescribed(const std::string& name) { return Types::All().Create(name); }

Types& Types::All() {
    static Types types;
    return types;
}

void Types::Add(const char* name, const std::type_info& type, Described* (*create)()) {
    Type& added = types.emplace_back(name, &type, create);
    if (!byName.emplace(name, &added).second || !byType.emplace(type, &added).second)
        throw DataError("registered twice: " + added.name);
    if (auto dot = added.name.rfind('.'); dot != std::string::npos)
        if (auto [place, isNew] = byName.emplace(added.name.substr(dot + 1), &added); !isNew) place->second = nullptr;
}

std::unique_ptr<Described> Types::Create(const std::string& name) const {
    auto found = byName.find(name);
    if (found == byName.end()) throw DataError("there is no class \"" + name + "\"");
    if (!found->second) throw DataError("several classes are called " + name + ": write the full name");
    return std::unique_ptr<Described>(found->second->create());
}

const std::string& Types::NameOf(const std::type_info& type) const {
    auto found = byType.find(type);
    if (found == byType.end()) throw DataError(std::string("a class without a stored name: ") + type.name());
    return found->second->name;
}

std::vector<std::string> Types::Under(bool (*fits)(Described& sample)) const {
    std::vector<std::string> names;
    for (const Type& type : types)
        if (fits(*std::unique_ptr<Described>(type.create()))) names.push_back(type.name);
    return names;
}
