#pragma once
#include "base/Base.h"

#include <any>
#include <typeindex>

// Values that one scene passes to the next, looked up by type and name.
class GenericSceneParameters {
public:
    template<class T> void SetParameterOfType(const std::string& key, T value) {
        if (!parameters.emplace(Key(typeid(T), key), std::move(value)).second)
            throw std::logic_error("there is a scene parameter " + key + " already");
    }
    template<class T> const T* TryGetParameterOfType(const std::string& key) const {
        auto found = parameters.find(Key(typeid(T), key));
        return found == parameters.end() ? nullptr : std::any_cast<T>(&found->second);
    }
    template<class T> T GetParameterOfType(const std::string& key) const {  // a missing one is T()
        const T* value = TryGetParameterOfType<T>(key);
        return value ? *value : T();
    }

private:
    using Key = std::pair<std::type_index, std::string>;
    std::map<Key, std::any> parameters;
};
