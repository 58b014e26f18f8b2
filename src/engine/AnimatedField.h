#pragma once
#include "Scene.h"

// A field of a scene object, or of one of its components, that a clip can move: a number, a switch or a colour.
class AnimatedField {
public:
    using Value = std::array<float, 4>;  // red, green, blue and alpha of a colour; everything else uses the first

    // Throws DataError where the object has no such field, or the field is not of that kind.
    AnimatedField(SceneObject& object, const std::string& name, bool isColor);

    bool Exists() const { return bool(object); }
    bool IsActiveSwitch() const { return isActiveSwitch; }  // "active": setting it runs the components' callbacks
    std::optional<Value> Get() const;                       // none: an optional field that is not set
    void Set(const std::optional<Value>& value) const;
    bool operator==(const AnimatedField& other) const { return address == other.address; }

private:
    Ref<SceneObject> object;
    const FieldType* type;
    void* address;
    bool isActiveSwitch;
};
