/*
 * Gives a test a folder of its own with helpers to write and read whole files, and deletes it with
 * all its contents at the end.
 */
#pragma once
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

// An empty folder that goes with the test.
struct ScratchFolder {
    std::filesystem::path path;

    ScratchFolder() {
        std::string pattern = testing::TempDir() + "engine-XXXXXX";
        // Replaces the six X in place by a unique ending, so it needs a buffer that can be
        // written.
        path = mkdtemp(pattern.data());
    }
    ~ScratchFolder() { std::filesystem::remove_all(path); }

    std::filesystem::path Write(const std::string& name, const std::string& text) const {
        std::filesystem::create_directories((path / name).parent_path());
        std::ofstream(path / name, std::ios::binary) << text;
        return path / name;
    }
    std::string Read(const std::string& name) const {
        std::ifstream file(path / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
};
