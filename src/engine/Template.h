#pragma once
#include "Screen.h"

// A field that names another screen file, of which its owner makes copies: the rows of a list, the cards of a shop.
//   <MemberList rowPrefab="Prefabs/UI/MemberRow"/>     Template<MemberRow> rowPrefab;
//   Ref<MemberRow> row = rowPrefab.Create(*content);
// T is a component of that file's root, or SceneObject.  `--check` makes sure of that, and that the file is there; also
// for templates in lists, maps and records.
template<class T = SceneObject> struct Template {
    std::string path;

    Ref<T> Create(SceneObject& parent, bool isActive = true) const { return LoadScreen<T>(path, &parent, isActive); }
    explicit operator bool() const { return !path.empty(); }
};

template<class T> constexpr FieldType fieldType<Template<T>> = {
    .kind = FieldType::Text,
    .item = &fieldType<Ref<T>>,
    .parse = [](const std::string& text, void* value) { static_cast<Template<T>*>(value)->path = text; },
    .print = [](const void* value) { return static_cast<const Template<T>*>(value)->path; }};
