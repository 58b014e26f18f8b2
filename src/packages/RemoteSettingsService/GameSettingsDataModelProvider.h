#pragma once
#include "GameSettingsDataModel.h"

namespace RemoteSettings {
// The current model of every class, in the order of the table.  A stored model is never changed, only replaced, so a
// copy of the store is a cheap snapshot.  The table must outlive it.
class GameSettingsDataModelProvider {
public:
    explicit GameSettingsDataModelProvider(std::span<const SettingsModelType> types);

    void Reset();                                   // every model to its defaults
    void SetDataModel(const SettingsBlock& block);  // only if its priority is strictly higher than the stored one's

    const std::vector<SettingsBlock>& DataModels() const { return dataModels; }
    const SettingsBlock* Find(std::string_view key) const;  // null for a key that no class has

    template<class T> std::optional<T> TryGetDataModelCopy() const {
        const SettingsBlock* stored = Find(T::key);
        return stored ? std::optional(dynamic_cast<const T&>(*stored->model)) : std::nullopt;
    }
    template<class T> T GetDataModelCopy() const {  // a class without a row is logged, and has its defaults
        auto copy = TryGetDataModelCopy<T>();
        if (!copy) LogMissing(__PRETTY_FUNCTION__);
        return copy ? *std::move(copy) : T();
    }

    // Reads a block that the server sent under that key.  None, after a line in the log, when it can't be used.
    std::optional<SettingsBlock> ReadRemoteBlock(const std::string& key, const Json& payload) const;

private:
    static void LogMissing(const char* prettyFunction);
    std::vector<SettingsBlock> dataModels;
};
}
