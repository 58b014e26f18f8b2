#pragma once
#include "DLCFile.h"
#include "DLCFileNames.h"

// The files of one kind of manifest, kept in step with the latest one.
class DLCFileCatalog {
public:
    DLCFileCatalog(std::filesystem::path installFolder, DLCFile::Options options);

    // The files exist when this returns, and are started when the task ends.
    Task<> LoadDLCManifest(std::vector<DLCFileManifest> listed);
    void Update();  // drops those that have been purged

    DLCFile* GetDLCFile(const std::string& id) const;  // null for an unknown id
    const std::vector<std::unique_ptr<DLCFile>>& Files() const { return files; }

private:
    void Add(const DLCFileManifest& manifest);
    Task<> DeleteUnreferencedFiles();
    static Task<> Start(std::vector<Ref<DLCFile>> newFiles);

    const std::filesystem::path installFolder;
    const DLCFile::Options options;
    DLCFileNames names;
    std::vector<std::unique_ptr<DLCFile>> files;  // in the order in which they came
    std::unordered_map<std::string, DLCFile*> filesById;
    Semaphore loading;
};
