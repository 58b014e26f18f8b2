#pragma once
#include "base/Base.h"

// Names a value by its owner and its own id: "Global.coins".
struct ResourceKey {
    static constexpr char defaultKeySeparator = '.';
    std::string OwnerID, PropertyID;
    char KeySeparator = 0;

    static ResourceKey Global(std::string property, char separator = defaultKeySeparator) {
        return {"Global", std::move(property), separator};
    }
    static ResourceKey HiddenObject(std::string property, char separator = defaultKeySeparator) {
        return {"HiddenObject_Common", std::move(property), separator};
    }
    bool operator==(const ResourceKey&) const = default;
    const std::string& ToText() const { return PropertyID; }  // without the owner
};

// The first separator divides; later ones belong to the property.  Nothing when there is none.
std::optional<ResourceKey> TryParseResourceKey(const std::string& text,
                                               char separator = ResourceKey::defaultKeySeparator);

// The values by their owners, in the order in which these come first: {"a.x": 1, "b.y": 2, "a.z": 3} becomes
// {"a": {"a.x": 1, "a.z": 3}, "b": {"b.y": 2}}.  It is empty when one of the names has no owner.
Json GetGroupedSerializedProperties(const Json& values, char separator = ResourceKey::defaultKeySeparator);
