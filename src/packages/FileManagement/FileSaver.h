#pragma once
#include "FileSystem.h"

#include <condition_variable>
#include <mutex>
#include <thread>

// Saves files beside the calling thread, in the order in which they were handed over, so that no frame waits for the
// disk.  What is saved again before its turn has come is written once.  What the disk refuses is logged, and tried
// again with the next file and by Finish: the disk may have room then.  It belongs to one thread.
class FileSaver {
public:
    ~FileSaver() { Finish(); }
    void Save(const FileSystem& files, std::string path, std::string contents);  // the file system outlives this
    void Finish();  // waits until everything is on the disk that this takes
    // If the disk has refused it, what lies there counts from now on.  False: it was not refused.
    bool GiveUp(const std::string& path);

private:
    struct Job {
        const FileSystem* files;
        std::string path, contents;
        bool wasRefused = false;
    };
    void TakeUpRefused();
    void Run();

    std::mutex mutex;
    std::vector<Job> jobs, refused;
    bool isRunning = false;
    std::thread thread;  // ends when there is nothing left to do
};
