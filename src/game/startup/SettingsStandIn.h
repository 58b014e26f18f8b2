#pragma once
#include "packages/FileManagement/FileSystem.h"

// Stands in for the remote settings, for the services that testers use.  A model is read from <folder>/<its key>.json;
// without a folder or that file it has its defaults.
class SettingsStandIn {
public:
    explicit SettingsStandIn(std::string folder) : folder(std::move(folder)) {}

    template<class Model> Model GetCopy() const {
        if (folder.empty()) return {};
        auto text = UnencryptedFileSystem(folder).LoadFile(std::string(Model::key) + ".json");
        try {
            Model model;
            if (text) FromJson(ParseJson(*text), model);
            return model;
        } catch (const DataError& error) {
            Log(LogLevel::Error, fmt::format("{}/{}.json: {}", folder, Model::key, error.what()));
            return {};
        }
    }

private:
    const std::string folder;
};
