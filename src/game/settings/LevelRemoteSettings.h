#pragma once
#include "base/Base.h"

// The settings of levels that can be changed from afar.  Each record has a `key`; what ships for it stands in
// data/Settings/Remote/<key>.json and holds until something else arrives.
class LevelRemoteSettings : public Tracked {
public:
    using ReadText = std::function<std::optional<std::string>(const std::string& fileName)>;
    explicit LevelRemoteSettings(ReadText readText) : readText(std::move(readText)) {}

    Event<> OnRemoteSettingsUpdated;
    void Update(std::map<std::string, Json> settings);  // all that has arrived, by key

    // None: there is no such record, or it is broken, which is logged.
    template<class T> std::optional<T> TryGetCopy() const {
        T record;
        return Read(T::key, &record, fieldType<T>) ? std::optional(std::move(record)) : std::nullopt;
    }
    template<class T> T GetCopy() const { return TryGetCopy<T>().value_or(T()); }

    // Whether targeting rules fit this player now.  While nobody knows, they fit no one.
    std::function<bool(const Json& criteria)> evaluateCriteria;

private:
    bool Read(const std::string& key, void* record, const FieldType& type) const;
    const ReadText readText;
    std::map<std::string, Json> received;
};
