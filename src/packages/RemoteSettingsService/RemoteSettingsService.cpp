#include "RemoteSettingsService.h"

#include "engine/Resources.h"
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
    const char* fault = "is malformed";
    try {
        Json json = ParseJson(text);
        fault = "doesn't match some deserialisation rules";
        return json.is_null() ? Json::object() : GameSettingsGroupDataModel::Read(json).DataModels;
    } catch (const DataError& error) {
        debug.Error("[RemoteSettingsService] Impossible to deserialise the local data '{}'. The Json {}: {}",
                    MaskSecrets(text), fault, error.what());
        return Json::object();
    }
}

static std::vector<SettingsBlock> LoadFromFileInResources(const Resources& resources, const std::string& path,
                                                          std::span<const SettingsModelType> types) {
    std::vector<SettingsBlock> blocks;
    const Json file = BlocksOfFile(resources.ReadText(path, ".json").value_or("null"));
    for (const auto& [className, block] : file.items()) {
        auto type = std::ranges::find(types, className, &SettingsModelType::className);
        if (type == types.end() || block.is_null()) continue;
        try {
            auto model = type->Read(block);
            model->header.DataSource = SettingsSource::Embedded;
            blocks.push_back({&*type, std::move(model)});
        } catch (const std::exception& error) {
            debug.Warn("[RemoteSettingsService] Impossible to deserialise the local data '{}'. The data is probably "
                       "outdated. Skipping it. Exception: {}",
                       MaskSecrets(PrintJson(block)), error.what());
        }
    }
    return blocks;
}

// ---- Merging ----

RemoteSettingsService::RemoteSettingsService(Ref<IRemoteContentProvider> contentEngineService,
                                             std::span<const SettingsModelType> types, const Resources& resources,
                                             std::string path)
    : contentEngineService(contentEngineService),
      settingsInResourcesRelativePath(std::move(path)),
      store(types),
      embeddedDataModels(LoadFromFileInResources(resources, settingsInResourcesRelativePath, types)) {
    LoadFromResourcesAndMerge();
    RefreshSettingsFromContentEngine();
}

bool RemoteSettingsService::RefreshSettingsFromContentEngine() {
    if (!contentEngineService) return false;
    contentEngineService->UpdateData();
    const bool isServed = contentEngineService->IsRemote();
    if (!isServed && !holdsServedBlocks) return false;
    std::vector<SettingsBlock> served;
    if (isServed) served = contentEngineService->BuildSettingsList(store);
    LoadFromResourcesAndMerge();
    Merge(served);
    holdsServedBlocks = isServed;
    OnRemoteSettingsUpdated.RaiseGuarded("an update of the remote settings");
    return isServed;
}

void RemoteSettingsService::LoadFromResourcesAndMerge() {
    store.Reset();
    Merge(embeddedDataModels);
    for (const auto& [type, model] : store.DataModels())
        if (model->header.TypeAndVersion != type->key || model->header.Priority < 0)
            debug.Error(
                "[RemoteSettingsService] The data '{}' in the embedded settings 'Resources/{}.json'doesn't match "
                "the target version or is missing! Please update it ASAP!",
                type->className, settingsInResourcesRelativePath);
}

void RemoteSettingsService::Merge(const std::vector<SettingsBlock>& blocks) {
    for (const SettingsBlock& block : blocks)
        if (block.model->header.TypeAndVersion == block.type->key)
            store.SetDataModel(block);
        else
            debug.Warn("[RemoteSettingsService] The data block '{}' has not been merged because it doesn't match the "
                       "target type and version '{}'",
                       block.type->className, block.type->key);
}
