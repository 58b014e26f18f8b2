/*
 * Holds one current model for each row of the table and decides by priority which block replaces
 * it. Blocks from the server are read here but not stored; the caller passes them to SetDataModel
 * afterwards. Rows are matched by the address of their type, so a block must come from the same
 * table as the store.
 */
#include "GameSettingsDataModelProvider.h"

#include "packages/CommunicationServices/Http/HttpRequest.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.RemoteSettingsService.GameSettingsDataModelProvider");

namespace RemoteSettings {
GameSettingsDataModelProvider::GameSettingsDataModelProvider(std::span<const SettingsModelType> types) {
    for (const SettingsModelType& type : types) {
        if (Find(type.key)) throw std::logic_error("two settings models have the key " + type.key);
        dataModels.push_back({&type, type.Defaults()});
    }
}

void GameSettingsDataModelProvider::Reset() {
    // The old model goes in, so that a class with KeepAcrossReset can take members over from it;
    // it is released only once the new one is made.
    for (auto& [type, model] : dataModels) model = type->Defaults(model.get());
}

void GameSettingsDataModelProvider::SetDataModel(const SettingsBlock& block) {
    auto stored = std::ranges::find(dataModels, block.type, &SettingsBlock::type);
    // On a tie the stored one stays. Plain defaults stand at -1, so a block at 0 replaces them,
    // but not stamped defaults, which stand at 0. Written as a negation, the test also refuses a
    // priority that is NaN.
    if (!(block.model->header.Priority > stored->model->header.Priority)) return;
    if (block.type->stamp != SettingsStamp::AlsoWhenStored) {
        stored->model = block.model;
        return;
    }
    // The block's model is shared and const, so the new header goes on a copy. A block of priority
    // 5 is thus stored at 0, and a later one of 1 can replace it.
    auto stamped = block.type->clone(*block.model);
    stamped->header = block.type->StampedHeader();
    stored->model = std::move(stamped);
}

const SettingsBlock* GameSettingsDataModelProvider::Find(std::string_view key) const {
    auto found = std::ranges::find_if(dataModels, [&](const SettingsBlock& each) { return each.type->key == key; });
    return found == dataModels.end() ? nullptr : &*found;
}

void GameSettingsDataModelProvider::LogMissing(const char* prettyFunction) {
    debug.Error("[RemoteSettingsService] Unable to retrieve " + TypeNameIn(prettyFunction));
}

std::optional<SettingsBlock> GameSettingsDataModelProvider::ReadRemoteBlock(const std::string& key,
                                                                            const Json& payload) const {
    const SettingsBlock* stored = Find(key);
    if (!stored) {
        debug.Warn("[RemoteSettingsService] OTA type not recognised! Type: {}'", key);
        return {};
    }
    try {
        auto model = stored->type->Read(payload);
        model->header.DataSource = SettingsSource::Remote;
        // Replaces whatever key the block claimed, so that the check in
        // RemoteSettingsService::Merge holds for it. The priority stays the block's own.
        model->header.TypeAndVersion = key;
        return SettingsBlock{stored->type, std::move(model)};
    } catch (const std::exception& error) {
        debug.Error("[RemoteSettingsService] Impossible to deserialise the remote data '{}'.The Json doesn't match "
                    "some deserialisation rules: {}",
                    MaskSecrets(PrintJson(payload)), error.what());
        return {};
    }
}
}
