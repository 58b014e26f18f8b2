#pragma once
#include "IRemoteContentProvider.h"
#include "packages/services/ServiceManager.h"

// The models of the shipped file.  They are constant, so all games of a program can share them.
struct EmbeddedSettings {
    std::string path;  // below the resources
    std::vector<SettingsBlock> blocks;

    // A block that can't be read is logged and left out.  The table must outlive them.
    static std::shared_ptr<const EmbeddedSettings> Read(const std::string& path, const std::optional<std::string>& text,
                                                        std::span<const SettingsModelType> types);
};

// Keeps one current model of every settings class, built in three layers: the defaults in the code, the block in the
// shipped file, the server's block.  A block replaces the whole model, and one that can't be read costs only itself.
class RemoteSettingsService : public IService {
public:
    using Store = RemoteSettings::GameSettingsDataModelProvider;
    // Merges a catalogue that was stored in an earlier run.  The table must outlive it.  Without a content engine only
    // the shipped file counts.
    RemoteSettingsService(Ref<IRemoteContentProvider> contentEngineService, std::span<const SettingsModelType> types,
                          std::shared_ptr<const EmbeddedSettings> embedded);

    Event<> OnRemoteSettingsUpdated;
    // Rebuilds all models, so that what the server has withdrawn is gone, and also what it had for another player.
    // False: there is no catalogue of the server's.
    bool RefreshSettingsFromContentEngine();
    // While it holds none, a save may name what only the server's blocks define.
    bool HoldsServedBlocks() const { return holdsServedBlocks; }
    void CompleteInitialisation() { RefreshSettingsFromContentEngine(); }

    template<class T> T GetDataModelCopy() const { return store.GetDataModelCopy<T>(); }
    template<class T> std::optional<T> TryGetDataModelCopy() const { return store.TryGetDataModelCopy<T>(); }
    Store GetSettingsDataModelProviderCopy() const { return store; }  // a snapshot, for a scene say

    // Calls reader.OnRemoteSettingsUpdated with a copy of that model, now and after every update.
    template<class T, class Reader> void Follow(Reader& reader) {
        auto update = [this, &reader] { reader.OnRemoteSettingsUpdated(GetDataModelCopy<T>()); };
        update();
        OnRemoteSettingsUpdated.Add(&reader, update);
    }

private:
    void LoadFromResourcesAndMerge();
    void Merge(const std::vector<SettingsBlock>& blocks);

    const Ref<IRemoteContentProvider> contentEngineService;
    const std::shared_ptr<const EmbeddedSettings> embedded;
    Store store;
    bool holdsServedBlocks = false;
};

// The top level of the shipped file.
struct GameSettingsGroupDataModel {
    std::string UserId;
    Json DataModels;  // the blocks, by class name
    void Describe(Fields& fields) {
        fields("UserId", UserId).Required();
        fields("DataModels", DataModels).Required();
    }
    static GameSettingsGroupDataModel Read(const Json& json);  // throws DataError
};
