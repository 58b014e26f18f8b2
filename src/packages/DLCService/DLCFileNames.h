#pragma once
#include "DLCManifest.h"

#include <filesystem>

// Under which names the files of an install folder lie.  A file is called like the end of its address, and other
// addresses may end alike; so a list in the folder says whose each name is, and nobody takes a name over.
class DLCFileNames {
public:
    explicit DLCFileNames(std::filesystem::path folder) : folder(std::move(folder)) {}

    struct Names {
        std::string file, unpacked;  // of an archive: the folder of its files
    };
    Names NamesFor(const DLCFileManifest& file);  // the same ones for as long as anything lies there

    // Deletes all that belongs to none of these addresses, and stores the list.  An entry must be stored before its
    // file is downloaded.
    Task<> Clean(std::set<std::string> addresses);

    // Where a file of that name is put together before it takes its place.
    static std::filesystem::path Unfinished(std::filesystem::path path) { return path += unfinished; }

private:
    static constexpr auto unfinished = ".temp";
    struct Entry {
        std::vector<std::string> names;
        bool isStored = false;  // only then what lies there is known to be its own
    };
    void Load();
    static void DeleteAllBut(const std::set<std::string>& own, const std::filesystem::path& folder);

    const std::filesystem::path folder;
    std::optional<std::map<std::string, Entry>> entries;  // by address
    std::set<std::string> taken;
};
