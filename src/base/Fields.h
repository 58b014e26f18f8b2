#pragma once
// One member function Describe(Fields&) lists the fields of a record or component.  Everything else that needs to know
// them (JSON, XML attributes, checkers) reads that list:  for (const Field& field : Fields(object).fields) ...
#include "Event.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

class Fields;

// Root of what is created by name or held by a pointer to its base: components and polymorphic records.  A plain
// record needs no base, only its Describe.
struct Described {
    virtual ~Described() = default;
    virtual void Describe(Fields&) {}
};

// ENUM(Language, English, German, French = 5);  declares the enum class and the table of its names.
struct EnumTable {
    std::vector<std::string> names;
    std::vector<long long> values;
    EnumTable(const char* enumerators, void (*declare)());
    ~EnumTable();
};
struct EnumValue {  // an enumerator declared once more as a variable, to learn its number
    EnumValue();
    EnumValue(long long value);
    operator long long() const { return value; }
    long long value;
};
#define ENUM(Name, ...)                                                                                                \
    enum class Name { __VA_ARGS__ };                                                                                   \
    inline const EnumTable& NamesOf(Name) {                                                                            \
        static const EnumTable table(#__VA_ARGS__, [] { EnumValue __VA_ARGS__; });                                     \
        return table;                                                                                                  \
    }

// What the shared code has to know about the type of a field.  One constant per type: fieldType<T>.
struct FieldType {
    enum Kind {
        Bool,
        Integer,
        Real,
        String,
        Text,
        Enum,
        Any,
        Record,
        Optional,
        List,
        Map,
        Pointer,
        Reference,
        Signal
    } kind;
    unsigned char size = 0;  // of a number
    bool isSigned = false;
    const FieldType* item = nullptr;       // of a container; of a Template<T> that of Ref<T>
    const std::type_info* type = nullptr;  // of a record, pointer or reference; of a signal void(Args...)
    const EnumTable& (*names)() = nullptr;
    void (*describe)(void* record, Fields& fields) = nullptr;
    void (*parse)(const std::string& text, void* value) = nullptr;  // of a type that is stored as a text
    std::string (*print)(const void* value) = nullptr;
    void (*fromJson)(const void* json, void* value) = nullptr;  // of a JsonType
    void (*toJson)(const void* value, void* json) = nullptr;
    // Containers.  A key is the text of a map's key or the class name of a pointer's object.
    using Visit = std::function<void(const std::string& key, void* item)>;
    void (*clear)(void* container) = nullptr;
    void* (*add)(void* container, const std::string& key) = nullptr;
    void (*each)(void* container, const Visit& visit) = nullptr;
    bool (*refer)(void* reference, Described* target) = nullptr;  // false: of another class; null only asks
};

std::unique_ptr<Described> CreateDescribed(const std::string& name);
std::string KeyText(const void* key, const FieldType& type);
void ReadKey(const std::string& text, void* key, const FieldType& type);

// A small value that data files hold as one text: a colour "#FF8800", a date.  FromText throws DataError.
template<class T>
concept TextType = requires(const T& value, const std::string& text) {
    value.ToText();
    T::FromText(text);
};

template<class T> constexpr FieldType MakeFieldType() {
    if constexpr (__is_same(T, bool))
        return {FieldType::Bool};
    else if constexpr (__is_enum(T)) {
        static_assert(requires { NamesOf(T()); }, "declare the enum by ENUM(Name, ...)");
        return {.kind = FieldType::Enum,
                .size = sizeof(T),
                .isSigned = T(-1) < T(0),
                .names = []() -> const EnumTable& { return NamesOf(T()); }};
    } else if constexpr (__is_integral(T))
        return {.kind = FieldType::Integer, .size = sizeof(T), .isSigned = T(-1) < T(0)};
    else if constexpr (__is_floating_point(T))
        return {.kind = FieldType::Real, .size = sizeof(T)};
    else if constexpr (TextType<T>)
        return {.kind = FieldType::Text,
                .parse = [](const std::string& text, void* value) { *static_cast<T*>(value) = T::FromText(text); },
                .print = [](const void* value) { return static_cast<const T*>(value)->ToText(); }};
    else
        return {.kind = FieldType::Record, .type = &typeid(T), .describe = [](void* record, Fields& fields) {
                    static_cast<T*>(record)->Describe(fields);
                }};
}
template<class T> constexpr FieldType fieldType = MakeFieldType<T>();
template<> inline constexpr FieldType fieldType<std::string> = {FieldType::String};

template<class T> constexpr FieldType fieldType<std::optional<T>> = {
    .kind = FieldType::Optional,
    .item = &fieldType<T>,
    .clear = [](void* field) { static_cast<std::optional<T>*>(field)->reset(); },
    .add = [](void* field, const std::string&) -> void* { return &static_cast<std::optional<T>*>(field)->emplace(); },
    .each =
        [](void* field, const FieldType::Visit& visit) {
            if (auto& value = *static_cast<std::optional<T>*>(field)) visit({}, &*value);
        }};

template<class T> constexpr FieldType fieldType<std::vector<T>> = {
    .kind = FieldType::List,
    .item = &fieldType<T>,
    .clear = [](void* field) { static_cast<std::vector<T>*>(field)->clear(); },
    .add = [](void* field, const std::string&) -> void* {
        return &static_cast<std::vector<T>*>(field)->emplace_back();
    },
    .each =
        [](void* field, const FieldType::Visit& visit) {
            for (T& item : *static_cast<std::vector<T>*>(field)) visit({}, &item);
        }};

template<class T>
concept MapType = requires {
    typename T::key_type;
    typename T::mapped_type;
};
template<MapType T>
constexpr FieldType fieldType<T> = {.kind = FieldType::Map,
                                    .item = &fieldType<typename T::mapped_type>,
                                    .clear = [](void* field) { static_cast<T*>(field)->clear(); },
                                    .add = [](void* field, const std::string& text) -> void* {
                                        typename T::key_type key{};
                                        ReadKey(text, &key, fieldType<typename T::key_type>);
                                        return &(*static_cast<T*>(field))[key];
                                    },
                                    .each =
                                        [](void* field, const FieldType::Visit& visit) {
                                            for (auto& [key, item] : *static_cast<T*>(field))
                                                visit(KeyText(&key, fieldType<typename T::key_type>), &item);
                                        }};

template<class T> constexpr FieldType fieldType<std::unique_ptr<T>> = {
    .kind = FieldType::Pointer,
    .item = &fieldType<Described>,
    .type = &typeid(T),
    .clear = [](void* field) { static_cast<std::unique_ptr<T>*>(field)->reset(); },
    .add = [](void* field, const std::string& name) -> void* {
        auto object = CreateDescribed(name);
        auto* fitting = dynamic_cast<T*>(object.get());
        if (!fitting) return nullptr;
        static_cast<std::unique_ptr<T>*>(field)->reset(fitting);
        return object.release();
    },
    .each =
        [](void* field, const FieldType::Visit& visit) {
            if (auto& object = *static_cast<std::unique_ptr<T>*>(field))
                visit({}, static_cast<Described*>(object.get()));
        }};

template<class T> constexpr FieldType fieldType<Ref<T>> = {
    .kind = FieldType::Reference, .type = &typeid(T), .refer = [](void* field, Described* target) {
        T* fitting = dynamic_cast<T*>(target);
        if (field) *static_cast<Ref<T>*>(field) = fitting;
        return fitting != nullptr;
    }};

template<class... Args> constexpr FieldType fieldType<Event<Args...>> = {
    .kind = FieldType::Signal, .type = &typeid(void(std::remove_cvref_t<Args>...))};

struct Field {
    const char* name;
    void* value;  // an EventBase of a signal
    const FieldType* type;
    bool hyphenated = false, secret = false, omitEmpty = false, nullWhenEmpty = false, required = false;

    std::string Key() const;  // its name in JSON

    Field& AsWritten() { return hyphenated = false, *this; }        // this one is not hyphenated
    Field& Secret() { return secret = true, *this; }                // left out where the caller asks for it
    Field& OmitEmpty() { return omitEmpty = true, *this; }          // not written when "", [], {} or null
    Field& NullWhenEmpty() { return nullWhenEmpty = true, *this; }  // written as null then
    Field& Required() { return required = true, *this; }            // an error when missing
};

struct Operation {  // a method that data files may bind to an event
    const char* name;
    EventBase::Handler handler;
    const std::type_info* type;  // void(Args...)
    // Of one that takes a single value, which a data file may then give: PlaySound('ui/select')
    const FieldType* argument = nullptr;
    std::shared_ptr<void> (*make)() = nullptr;
    bool required = false;

    void Required() { required = true; }  // a screen in which nothing calls it would leave the player stuck
};

// An operation with the constant that it was given, if any.
struct BoundOperation {
    EventBase::Handler handler;
    std::shared_ptr<void> argument;

    void operator()() const {
        void* arguments[] = {argument.get(), nullptr};
        if (!handler.life.IsOver()) handler.call(handler, arguments);
    }
};

class Fields {
public:
    template<class T> explicit Fields(T& object) {
        if constexpr (IsA<T, Described>) self = &object;
        object.Describe(*this);
    }
    Fields(void* object, const FieldType& type);  // of a record

    template<class T> Field& operator()(const char* name, T& value) { return Add(name, &value, fieldType<T>); }
    template<class... Args> Field& operator()(const char* name, Event<Args...>& event) {
        return Add(name, static_cast<EventBase*>(&event), fieldType<Event<Args...>>);
    }
    template<class Result, class T, class... Args>
    struct Operation& Operation(const char* name, Result (T::*method)(Args...)) {
        auto& added = operations.emplace_back(name, MakeHandler<Args...>(static_cast<T*>(self), method),
                                              &typeid(void(std::remove_cvref_t<Args>...)));
        if constexpr (sizeof...(Args) == 1) TakeConstant<std::remove_cvref_t<Args>...>(added);
        return added;
    }

    // The fields that follow, those of derived classes too, are called in JSON as the game server does it: gameCode is
    // "game-code".
    void Hyphenated() { hyphenated = true; }

    std::vector<Field> fields;
    std::vector<struct Operation> operations;

private:
    Field& Add(const char* name, void* value, const FieldType& type);
    template<class T> static void TakeConstant(struct Operation& operation) {
        if constexpr (__is_same(T, std::string) || __is_arithmetic(T) || __is_enum(T) || TextType<T>) {
            operation.argument = &fieldType<T>;
            operation.make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
        }
    }
    Described* self = nullptr;
    bool hyphenated = false;
};
