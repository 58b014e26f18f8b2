#pragma once
#include "base/Base.h"

#include <filesystem>
#include <mutex>
#include <thread>

// A file of JSON lines, written beside the calling thread.  A full one takes the place of the one before it, so that
// two files of that size are the most.  Lines that the disk refuses are lost.  It belongs to one thread.
class LinesFile {
public:
    LinesFile(std::filesystem::path path, std::uintmax_t mostBytes) : path(std::move(path)), mostBytes(mostBytes) {}
    ~LinesFile() { Finish(); }
    void Add(Json line);
    void Finish();  // waits until everything is written

    const std::filesystem::path path;

private:
    void Run();
    void Write(std::vector<Json> lines) const;

    const std::uintmax_t mostBytes;
    std::mutex mutex;
    std::vector<Json> waiting;
    bool isRunning = false;
    std::thread thread;  // ends when there is nothing left to do
};
