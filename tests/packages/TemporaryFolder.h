#pragma once
#include <filesystem>

// A folder of its own for a test, gone with it.  In memory where that can be: tests need not wait for the disk.
struct TemporaryFolder {
    static constexpr auto memory = "/dev/shm";
    std::string path = (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path())
                       / std::filesystem::path("brevlin-XXXXXX");
    TemporaryFolder() {
        if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder");
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
};
