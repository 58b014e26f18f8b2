/*
 * Builds the current settings in layers: defaults, then the blocks of the shipped file, then those
 * of the content catalogue. The shipped blocks are parsed once and kept, and each rebuild starts
 * again from them. A block is merged only if it names the key of its type, and then the store lets
 * the higher priority win.
 */
#include "RemoteSettingsService.h"

#include "packages/CommunicationServices/Http/HttpRequest.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.RemoteSettingsService.RemoteSettingsService");

// ---- The shipped file ----

GameSettingsGroupDataModel GameSettingsGroupDataModel::Read(const Json& json) {
    GameSettingsGroupDataModel group;
    FromJson(json, group, {.anyCase = true});
    if (!group.DataModels.is_object()) throw DataError("DataModels: expected an object");
    return group;
}

static Json BlocksOfFile(const std::string& text) {
    // Names the step that is under way, so that one handler can log either failure.
    const char* fault = "is malformed";
    try {
        Json json = ParseJson(text);
        fault = "doesn't match some deserialisation rules";
        // A missing file arrives here as the text "null" and yields no blocks without an error;
        // the check after the merge reports the models that lack one.
        return json.is_null() ? Json::object() : GameSettingsGroupDataModel::Read(json).DataModels;
    } catch (const DataError& error) {
        debug.Error("[RemoteSettingsService] Impossible to deserialise the local data '{}'. The Json {}: {}",
                    MaskSecrets(text), fault, error.what());
        return Json::object();
    }
}

std::shared_ptr<const EmbeddedSettings> EmbeddedSettings::Read(const std::string& path,
                                                               const std::optional<std::string>& text,
                                                               std::span<const SettingsModelType> types) {
    EmbeddedSettings settings = {.path = path};
    const Json file = BlocksOfFile(text.value_or("null"));
    for (const auto& [className, block] : file.items()) {
        auto type = std::ranges::find(types, className, &SettingsModelType::className);
        // A class name without a row, or a null block, is passed over without a log line.
        if (type == types.end() || block.is_null()) continue;
        // Guarded block by block, so that a bad one costs only itself.
        try {
            auto model = type->Read(block);
            model->header.DataSource = SettingsSource::Embedded;
            // Points into the caller's table, which must outlive these settings.
            settings.blocks.push_back({&*type, std::move(model)});
        } catch (const std::exception& error) {
            debug.Warn("[RemoteSettingsService] Impossible to deserialise the local data '{}'. The data is probably "
                       "outdated. Skipping it. Exception: {}",
                       MaskSecrets(PrintJson(block)), error.what());
        }
    }
    return std::make_shared<const EmbeddedSettings>(std::move(settings));
}

// ---- Merging ----

RemoteSettingsService::RemoteSettingsService(Ref<IRemoteContentProvider> contentEngineService,
                                             std::span<const SettingsModelType> types,
                                             std::shared_ptr<const EmbeddedSettings> embedded)
    : contentEngineService(contentEngineService),
      embedded(std::move(embedded)),
      store(types) {
    // The shipped settings come first, because the refresh returns early when there is no content
    // service or nothing served.
    LoadFromResourcesAndMerge();
    RefreshSettingsFromContentEngine();
}

bool RemoteSettingsService::RefreshSettingsFromContentEngine() {
    if (!contentEngineService) return false;
    contentEngineService->UpdateData();
    const bool isServed = contentEngineService->IsRemote();
    // With nothing served now or before, the store is already right. If it still holds served
    // blocks, the rebuild goes on with an empty list and so falls back to the shipped settings.
    if (!isServed && !holdsServedBlocks) return false;
    std::vector<SettingsBlock> served;
    if (isServed) served = contentEngineService->BuildSettingsList(store);
    // The store only accepts rising priorities, so it has to start afresh: if a served block drops
    // from 5 to 3, the old one would otherwise stay, as would one no longer served.
    LoadFromResourcesAndMerge();
    Merge(served);
    holdsServedBlocks = !served.empty();
    OnRemoteSettingsUpdated.RaiseGuarded("an update of the remote settings");
    return isServed;
}

void RemoteSettingsService::LoadFromResourcesAndMerge() {
    store.Reset();
    Merge(embedded->blocks);
    // Checked before served blocks are merged, so it shows gaps in the shipped file alone.
    // Unstamped defaults fail it with their invalid key and -1; stamped ones pass without a block.
    for (const auto& [type, model] : store.DataModels())
        if (model->header.TypeAndVersion != type->key || model->header.Priority < 0)
            debug.Error(
                "[RemoteSettingsService] The data '{}' in the embedded settings 'Resources/{}.json'doesn't match "
                "the target version or is missing! Please update it ASAP!",
                type->className, embedded->path);
}

void RemoteSettingsService::Merge(const std::vector<SettingsBlock>& blocks) {
    // Order matters on a tie, as the earlier block stays: a shipped block at 1 holds against a
    // served one at 1 and yields to one at 2, unless its type is AlsoWhenStored, where it counts
    // as 0.
    for (const SettingsBlock& block : blocks)
        if (block.model->header.TypeAndVersion == block.type->key)
            store.SetDataModel(block);
        else
            debug.Warn("[RemoteSettingsService] The data block '{}' has not been merged because it doesn't match the "
                       "target type and version '{}'",
                       block.type->className, block.type->key);
}
