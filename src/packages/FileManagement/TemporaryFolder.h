#pragma once
#include <filesystem>

// A new folder that is deleted with this object.  It lies in memory where possible, so nobody waits for the disk.
struct TemporaryFolder {
    static constexpr auto memory = "/dev/shm";
    std::string path = (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path())
                       / std::filesystem::path("brevlin-XXXXXX");
    TemporaryFolder() {
        if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder");
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
};
