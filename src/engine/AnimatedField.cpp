#include "AnimatedField.h"

static Field FindAnimatedField(SceneObject& object, const std::string& name) {
    for (const Field& field : Fields(object).fields)
        if (field.name == name) return field;
    for (auto& component : object.Components())
        for (const Field& field : Fields(*component).fields)
            if (field.name == name) return field;
    throw DataError("there is nothing of that name to animate");
}

AnimatedField::AnimatedField(SceneObject& object, const std::string& name, bool isColor) : object(&object) {
    Field field = FindAnimatedField(object, name);
    type = field.type;
    address = field.value;
    isActiveSwitch = name == "active";
    const FieldType& held = type->kind == FieldType::Optional ? *type->item : *type;
    bool holdsColor = &held == &fieldType<Color>;
    bool holdsNumber = held.kind == FieldType::Bool || held.kind == FieldType::Integer || held.kind == FieldType::Real;
    if (!holdsColor && !holdsNumber) throw DataError("only numbers, switches and colours can be animated");
    if (holdsColor != isColor)
        throw DataError(holdsColor ? "expected times and colours like \"0 #FFFFFF, 0.2 #FF8800\""
                                   : "expected numbers, not colours");
}

static AnimatedField::Value LoadAnimated(void* address, const FieldType& type) {
    if (&type == &fieldType<float>) return {*static_cast<float*>(address)};
    if (&type == &fieldType<bool>) return {float(*static_cast<bool*>(address))};
    if (&type != &fieldType<Color>) return {ToJson(address, type, {}).get<float>()};
    auto [red, green, blue, alpha] = *static_cast<Color*>(address);
    return {float(red), float(green), float(blue), float(alpha)};
}

static void StoreAnimated(const AnimatedField::Value& value, void* address, const FieldType& type) {
    // Some easings overshoot.
    auto channel = [&](std::size_t i) { return std::uint8_t(std::lround(std::clamp(value[i], 0.0f, 255.0f))); };
    if (&type == &fieldType<float>)
        *static_cast<float*>(address) = value[0];
    else if (&type == &fieldType<bool>)
        *static_cast<bool*>(address) = value[0] > 0.5f;
    else if (&type == &fieldType<Color>)
        *static_cast<Color*>(address) = {channel(0), channel(1), channel(2), channel(3)};
    else
        FromJson(type.kind == FieldType::Real ? Json(value[0]) : Json(std::lround(value[0])), address, type, {});
}

std::optional<AnimatedField::Value> AnimatedField::Get() const {
    if (!object) return std::nullopt;
    if (type->kind != FieldType::Optional) return LoadAnimated(address, *type);
    std::optional<Value> value;
    type->each(address, [&](const std::string&, void* item) { value = LoadAnimated(item, *type->item); });
    return value;
}

void AnimatedField::Set(const std::optional<Value>& value) const {
    if (!object) return;
    if (isActiveSwitch) {
        if (bool isOn = (*value)[0] > 0.5f; isOn != object->IsActiveSelf()) object->SetActive(isOn);
    } else if (type->kind != FieldType::Optional) {
        StoreAnimated(*value, address, *type);
    } else if (value) {
        StoreAnimated(*value, type->add(address, {}), *type->item);
    } else {
        type->clear(address);
    }
}
