#pragma once
#include <filesystem>

// A folder of its own for a test, gone with it.
struct TemporaryFolder {
    std::string path = (std::filesystem::temp_directory_path() / "brevlin-XXXXXX").string();
    TemporaryFolder() {
        if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder");
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
};
