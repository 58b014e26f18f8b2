/*
 * Parses a named JSON text into T, or calls notFound and returns a default T.
 */
#pragma once
#include "engine/Resources.h"
#include "packages/serialisation/Serialisation.h"

// Records that ship with the app as JSON.
class KavonResourceLoader {
public:
    explicit KavonResourceLoader(const Resources& resources) : resources(resources) {}

    template<class T> T DeserializeTextAsset(const std::string& name, const std::function<void()>& notFound) const {
        if (auto text = resources.ReadText(name, ".json")) return Deserialize<T>(*text);
        notFound();
        return T();
    }

private:
    // Only borrowed, so it must outlive this loader.
    const Resources& resources;
};
