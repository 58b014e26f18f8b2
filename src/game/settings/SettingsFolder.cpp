/*
 * UpdateData reads the folder's files as texts, and BuildSettingsList parses those texts into
 * blocks, so it sees the files as they were at the last update.
 */
#include "SettingsFolder.h"

#include "engine/Resources.h"

void SettingsFolder::UpdateData() {
    if (folder.empty()) return;
    Resources files(folder);
    texts.clear();
    for (const std::string& key : files.List("", ".json")) texts[key] = files.ReadText(key, ".json").value_or("");
}

std::vector<SettingsBlock>
SettingsFolder::BuildSettingsList(const RemoteSettings::GameSettingsDataModelProvider& store) const {
    std::vector<SettingsBlock> blocks;
    // The try stands inside the loop, so a broken file is logged and costs only its own block.
    for (const auto& [key, text] : texts) try {
            if (auto block = store.ReadRemoteBlock(key, ParseJson(text))) blocks.push_back(*block);
        } catch (const DataError& error) {
            Log(LogLevel::Error, fmt::format("{}/{}.json: {}", folder, key, error.what()));
        }
    return blocks;
}
