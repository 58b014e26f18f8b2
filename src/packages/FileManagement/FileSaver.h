#pragma once
#include "FileSystem.h"

#include <condition_variable>
#include <mutex>
#include <thread>

// Saves files beside the calling thread, in the order in which they were handed over, so that no frame waits for the
// disk.  What is saved again before its turn has come is written once.  A failure is logged.  It belongs to one thread.
class FileSaver {
public:
    ~FileSaver() { Finish(); }
    void Save(const FileSystem& files, std::string path, std::string contents);  // the file system outlives this
    void Finish();  // waits until everything is on the disk

private:
    struct Job {
        const FileSystem* files;
        std::string path, contents;
    };
    void Run();

    std::mutex mutex;
    std::vector<Job> jobs;
    bool isRunning = false;
    std::thread thread;  // ends when there is nothing left to do
};
