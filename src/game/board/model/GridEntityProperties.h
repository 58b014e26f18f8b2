/*
 * Stores the state of an entity as a sparse set: one bit per property number tells what is
 * present, and a packed list holds only those values, sorted by number. Typed keys choose at
 * compile time how 32 raw bits are read and written, so the values carry no type themselves.
 * Records pair a number with such a value for lists and JSON, and setting a record on an entity
 * merges it into the set.
 */
#pragma once
// The properties that hold all variable state of entities.  Each has a fixed type:
//     model.TryGetProperty(Property::Health, self)        std::optional<int>
//     GridEntityPropertyData(Property::Health, 3)          a record of one value
#include "GridIndex.h"
#include "base/Name.h"

#include <array>
#include <bit>
#include <concepts>

// T appears in no member. It is there so that a key fixes the type that TryGet, Get and Set work
// with at compile time.
template<class T> struct PropertyKey {
    int number;
};

// In the order of every walk over an entity's properties.  The numbers stand in stored data.
#define GRID_ENTITY_PROPERTIES(P)                                                                                      \
    P(0, Activated, bool)                                                                                              \
    P(1, Direction, ::Direction)                                                                                       \
    P(2, DirectionBegin, ::Direction)                                                                                  \
    P(3, DirectionEnd, ::Direction)                                                                                    \
    P(4, EntityContainer, bool)                                                                                        \
    P(5, Health, int)                                                                                                  \
    P(7, HideEntityView, bool)                                                                                         \
    P(8, MatchCategory, Name)                                                                                          \
    P(9, SingleStageVolatileActivated, bool)                                                                           \
    P(11, SpecialMatchCategory, Name)                                                                                  \
    P(12, Width, int)                                                                                                  \
    P(6, Height, int)                                                                                                  \
    P(10, SpawnerConfigurationSet, Name)                                                                               \
    P(13, BlockerMatchCategory, Name)                                                                                  \
    P(14, SpawnType, Name)                                                                                             \
    P(15, MultiMatchCategory, Name)                                                                                    \
    P(16, InitialHealth, int)                                                                                          \
    P(17, TokenSubObjective, Name)                                                                                     \
    P(18, PositionOffsetX, float)                                                                                      \
    P(19, PositionOffsetY, float)                                                                                      \
    P(20, Priority, int)                                                                                               \
    P(21, ReceivedDamageThisTurn, bool)                                                                                \
    P(22, DisableInGameBoostTargetRule, bool)                                                                          \
    P(23, DisableDamageableRule, bool)                                                                                 \
    P(24, LastMatchCategoryDamageApplied, Name)                                                                        \
    P(25, BlockerMultiMatchCategory, Name)                                                                             \
    P(26, ShrinkDirection, ::Direction)                                                                                \
    P(27, SplitOrientation, Name)                                                                                      \
    P(28, HealthSplitA, int)                                                                                           \
    P(29, HealthSplitB, int)                                                                                           \
    P(31, MaxRotations, int)                                                                                           \
    P(32, Rotation, int)                                                                                               \
    P(33, SpawnOnRotateTo, Name)                                                                                       \
    P(34, SpawnsPerMove, int)                                                                                          \
    P(35, ChainedDamage, bool)                                                                                         \
    P(36, ActivatedBy, Name)                                                                                           \
    P(37, CollectibleCurrency, int)                                                                                    \
    P(38, ObjectiveName, Name)                                                                                         \
    P(39, ObjectiveTotal, int)

// The list writes ::Direction because the member named Direction hides the enum in here. Numbers
// run up to 39 and 30 is not taken, so count is the highest number plus one, not the number of
// properties. New numbers must stay below 64, the width of the presence bits.
struct Property {
#define DECLARE(number, name, type) static constexpr PropertyKey<type> name{number};
    GRID_ENTITY_PROPERTIES(DECLARE)
#undef DECLARE
    static constexpr int count = 40;
};

// One value of any of the types, without its type.
class PropertyValue {
public:
    PropertyValue() = default;
    // A Name is kept as its number. Four-byte types keep their exact bit pattern, so a float such
    // as 0.5 is not cut to an integer. What remains, bool, becomes 0 or 1.
    template<class T> explicit PropertyValue(T value) {
        if constexpr (std::same_as<T, Name>)
            bits = value.Number();
        else if constexpr (sizeof(T) == 4)
            bits = std::bit_cast<std::uint32_t>(value);
        else
            bits = value;
    }
    // T must be the type that the value was made from, as the bits do not tell which that was. An
    // int 1 read as a float would come out as a tiny fraction, not as 1.0.
    template<class T> T As() const {
        if constexpr (std::same_as<T, Name>)
            return Name::FromNumber(bits);
        else if constexpr (sizeof(T) == 4)
            return std::bit_cast<T>(bits);
        else
            return bits != 0;
    }
    // Compares bits alone, so the result means something only between values of the same property.
    bool operator==(const PropertyValue&) const = default;

private:
    std::uint32_t bits = 0;
};

// A property and its value, as board records, spawns, transformations and objectives list them.
struct GridEntityPropertyData {
    int type = -1;  // number of the property; -1: a name that no property has, which no entity matches
    PropertyValue value;

    GridEntityPropertyData() = default;
    // type_identity_t leaves T to be deduced from the key alone, so the value converts to the type
    // of the property: PositionOffsetX with the int 1 stores 1.0f.
    template<class T> GridEntityPropertyData(PropertyKey<T> key, std::type_identity_t<T> value)
        : type(key.number),
          value(value) {}
    static GridEntityPropertyData FromJson(const Json& json);  // {"name":"Health","value":3}
    Json ToJson() const;

    bool Is(auto key) const { return type == key.number; }
    bool IsText() const;
    const char* TypeName() const;  // "" for -1
    std::string ValueText() const;
    Json ValueJson() const;
    // FromJson gives every unknown name type -1 and a zero value, so such records equal each other
    // whatever their names were.
    bool operator==(const GridEntityPropertyData&) const = default;
};

// The properties of one entity.
class GridEntityProperties {
public:
    GridEntityProperties() = default;
    // If a property is listed twice, the last value wins. Records of type -1 are skipped.
    explicit GridEntityProperties(const std::vector<GridEntityPropertyData>& list) {
        for (auto& data : list) Set(data);
    }

    // The sign is tested first because shifting by a negative count is undefined; for -1 the
    // answer is simply false.
    bool Has(int type) const { return type >= 0 && present >> type & 1; }
    template<class T> std::optional<T> TryGet(PropertyKey<T> key) const {
        return Has(key.number) ? std::optional(values[PlaceOf(key.number)].template As<T>()) : std::nullopt;
    }
    // An absent property and one stored as zero look the same here. Use TryGet where the
    // difference matters.
    template<class T> T Get(PropertyKey<T> key) const { return TryGet(key).value_or(T()); }
    template<class T> void Set(PropertyKey<T> key, std::type_identity_t<T> value) {
        Set(key.number, PropertyValue(value));
    }
    void Set(const GridEntityPropertyData& data) {
        if (data.type >= 0) Set(data.type, data.value);
    }
    void Unset(int type);
    void Clear() { *this = {}; }

    // Has must come first: for an absent property PlaceOf gives the place of another value or one
    // past the end.
    bool Holds(const GridEntityPropertyData& data) const {
        return Has(data.type) && values[PlaceOf(data.type)] == data.value;
    }
    std::vector<GridEntityPropertyData> All() const;

private:
    void Set(int type, PropertyValue value);
    // Counts the present properties with lower numbers. With 5, 8 and 12 present, 12 has two below
    // it and lies at place 2. For 7, which is absent, the result is 1, the place where it would
    // have to be inserted.
    int PlaceOf(int type) const { return std::popcount(present & ((1ull << type) - 1)); }

    // Bit n stands for property number n. There are as many set bits as values, so the two must
    // change together.
    std::uint64_t present = 0;
    Few<PropertyValue, 6> values;  // those present, by ascending number
};
